// A large camp: how long it takes to come, to stand still and to be saved; what dead land costs; and what many visits
// leave behind.

#include "LargeCamp.h"
#include "analytics/client/Zv.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/text/Numbers.h"
#include "engine/web/Web.h"
#include "level/Level.h"
#include "platform/local/LoopbackServer.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "support/Dragons.h"
#include "support/GraphicsCard.h"
#include "support/Journey.h"
#include "support/SceneCount.h"
#include "sync/HwSyncObject.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/camera/CameraManager.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

extern size_t s_allocations;

namespace {

// Panels close, and the pictures that are read in the background are there.
void Settle() {
	Game_().Run(5);
	std::this_thread::sleep_for(std::chrono::seconds(3));
}

} // namespace

// From the frame that loads the level to the end of the first one that plays it.
static void LoadCampFromItsSave(benchmark::State &state) {
	EnterCamp(state);
	double best = 1e9;
	for (auto _ : state) {
		state.PauseTiming();
		Game_().LeaveForMap();
		Game::Instance->LoadLevel(CAMP);
		Journey::Wait([] { return Game::Instance->m_currentScene == SceneID::Scene_Level; });
		state.ResumeTiming();
		best = std::min(best, Milliseconds([] { engine::Engine::Steps(2); }));
	}
	state.counters["best ms"] = best;
}
BENCHMARK(LoadCampFromItsSave)->Unit(benchmark::kMillisecond)->Iterations(20);

static void QuietFrameOfCamp(benchmark::State &state) {
	EnterCamp(state);
	Settle();
	double best = 1e9;
	// Now and then a lantern begins to flicker, and that takes memory; in most frames nothing begins.
	size_t fewest = SIZE_MAX;
	for (auto _ : state) {
		size_t before = s_allocations;
		best = std::min(best, Milliseconds([] { engine::Engine::Step(1 / 60.0f); }));
		fewest = std::min(fewest, s_allocations - before);
	}
	state.counters["allocations"] = double(fewest);
	state.counters["best ms"] = best;
}
BENCHMARK(QuietFrameOfCamp)->Unit(benchmark::kMillisecond)->Iterations(600);

// The same with 100 spawners, a third of them with a bar, 100 things whose taps recharge and 50 that blink.
static void QuietFrameOfBusyCamp(benchmark::State &state) {
	EnterCamp(state, 500, 550);
	for (auto [kind, count] :
		 {std::pair("Puffball_3", 34), {"Grass_1", 66}, {"Dreamflower_4", 50}, {"Plum_Hedge_1", 50}, {"Firefly_1", 50}})
		for (int i = 0; i < count; i++)
			Journey::Put(kind);
	Settle();
	size_t fewest = SIZE_MAX;
	double best = 1e9;
	for (auto _ : state) {
		size_t before = s_allocations;
		best = std::min(best, Milliseconds([] { engine::Engine::Step(1 / 60.0f); }));
		fewest = std::min(fewest, s_allocations - before);
	}
	state.counters["objects"] = double(DrawnObject::GetAllDrawnObjects().size());
	state.counters["allocations"] = double(fewest);
	state.counters["best ms"] = best;
}
BENCHMARK(QuietFrameOfBusyCamp)->Unit(benchmark::kMillisecond)->Iterations(600);

// In their first frame 40 sparks choose among 500 dead squares. That frame is set beside the one before it.
static void LifeParticlesChoosing(benchmark::State &state) {
	EnterCamp(state);
	double best = 1e9, quiet = 1e9;
	for (auto _ : state) {
		quiet = std::min(quiet, Milliseconds([] { engine::Engine::Step(1 / 60.0f); }));
		std::vector<engine::Ref<DrawnObject>> sparks;
		for (size_t i = 0; i < 40; i++) {
			sparks.push_back(DrawnObject::Create("Life_Particle_1_Root"));
			sparks.back()->SetRootPosition(Board::Instance()->LivingCells.at(i * 30)->Center());
		}
		best = std::min(best, Milliseconds([] { engine::Engine::Step(1 / 60.0f); }));
		for (engine::Ref<DrawnObject> spark : sparks)
			spark->DestroyDrawnObject();
		engine::Engine::Step(1 / 60.0f);
	}
	state.counters["best ms"] = best;
	state.counters["without them ms"] = quiet;
}
BENCHMARK(LifeParticlesChoosing)->Unit(benchmark::kMillisecond)->Iterations(50);

