#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// A run of draws from one seed, the same on every machine. Drawing from one stream never moves another.
class RandomStream {
public:
	explicit constexpr RandomStream(uint64_t seed) : m_state(seed) {}

	void SetSeed(uint64_t seed) { m_state = seed; }
	// Draws a number in [0, 1).
	double Next();
	// Draws a number in [min, max), or min when that range is empty.
	int Range(int min, int max);
	// Rounding can give max itself.
	float Range(float min, float max);

	// The next draws are these; then the stream goes on. For tests.
	void SetNextDraws(std::vector<double> draws);

private:
	uint64_t m_state;
	// The next one stands last.
	std::vector<double> m_setDraws;
};

// A second source of chance beside the shared generator of Random.h, for draws that must leave that one as it is.
RandomStream &SecondRandom();

} // namespace engine
