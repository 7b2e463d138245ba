// The pace of the frames before a display that is made of numbers.

#include "engine/core/FramePace.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

namespace {

// Runs engine::FramePace against a simulated display and clock, so a minute of frames takes no
// real waiting. Display draws a frame, moves the clock to the next refresh, notes the time and
// then rests as long as the pace says. The tests count the frames shown and the gaps that are
// uneven.
constexpr double MINUTE = 60;

// Plays frames of some 4 ms, and notes when each is shown.
class Display {
public:
	// One without a rate takes each picture at once.
	Display(double rate, double frameRate) : m_rate(rate), m_frameRate(frameRate) {}

	std::vector<double> Play(double seconds) {
		std::vector<double> shown;
		for (double end = m_now + seconds; m_now < end;) {
			// Drawing takes 3 to 5 ms. The generator has its default seed, so each Display meets
			// the same times.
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
	double m_frameRate;
	// The clock goes on between calls to Play, so the pace remembers the time before a Skip.
	double m_now = 1000;
};

int CountUneven(const std::vector<double> &shown, double frameRate) {
	int count = 0;
	for (size_t i = 1; i < shown.size(); i++)
		count += std::abs(shown[i] - shown[i - 1] - 1.0 / frameRate) > 0.004;
	return count;
}

TEST(FramePaceTest, ADisplayHardlyEverMissesAPicture) {
	struct {
		double displayRate;
		int wanted;
		double shown;
	} cases[] = {{0, 60, 60},   {0, 30, 30},     {50, 60, 50},      {50, 30, 25},    {59.94, 60, 60}, {59.94, 30, 30},
				 {60, 60, 60},  {60.02, 30, 30}, {60.3, 60, 60.3},  {74.97, 60, 75}, {75, 30, 37.5},  {100, 60, 50},
				 {120, 60, 60}, {120, 30, 30},   {143.998, 60, 72}, {144, 30, 28.8}, {165, 60, 55},   {240, 60, 60}};
	for (const auto &c : cases) {
		// The pace is told a whole rate while the display keeps its true one, 60 against 59.94,
		// and must bear the drift. Even means a whole number of refreshes for each picture: 144
		// with 30 wanted gives 144 / 5 = 28.8.
		double frameRate = engine::FramePace::EvenRate(c.wanted, int(std::lround(c.displayRate)));
		std::vector<double> shown = Display(c.displayRate, frameRate).Play(MINUTE);
		EXPECT_NEAR(double(shown.size()), MINUTE * c.shown, MINUTE / 2) << c.displayRate << " with " << c.wanted;
		EXPECT_LT(CountUneven(shown, c.shown), 10) << c.displayRate << " with " << c.wanted;
	}
}

TEST(FramePaceTest, WhatWasMissedIsNotMadeUpFor) {
	Display display(0, 60);
	display.Play(1);
	display.Skip(MINUTE);
	// Half a second at 60 is 30 frames. Catching up on the lost minute would drop the rests and
	// show over a hundred.
	EXPECT_LE(display.Play(0.5).size(), 33u);
}

} // namespace
