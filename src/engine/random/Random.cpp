/*
 * Hands each call to a single stream that all callers share, so a draw made anywhere moves the
 * sequence on for whoever draws next.
 */
#include "engine/random/Random.h"

#include "engine/random/RandomStream.h"

#include <utility>

namespace engine::Random {

namespace {

// Initialised at compile time, so code that runs before main may already draw from it.
constinit RandomStream s_shared(0x9E3779B97F4A7C15);

} // namespace

void SetSeed(uint64_t seed) {
	s_shared.SetSeed(seed);
}

void SetNextDraws(std::vector<double> draws) {
	s_shared.SetNextDraws(std::move(draws));
}

double Next() {
	return s_shared.Next();
}

int Range(int min, int max) {
	return s_shared.Range(min, max);
}

float Range(float min, float max) {
	return s_shared.Range(min, max);
}

} // namespace engine::Random
