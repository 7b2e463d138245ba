// How many frames of careless play go into a second.

#include "support/players/Player.h"

#include <benchmark/benchmark.h>

namespace {

// Plays the seeds 1 to 50, the same in each run, with a hundred moves each. Making and destroying
// a player is not timed, so the rate rests on the moves.
void FramesOfALongDay(benchmark::State &state) {
	int frames = 0;
	uint64_t seed = 1;
	for (auto _ : state) {
		state.PauseTiming();
		auto player = std::make_unique<Player>(seed++, false);
		state.ResumeTiming();
		for (int move = 0; move < 100; move++)
			player->Move();
		state.PauseTiming();
		frames += player->FrameCount();
		player.reset();
		state.ResumeTiming();
	}
	state.counters["frames a second"] = benchmark::Counter(double(frames), benchmark::Counter::kIsRate);
}
BENCHMARK(FramesOfALongDay)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace
