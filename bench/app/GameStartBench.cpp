#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

namespace {

// From opening the picture to the first playable scene, signed in before, at 60 frames a second. The game's own log tells
// the time of each load script.
void StartToFirstScene(benchmark::State &state) {
	using namespace engine;
	std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
	std::string folder = std::filesystem::temp_directory_path() / ("wyrmhold_start_bench" + std::to_string(getpid()));
	Files::SetDataFolder(folder);
	Preferences::Reload();
	Preferences::SetText("wechat_auth_info", R"({"openid":"local-player"})");
	for (auto _ : state) {
		double begin = Clock::Stopwatch(), last = begin, longest = 0;
		Engine::Start({.dataFolder = program / "data", .window = false, .sound = false});
		Scenes::Load("First");
		int frames = 0;
		while (!(Game::Instance && Game::Instance->didFirstSceneLoad) && Clock::Stopwatch() - begin < 20) {
			double now = Clock::Stopwatch();
			Engine::Step(float(now - last));
			last = now;
			double taken = Clock::Stopwatch() - now;
			if (frames++ && taken > longest) {
				longest = taken;
				state.counters["longest_frame"] = frames;
			}
			std::this_thread::sleep_for(std::chrono::duration<double>(1 / 60.0 - taken));
		}
		state.counters["frames"] = frames;
		state.counters["longest_ms"] = longest * 1000;
	}
	Engine::Stop();
	std::filesystem::remove_all(folder);
}
BENCHMARK(StartToFirstScene)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
