/*
 * Draws numbers from one shared state, unless set values are queued, and scales them to ranges.
 */
#include "engine/core/Random.h"

#include <algorithm>

namespace engine::Random {

namespace {

// SplitMix64: small, quick and even enough for a game.
uint64_t s_state = 0x9E3779B97F4A7C15;
std::vector<double> s_setDraws;

} // namespace

void SetSeed(uint64_t seed) {
	s_state = seed;
}

void SetNextDraws(std::vector<double> draws) {
	s_setDraws = std::move(draws);
	// Reversed, so that pop_back hands out the first one first.
	std::reverse(s_setDraws.begin(), s_setDraws.end());
}

double Next() {
	if (!s_setDraws.empty()) {
		double draw = s_setDraws.back();
		s_setDraws.pop_back();
		return draw;
	}
	uint64_t bits = s_state += 0x9E3779B97F4A7C15;
	bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
	bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
	bits ^= bits >> 31;
	return double(bits >> 11) * 0x1.0p-53;
}

int Range(int min, int max) {
	// From 1 to 4, a draw of 0.99 gives 1 + int(2.97) = 3. The 64 bits keep max - min from
	// overflowing.
	return max <= min ? min : int(int64_t(min) + int64_t(Next() * double(int64_t(max) - min)));
}

float Range(float min, float max) {
	return min + (max - min) * float(Next());
}

} // namespace engine::Random
