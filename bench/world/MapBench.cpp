// The world map of somebody who has won everything: what it costs at rest, how long it takes to come, and how large its
// pictures are.

#include "../level/LargeCamp.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/GraphicsCard.h"
#include "support/Journey.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <set>

extern size_t s_allocations;

namespace {

// The game on its finished map, with a data folder that goes with it.
struct FinishedMap {
	FinishedMap() {
		engine::Files::SetDataFolder(folder.string());
		engine::Preferences::Reload();
		journey = new Journey({.tips = false, .isDrawn = true});
		for (auto &[id, level] : LevelDataManager::LevelData) {
			level->TimesWon = level->IsAHomeArea ? 0 : 3;
			level->MaxStarsAchieved = int(level->ActiveStarGoals.size());
		}
		WorldMapManager::Init();
		journey->LeaveForMap();
		journey->Run(5);
	}
	~FinishedMap() {
		std::error_code gone;
		std::filesystem::remove_all(folder, gone);
	}

	std::filesystem::path folder =
		std::filesystem::temp_directory_path() / ("wyrmhold_map_bench" + std::to_string(getpid()));
	// Its services live as long as the process.
	Journey *journey;
};

// The most that any view from one end of the map to the other takes.
int MostDrawCalls() {
	int most = 0;
	engine::Bounds bounds = CameraManager::Instance->bounds;
	for (float x = bounds.min.x; x <= bounds.max.x; x += 3) {
		CameraManager::Instance->CenterAt(x, 0);
		Journey::Run(0.1f);
		engine::Graphics::Capture();
		most = std::max(most, engine::Graphics::LastFrame().drawCalls);
	}
	return most;
}

// The pages of the map's atlas, with the smaller copies of them that the graphics card keeps.
double MegabytesOfPictures() {
	std::set<const engine::Texture *> pages;
	engine::Ref<engine::SceneObject> land = WorldMapManager::Instance()->boundsCollider->Object()->Topmost();
	for (engine::Ref<engine::SceneObject> part : {land, WorldMapManager::Instance()->levelContainer})
		for (const auto &renderer : part->GetAllBelow<engine::SpriteRenderer>(true))
			if (renderer->sprite && renderer->sprite->Source()->Name().find("map_") != std::string::npos)
				pages.insert(renderer->sprite->Source().Get());
	double bytes = 0;
	for (const engine::Texture *page : pages)
		bytes += 4.0 * page->Width() * page->Height() * 4 / 3;
	return bytes / (1024 * 1024);
}

} // namespace

static void FinishedMapAtRest(benchmark::State &state) {
	PretendGraphicsCard();
	FinishedMap map;
	double best = 1e9;
	size_t fewest = SIZE_MAX;
	for (auto _ : state) {
		size_t before = s_allocations;
		best = std::min(best, Milliseconds([] { engine::Engine::Step(1 / 60.0f); }));
		fewest = std::min(fewest, s_allocations - before);
	}
	state.counters["best ms"] = best;
	state.counters["allocations"] = double(fewest);
	state.counters["draw calls"] = MostDrawCalls();
	state.counters["MB of pictures"] = MegabytesOfPictures();
}
BENCHMARK(FinishedMapAtRest)->Unit(benchmark::kMillisecond)->Iterations(600);

static void FromALevelToTheMap(benchmark::State &state) {
	FinishedMap map;
	double best = 1e9;
	for (auto _ : state) {
		state.PauseTiming();
		map.journey->Enter("Level_Start_2");
		state.ResumeTiming();
		best = std::min(best, Milliseconds([&] { map.journey->LeaveForMap(); }));
	}
	state.counters["best ms"] = best;
}
BENCHMARK(FromALevelToTheMap)->Unit(benchmark::kMillisecond)->Iterations(30);
