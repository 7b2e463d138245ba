// The pace of the frames before a display that is made of numbers.

#include "engine/core/FramePace.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

namespace {

constexpr double MINUTE = 60;

// Plays frames of some 4 ms, and notes when each is shown.
class Display {
public:
	// One without a rate takes each picture at once.
	Display(double rate, int frameRate) : m_rate(rate), m_frameRate(frameRate) {}

	std::vector<double> Play(double seconds) {
		std::vector<double> shown;
		for (double end = m_now + seconds; m_now < end;) {
			m_now += 0.003 + 0.002 * double(m_chance()) / double(std::mt19937::max());
			if (m_rate)
				m_now = (std::floor(m_now * m_rate) + 1) / m_rate;
			shown.push_back(m_now);
			if (double rest = m_pace.Rest(m_now, m_frameRate); rest > 0)
				m_now += rest + 0.0001;
		}
		return shown;
	}
	void Skip(double seconds) { m_now += seconds; }

private:
	engine::FramePace m_pace;
	std::mt19937 m_chance;
	double m_rate;
	int m_frameRate;
	double m_now = 1000;
};

int CountUneven(const std::vector<double> &shown, int frameRate) {
	int count = 0;
	for (size_t i = 1; i < shown.size(); i++)
		count += std::abs(shown[i] - shown[i - 1] - 1.0 / frameRate) > 0.004;
	return count;
}

TEST(FramePaceTest, ADisplayHardlyEverMissesAPicture) {
	struct {
		double displayRate;
		int frameRate;
	} cases[] = {{0, 60}, {59.94, 60}, {60, 60}, {60.3, 60}, {120, 60}, {0, 30}, {59.94, 30}, {60.02, 30}, {120, 30}};
	for (const auto &c : cases) {
		std::vector<double> shown = Display(c.displayRate, c.frameRate).Play(MINUTE);
		EXPECT_NEAR(double(shown.size()), MINUTE * c.frameRate, MINUTE / 2) << c.displayRate;
		EXPECT_LT(CountUneven(shown, c.frameRate), 10) << c.displayRate << " with " << c.frameRate;
	}
}

TEST(FramePaceTest, WhatWasMissedIsNotMadeUpFor) {
	Display display(0, 60);
	display.Play(1);
	display.Skip(MINUTE);
	EXPECT_LE(display.Play(0.5).size(), 33u);
}

} // namespace