// The whole of it; and what comes before the database, beside what the plain way takes to write the same document as
// text.
static void AutoSaveOfCamp(benchmark::State &state) {
	EnterCamp(state);
	double best = 1e9, text = 1e9, plainText = 1e9;
	for (auto _ : state)
		best = std::min(best, Milliseconds([] { HwSaveLoad::AutoSaveLevel(); }));
	auto write = [] { return Journey::Current()->GetSaveDataObject()->Export().WriteToJson(); };
	auto document = nlohmann::ordered_json::parse(write());
	for (int i = 0; i < 50; i++) {
		text = std::min(text, Milliseconds([&] { benchmark::DoNotOptimize(write()); }));
		plainText = std::min(plainText, Milliseconds([&] { benchmark::DoNotOptimize(document.dump()); }));
	}
	state.counters["best ms"] = best;
	state.counters["text ms"] = text;
	state.counters["plain text ms"] = plainText;
	state.counters["times plain text"] = text / plainText;
	state.counters["bytes"] = double(write().size());
}
BENCHMARK(AutoSaveOfCamp)->Unit(benchmark::kMillisecond)->Iterations(50);

// One event with its item and its common fields, until the web layer has it.
static void EarnEventInCamp(benchmark::State &state) {
	EnterCamp(state);
	engine::Def<MatchObjectDefinition> kind = DrawnObject::GetAllDrawnObjects().front()->Definition;
	double best = 1e9;
	for (auto _ : state)
		best = std::min(best, Milliseconds([&] {
							HwAnalyticsHelper::SendEconEarnEvent(CurrencyID::Emblems, EnumEconEarnType::COLLECT, CAMP,
																 kind, 1, 20, "", "", nullptr);
						}));
	state.counters["best us"] = best * 1000;
	engine::Web::Shutdown();
}
BENCHMARK(EarnEventInCamp)->Unit(benchmark::kMicrosecond)->Iterations(500);

// How often the worker of the analytics buffer wakes in frames that give it nothing to do.
static void IdleAnalyticsWorkerInCamp(benchmark::State &state) {
	EnterCamp(state);
	Journey::Wait([] { return !Zv::HasPendingEvents(); });
	auto wakes = [] {
		for (const auto &task : std::filesystem::directory_iterator("/proc/self/task")) {
			std::string name, word;
			std::ifstream status(task.path() / "status");
			for (status >> word >> name; name == "analytics" && status >> word;)
				if (double count = 0; word == "voluntary_ctxt_switches:" && status >> count)
					return count;
		}
		return double(NAN);
	};
	Game_().Run(1);
	double before = wakes();
	for (auto _ : state)
		engine::Engine::Step(1 / 60.0f);
	state.counters["wakes"] = wakes() - before;
}
BENCHMARK(IdleAnalyticsWorkerInCamp)->Unit(benchmark::kMillisecond)->Iterations(600);

// The whole board in view: how many calls it takes, alive and with 2,000 dead squares, and how many materials those
// have.
static void DrawingDeadLand(benchmark::State &state) {
	PretendGraphicsCard();
	auto draw = [&](int dead) {
		EnterCamp(state, dead);
		CameraManager::Instance->CenterAt(Board::Instance()->CenterX(), Board::Instance()->CenterY());
		Game_().Run(0.1f);
		CameraManager::Instance->SetZoom(30);
		engine::Graphics::Capture();
		return engine::Graphics::LastFrame().drawCalls;
	};
	int callsAlive = draw(0), callsDead = draw(2000);
	for (auto _ : state)
		engine::Graphics::Capture();

	std::set<engine::Material *> materials;
	std::set<std::array<float, 3>> looks;
	for (engine::Ref<Cell> cell : Board::Instance()->DeadCells)
		for (engine::Ref<engine::SceneObject> part :
			 {cell->Object(), cell->Occupied() ? cell->Occupant()->Root() : nullptr})
			if (part)
				for (engine::Ref<engine::SpriteRenderer> sprite : part->GetAllBelow<engine::SpriteRenderer>()) {
					engine::Ref<engine::Material> material = sprite->SharedMaterial();
					materials.insert(material.Get());
					looks.insert({material->Hue(), material->Saturation(), material->Value()});
				}
	state.counters["materials"] = double(materials.size());
	state.counters["looks"] = double(looks.size());
	state.counters["more materials"] = double(materials.size()) - double(looks.size());
	state.counters["draw calls"] = callsDead;
	state.counters["draw calls alive"] = callsAlive;
	state.counters["more draw calls"] = callsDead - callsAlive;
	state.counters["quads"] = engine::Graphics::LastFrame().quads;
}
BENCHMARK(DrawingDeadLand)->Unit(benchmark::kMillisecond)->Iterations(5);

// ---- 150 dragons ----

