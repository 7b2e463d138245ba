// What the developer console costs those who have it, and those who don't.

#include "devtools/console/DevGui.h"
#include "devtools/console/DeveloperConsole.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "support/Journey.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

// Runs frames, each after its own preparation, and gives the quickest in milliseconds.
template <class F>
double BestFrame(F &&prepare) {
	double best = 1e9;
	for (int i = 0; i < 200; i++) {
		// The preparation stays outside the stopwatch, so it may run frames of its own.
		prepare();
		double start = engine::Clock::Stopwatch();
		engine::Engine::Step(Journey::FRAME);
		best = std::min(best, (engine::Clock::Stopwatch() - start) * 1000);
	}
	return best;
}

void DeveloperConsoleFrames(benchmark::State &state) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	journey.Run(5);
	// Read before the console is made, since later frames would count towards it.
	state.counters["frames of ImGui without it"] = DevGui::FramesMade();

	for (int i = 0; i < 5000; i++)
		engine::SceneObject::Create("Thing " + std::to_string(i));
	engine::Ref<DeveloperConsole> console = DeveloperConsole::Make({});
	DeveloperConsole::ShowConsoleButtonPressed = true;
	journey.Run(2);
	auto withLines = [&](size_t lines) {
		// Lines are only ever added, so the small count has to be measured first. The second call
		// then tops up the same output to 100,000.
		while (console->Output().size() < lines)
			console->PrintToConsole("Log Output: a line of the usual length, number " + std::to_string(lines));
		return BestFrame([] {});
	};
	for (auto _ : state) {
		double few = withLines(100);
		// Frames of 0.5 ms with few lines and 0.6 ms with many give 1.2, so a value near 1 means
		// that the length hardly matters.
		state.counters["100,000 lines times 100"] = withLines(100'000) / few;
		// Each "t" fits all 5,000 names.
		state.counters["keystroke ms"] = BestFrame([&] {
			// Return goes down, then up, and the frames after it belong to the preparation. Only
			// the frame that follows the "t" is timed.
			for (bool isDown : {true, false})
				engine::Input::FeedKey(engine::Key::Return, isDown);
			journey.Run(0.1f);
			engine::Input::FeedText("t");
		});
	}
}
BENCHMARK(DeveloperConsoleFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
