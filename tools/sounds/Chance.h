#pragma once

#include <cstdint>
#include <string_view>

// Dice that fall the same way for the same seed, so that a recipe always gives the same clip.
class Chance {
public:
	explicit Chance(uint32_t seed) : m_state(seed * 2654435761u + 0x9e3779b9u) {
		if (m_state == 0)
			m_state = 1;
	}

	uint32_t Next() {
		m_state ^= m_state << 13;
		m_state ^= m_state >> 17;
		m_state ^= m_state << 5;
		return m_state;
	}
	double Between(double low, double high) { return low + (high - low) * (Next() / 4294967296.0); }
	int Below(int count) { return int(Next() % uint32_t(count)); }

	static uint32_t Seed(std::string_view text) {
		uint32_t hash = 2166136261u;
		for (char letter : text)
			hash = (hash ^ uint8_t(letter)) * 16777619u;
		return hash;
	}

private:
	uint32_t m_state;
};