namespace {

// What the camp costs as it is now.
struct Costs {
	double meanFrame = 0, worstFrame = 0, entering = 1e9, autoSave = 1e9;
	size_t fewestAllocations = SIZE_MAX;
	int drawCalls = 0;
};

void MeasureFrames(Costs &costs) {
	constexpr int FRAMES = 1200;
	for (int frame = 0; frame < FRAMES; frame++) {
		size_t before = s_allocations;
		double took = Milliseconds([] { engine::Engine::Step(1 / 60.0f); });
		costs.meanFrame += took / FRAMES;
		costs.worstFrame = std::max(costs.worstFrame, took);
		costs.fewestAllocations = std::min(costs.fewestAllocations, s_allocations - before);
	}
}

// No animator rests then, drawn or not.
void LookAtAll() {
	Game_().Run(3);
	CameraManager::Instance->CenterAt(Board::Instance()->CenterX(), Board::Instance()->CenterY());
	Game_().Run(0.1f);
	CameraManager::Instance->SetZoom(30);
	engine::Graphics::Capture();
	for (engine::Ref<engine::Animator> animator : engine::Scenes::FindAll<engine::Animator>())
		animator->restsWith = nullptr;
}

Costs Measure() {
	Costs costs;
	for (int round = 0; round < 5; round++) {
		costs.autoSave = std::min(costs.autoSave, Milliseconds([] { HwSaveLoad::AutoSaveLevel(); }));
		Game_().LeaveForMap();
		Game::Instance->LoadLevel(CAMP);
		Journey::Wait([] { return Game::Instance->m_currentScene == SceneID::Scene_Level; });
		costs.entering = std::min(costs.entering, Milliseconds([] { engine::Engine::Steps(2); }));
		Game_().Arrive();
	}
	LookAtAll();
	costs.drawCalls = engine::Graphics::LastFrame().drawCalls;
	MeasureFrames(costs);
	return costs;
}

} // namespace

// The camp without dragons, with all of them hovering and flying about, with all free to work, and with all in bed.
static void CampWith150Dragons(benchmark::State &state) {
	constexpr const char *BREEDS[] = {"Crimson", "Grass", "Rock", "Sharp", "Butterfly", "Pegasus", "Moon"};
	PretendGraphicsCard();
	EnterCamp(state);
	Settle();
	Costs none, out, working, asleep;
	for (auto _ : state) {
		none = Measure();
		int harvesters = std::exchange(Monster::s_baseNumConcurrentHarvesters, 0);
		for (int i = 0; i < 150; i++)
			Hatch(std::string("Dragon_") + BREEDS[i % 7] + "_" + engine::ToText(1 + i % 4) + "_Root");
		out = Measure();
		Monster::s_baseNumConcurrentHarvesters = harvesters;
		MeasureFrames(working);
		state.counters["out"] = double(Monster::ActiveMonsters.size());

		for (int i = 0; i < 5; i++)
			Journey::Put("MonsterHouse_1");
		Game_().Run(1);
		for (engine::Ref<Monster> dragon : Monster::Dragons(Monster::Monsters))
			dragon->ForceSleep();
		Journey::Wait([] { return Monster::ActiveMonsters.empty(); });
		Game_().Run(10);
		if (!Monster::ActiveMonsters.empty())
			state.SkipWithError("the dragons have not gone to bed");
		MeasureFrames(asleep);
		state.counters["asleep"] = double(Monster::Monsters.size() - Monster::ActiveMonsters.size());
	}
	state.counters["none ms"] = none.meanFrame;
	state.counters["out ms"] = out.meanFrame;
	state.counters["out worst ms"] = out.worstFrame;
	state.counters["out allocations"] = double(out.fewestAllocations);
	state.counters["working ms"] = working.meanFrame;
	state.counters["working worst ms"] = working.worstFrame;
	state.counters["asleep times none"] = asleep.meanFrame / none.meanFrame;
	state.counters["asleep worst ms"] = asleep.worstFrame;
	state.counters["more draw calls"] = out.drawCalls - none.drawCalls;
	state.counters["entering times none"] = out.entering / none.entering;
	state.counters["auto-save times none"] = out.autoSave / none.autoSave;
}
BENCHMARK(CampWith150Dragons)->Unit(benchmark::kMillisecond)->Iterations(1);

static void RoundsOfLevelAndMap(benchmark::State &state) {
	Game_();
	auto round = [] {
		Game_().Enter("Level_Start_1");
		Game_().LeaveForMap();
	};
	// The first rounds fill what stays, such as a sound that plays for the first time.
	for (int i = 0; i < 48; i++)
		round();
	Settle();
	// The local services remember all that they are asked.
	LoopbackServer::ClearJournal();
	size_t objects = CountSceneObjects();
	size_t bytes = mallinfo2().uordblks;
	for (auto _ : state)
		round();
	Settle();
	LoopbackServer::ClearJournal();
	state.counters["more objects"] = double(CountSceneObjects()) - double(objects);
	state.counters["more kB"] = (double(mallinfo2().uordblks) - double(bytes)) / 1024;
}
BENCHMARK(RoundsOfLevelAndMap)->Unit(benchmark::kMillisecond)->Iterations(48);
