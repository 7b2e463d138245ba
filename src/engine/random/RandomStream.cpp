/*
 * Yields draws that follow from the seed alone, unless set draws are waiting: Next uses those up
 * first, leaves the state as it is meanwhile, and feeds both Range functions.
 */
#include "engine/random/RandomStream.h"

#include <algorithm>

namespace engine {

void RandomStream::SetNextDraws(std::vector<double> draws) {
	m_setDraws = std::move(draws);
	// Reversed so that Next can take them from the cheap end: 0.1, 0.7 is kept as 0.7, 0.1, and
	// 0.1 goes first.
	std::reverse(m_setDraws.begin(), m_setDraws.end());
}

// SplitMix64: small, quick and even enough for a game.
double RandomStream::Next() {
	if (!m_setDraws.empty()) {
		double draw = m_setDraws.back();
		m_setDraws.pop_back();
		return draw;
	}
	uint64_t bits = m_state += 0x9E3779B97F4A7C15;
	bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
	bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
	bits ^= bits >> 31;
	// A double holds 53 bits exactly, so the top 53 are kept and scaled to stay below 1.
	return double(bits >> 11) * 0x1.0p-53;
}

int RandomStream::Range(int min, int max) {
	// The width is taken in 64 bits, since max - min can overflow an int. For -2 to 3 a draw of
	// 0.5 gives 5 * 0.5 = 2.5, cut to 2, so the result is 0.
	return max <= min ? min : int(int64_t(min) + int64_t(Next() * double(int64_t(max) - min)));
}

float RandomStream::Range(float min, float max) {
	return min + (max - min) * float(Next());
}

RandomStream &SecondRandom() {
	static RandomStream s_stream(0x2545F4914F6CDD1D);
	return s_stream;
}

} // namespace engine
