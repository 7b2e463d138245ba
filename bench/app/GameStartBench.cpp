#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "platform/local/LoopbackServer.h"
#include "support/Built.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

namespace {

// Processor time of this thread, which other programs don't change.
double WorkDone() {
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// From opening the picture to the first playable scene, signed in before, at 60 frames a second. The game's own log
// tells the time of each load script.
void StartToFirstScene(benchmark::State &state) {
	using namespace engine;
	std::string folder = std::filesystem::temp_directory_path() / ("wyrmhold_start_bench" + std::to_string(getpid()));
	Files::SetDataFolder(folder);
	Preferences::Reload();
	Preferences::SetText("wechat_auth_info", R"({"openid":"local-player"})");
	for (auto _ : state) {
		double begin = Clock::Stopwatch(), last = begin, longest = 0, work = WorkDone(), mostWork = 0;
		Engine::Start({.dataFolder = BuiltData(), .window = false, .sound = false});
		Scenes::Load("First");
		int frames = 0;
		// The scene's first frames count too, for they draw what nobody has seen yet.
		int drawn = 0;
		while ((drawn += Game::Instance && Game::Instance->didFirstSceneLoad) < 10 && Clock::Stopwatch() - begin < 20) {
			double now = Clock::Stopwatch();
			double before = WorkDone();
			Engine::Step(float(now - last));
			// A window waits for its picture; here they would pile up until one frame pays for all.
			glFinish();
			if (double taken = WorkDone() - before; taken > mostWork) {
				mostWork = taken;
				state.counters["hardest_frame"] = frames + 1;
			}
			// The scene stands at the end of the first frame.
			if (frames == 1)
				state.counters["first_picture_work_ms"] = (WorkDone() - work) * 1000;
			last = now;
			double taken = Clock::Stopwatch() - now;
			if (frames++ && taken > longest) {
				longest = taken;
				state.counters["longest_frame"] = frames;
			}
			std::this_thread::sleep_for(std::chrono::duration<double>(1 / 60.0 - taken));
		}
		state.counters["seconds"] = Clock::Stopwatch() - begin;
		state.counters["work_ms"] = (WorkDone() - work) * 1000;
		state.counters["most_work_ms"] = mostWork * 1000;
		state.counters["frames"] = frames;
		state.counters["longest_ms"] = longest * 1000;
	}
	Engine::Stop();
	std::filesystem::remove_all(folder);
}
BENCHMARK(StartToFirstScene)->Iterations(1)->Unit(benchmark::kMillisecond);

// The same while nobody answers what the game tells. It should take no more frames.
void StartWithSilentAnalytics(benchmark::State &state) {
	for (const char *service : {"partner", "analytics", "metrics"})
		LoopbackServer::SetMode(service, "slow");
	StartToFirstScene(state);
}
BENCHMARK(StartWithSilentAnalytics)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
