// What the cloud copy costs a large camp, and services that keep silent the start and the quit.

#include "../level/LargeCamp.h"
#include "app/Game.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "save/HwSaveLoad.h"
#include "support/Built.h"
#include "support/DatabaseWrites.h"
#include "support/services/Backend.h"
#include "support/services/SocialDoubles.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <thread>

namespace {

// Measures an auto-save in a camp before and after the cloud copy is active, then how long a first
// start and a quit take when chosen services are slow. The first benchmark runs in this process.
// The others go through CompareStarts, which plays each start in a forked child, gets frames and
// quit time back over a pipe and keeps the smallest values. Times are kept as minima to shed
// noise, write counts as maxima to show the worst case.
void CloudUploadInCamp(benchmark::State &state) {
	DatabaseWrites::Watch();
	SocialNetwork &network = SocialNetwork::Hire();
	EnterCamp(state);
	HwCloudSaveManager &cloud = *Game::Instance->CloudSaveManager;
	double autoSave = 1e9;
	int inactiveWrites = 0;
	// This baseline has to come before Activate, because it stands for saves without the copy.
	for (int i = 0; i < 20; i++)
		inactiveWrites = std::max(inactiveWrites, DatabaseWrites::During([&] {
									  autoSave = std::min(autoSave, Milliseconds(HwSaveLoad::AutoSaveLevel));
								  }));

	network.LogIn();
	cloud.Activate(network.GetCurrentAccessToken(), nullptr);
	if (!Journey::Wait([&] { return cloud.isActive(); }))
		return state.SkipWithError("The copy doesn't become active.");
	double hardestFrame = 1e9;
	int activeWrites = 0, answerWrites = 0;
	for (auto _ : state) {
		// Holds the longest single step of this round, the save itself or one frame while syncing.
		// With rounds of 8 ms and 9 ms, hardestFrame ends as 8, and an auto-save of 4 ms gives a
		// ratio of 2.
		double hardest = 0;
		activeWrites =
			std::max(activeWrites, DatabaseWrites::During([&] { hardest = Milliseconds(HwSaveLoad::AutoSaveLevel); }));
		while (cloud.isSyncing()) {
			// The backend works on meanwhile, and that is no part of a frame.
			std::this_thread::sleep_for(std::chrono::milliseconds(10));
			answerWrites = std::max(answerWrites, DatabaseWrites::During([&] {
										hardest = std::max(hardest, Milliseconds([] { engine::Engine::Step(0.01f); }));
									}));
		}
		hardestFrame = std::min(hardestFrame, hardest);
	}
	state.counters["writes, inactive"] = inactiveWrites;
	state.counters["writes, active"] = activeWrites;
	state.counters["writes an answer"] = answerWrites;
	state.counters["auto-save ms"] = autoSave;
	state.counters["times an auto-save"] = hardestFrame / autoSave;
}
BENCHMARK(CloudUploadInCamp)->Unit(benchmark::kMillisecond)->Iterations(15);

struct StartAndQuit {
	int frames = 0;
	double quitMilliseconds = 0;
};

StartAndQuit PlayFirstStart(const std::vector<const char *> &slowServices) {
	using namespace engine;
	Preferences::SetText("wechat_auth_info", R"({"openid":"local-player"})");
	// The modes are set before Engine::Start, so that even the first requests meet a slow service.
	for (const char *service : slowServices)
		LoopbackServer::SetMode(service, "slow");
	Engine::Start({.dataFolder = BuiltData(), .picture = false, .window = false, .sound = false});
	Scenes::Load("First");
	StartAndQuit result;
	// A start that never reaches the level ends after 1000 frames, at least 16 seconds with the
	// sleeps.
	for (; Game::GameState != GameStateID::InLevel && result.frames < 1000; result.frames++) {
		Engine::Step(1 / 60.0f);
		std::this_thread::sleep_for(std::chrono::milliseconds(16));
	}
	result.quitMilliseconds = Milliseconds([] {
		Engine::Quit();
		Engine::Stop();
		LoopbackServer::Stop();
	});
	return result;
}

// The services start once in a process, so each start has one of its own.
StartAndQuit InAnotherProcess(const std::vector<const char *> &slowServices) {
	// The name is made before the fork, so parent and child agree on the folder.
	std::string folder = std::filesystem::temp_directory_path() / ("wyrmhold_cloud_bench" + std::to_string(getpid()));
	// These worst values remain if the pipe fails or the child dies before it writes.
	StartAndQuit result{1000, 1e9};
	int ends[2];
	if (pipe(ends) != 0)
		return result;
	pid_t child = fork();
	if (child == 0) {
		engine::Files::SetDataFolder(folder);
		engine::Preferences::Reload();
		result = PlayFirstStart(slowServices);
		// _exit skips the exit handlers and static destructors that the child inherited from the
		// benchmark.
		_exit(write(ends[1], &result, sizeof result) < 0);
	}
	// With this end still open, read would wait forever for a child that died silently.
	close(ends[1]);
	[[maybe_unused]] ssize_t count = read(ends[0], &result, sizeof result);
	close(ends[0]);
	// The child must have ended before its folder is removed.
	waitpid(child, nullptr, 0);
	std::filesystem::remove_all(folder);
	return result;
}

void CompareStarts(benchmark::State &state, const std::vector<const char *> &slowServices) {
	int usual = 1000, silent = 1000;
	double quit = 1e9;
	for (auto _ : state) {
		usual = std::min(usual, InAnotherProcess({}).frames);
		StartAndQuit run = InAnotherProcess(slowServices);
		silent = std::min(silent, run.frames);
		quit = std::min(quit, run.quitMilliseconds);
	}
	state.counters["frames"] = silent;
	state.counters["more frames"] = silent - usual;
	state.counters["quit ms"] = quit;
}

void StartWithSilentBackend(benchmark::State &state) {
	CompareStarts(state, {Backend::SERVICE});
}
BENCHMARK(StartWithSilentBackend)->Unit(benchmark::kMillisecond)->Iterations(3);

void StartWithSlowGameServer(benchmark::State &state) {
	CompareStarts(state, {"game_server"});
}
BENCHMARK(StartWithSlowGameServer)->Unit(benchmark::kMillisecond)->Iterations(3);

void StartWithSlowCompliance(benchmark::State &state) {
	// All five are slow in the same start, so the result doesn't tell which one delays it.
	CompareStarts(state, {"data_policy", "moderation", "id_mapping", "instruments", "risk"});
}
BENCHMARK(StartWithSlowCompliance)->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
