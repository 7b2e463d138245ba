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

double Milliseconds(auto &&work) {
	double begin = engine::Clock::Stopwatch();
	work();
	return (engine::Clock::Stopwatch() - begin) * 1000;
}
