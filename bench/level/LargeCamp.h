#pragma once

// A camp of 800 objects, for what must stay quick there.

#include "engine/core/Clock.h"
#include "support/Journey.h"

#include <benchmark/benchmark.h>

inline constexpr const char *CAMP = "Level_Home";

// One game for all, since its services live as long as the process. It draws only what is captured.
Journey &Game_();
// Into a camp with so many dead squares and so many things, unless the player is there.
void EnterCamp(benchmark::State &state, int dead = 500, int things = 800);
// Adds the ship with its widget open, the plinth counting down, a victory chest unlocking and three alarms on offer.
std::vector<engine::Ref<engine::SceneObject>> BringClockRewards();

// Steps one frame, undrawn, and gives its milliseconds of this thread's work, which other programs hardly change.
double WorkOfAFrame();

double Milliseconds(auto &&work) {
	double begin = engine::Clock::Stopwatch();
	work();
	return (engine::Clock::Stopwatch() - begin) * 1000;
}
