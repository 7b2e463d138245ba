// A large camp: how long it takes to come, to stand still and to be saved; and what many visits leave behind.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "level/Journey.h"
#include "level/Level.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncObject.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <filesystem>
#include <malloc.h>
#include <nlohmann/json.hpp>
#include <thread>
#include <unistd.h>

extern size_t s_allocations;

namespace {

constexpr const char *CAMP = "Level_Home";

// One game for all, since its services live as long as the process.
Journey &Game_() {
	static Journey *journey =
		new Journey(std::filesystem::temp_directory_path() / ("wyrmhold_level_bench" + std::to_string(getpid())));
	return *journey;
}

void FillCamp(benchmark::State &state) {
	if (Journey::Place() != CAMP)
		Game_().Enter(CAMP);
	Game_().Run(3);
	state.counters["cells"] = double(Board::Instance()->AllCells.size());
	state.counters["dead"] = double(Board::Instance()->DeadCells.size());
	state.counters["objects"] = double(DrawnObject::GetAllDrawnObjects().size());
}

size_t CountSceneObjects() {
	size_t count = 0;
	auto walk = [&](auto &walk, engine::SceneObject &object) -> void {
		count++;
		for (size_t i = 0; i < object.ChildCount(); i++)
			walk(walk, *object.Child(i));
	};
	for (engine::SceneObject *root : engine::Scenes::Roots())
		walk(walk, *root);
	return count;
}

} // namespace

static void LoadCampFromItsSave(benchmark::State &state) {
	Game_();
	FillCamp(state);
	for (auto _ : state) {
		state.PauseTiming();
		Game_().LeaveForMap();
		Game::Instance->LoadLevel(CAMP);
		// The frame that switches the scene; the next one builds the level.
		Journey::Wait([] { return Game::Instance->m_currentScene == SceneID::Scene_Level; });
		state.ResumeTiming();
		engine::Engine::Step(1 / 60.0f);
	}
}
BENCHMARK(LoadCampFromItsSave)->Unit(benchmark::kMillisecond)->Iterations(10);

static void QuietFrameOfCamp(benchmark::State &state) {
	Game_();
	FillCamp(state);
	size_t before = s_allocations;
	for (auto _ : state)
		engine::Engine::Step(1 / 60.0f);
	state.counters["allocations"] = double(s_allocations - before) / double(state.iterations());
}
BENCHMARK(QuietFrameOfCamp)->Unit(benchmark::kMillisecond)->Iterations(600);

static void AutoSaveOfCamp(benchmark::State &state) {
	Game_();
	FillCamp(state);
	for (auto _ : state)
		HwSaveLoad::AutoSaveLevel();
	// The same document as text, by the plain way.
	nlohmann::json document = nlohmann::json::parse(Journey::Current()->GetSaveDataObject()->Export().WriteToJson());
	double begin = engine::Clock::Stopwatch();
	for (int i = 0; i < 10; i++)
		benchmark::DoNotOptimize(document.dump());
	state.counters["text_alone_ms"] = (engine::Clock::Stopwatch() - begin) * 100;
}
BENCHMARK(AutoSaveOfCamp)->Unit(benchmark::kMillisecond)->Iterations(20);

static void RoundsOfLevelAndMap(benchmark::State &state) {
	Game_();
	auto round = [] {
		Game_().Enter("Level_Start_1");
		Game_().LeaveForMap();
	};
	round();
	round();
	// Pictures are read in the background.
	std::this_thread::sleep_for(std::chrono::seconds(3));
	// The local services remember all that they are asked.
	LoopbackServer::ClearJournal();
	size_t objects = CountSceneObjects();
	size_t bytes = mallinfo2().uordblks;
	for (auto _ : state)
		round();
	LoopbackServer::ClearJournal();
	state.counters["objects_more"] = double(CountSceneObjects()) - double(objects);
	state.counters["kB_more"] = (double(mallinfo2().uordblks) - double(bytes)) / 1024;
}
BENCHMARK(RoundsOfLevelAndMap)->Unit(benchmark::kMillisecond)->Iterations(48);
