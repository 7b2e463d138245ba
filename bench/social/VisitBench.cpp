// A visit to a camp of 800 objects and 20 dragons: how long it takes to stand, what a frame of it costs, and what many
// visits leave behind.

#include "../level/LargeCamp.h"
#include "app/Game.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Graphics.h"
#include "level/Level.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "social/HwUserModel.h"
#include "social/visit/HwCamp.h"
#include "social/visit/HwFriendCamp.h"
#include "support/Dragons.h"
#include "support/SceneCount.h"
#include "support/services/Visits.h"
#include "world/camera/CameraManager.h"

#include <GLES2/gl2.h>

#include <thread>

namespace {

// The player's own large camp, as a friend would get it. The player is on the map afterwards.
std::shared_ptr<HwFriendCamp> LargeFriendCamp(benchmark::State &state) {
	EnterCamp(state);
	for (int dragon = 0; dragon < 20; dragon++)
		Hatch();
	Journey::Run(1);
	Game_().LeaveForMap();
	state.counters["dragons"] = OwnedMonsterManager::GetOwnedMonstersCount();
	return HwFriendCamp::Decode(CloudText(*Level::LoadSaveFileWithID(CAMP)),
								CloudText(*OwnedMonsterManager::GetSaveData()));
}

std::shared_ptr<HwUserModel> Host() {
	auto host = std::make_shared<HwUserModel>();
	host->CampName = "Fern Hollow";
	host->ProfilePicUrl = "Profile_picture_2";
	return host;
}

void Visit(std::shared_ptr<HwFriendCamp> camp) {
	Game::Instance->LoadFriendCamp(Host(), camp);
	ArriveAtFriend();
}

// Those that the driver has, after all that is seen was drawn once more.
int CountTextures() {
	engine::Graphics::Capture();
	int count = 0;
	for (GLuint name = 1; name < 10'000; name++)
		count += glIsTexture(name);
	return count;
}

} // namespace

// Each is timed alone, in the empty scene that the game has loaded for it.
static void VisitOfLargeCampLoads(benchmark::State &state) {
	std::shared_ptr<HwFriendCamp> camp = LargeFriendCamp(state);
	double visit = 1e9, level = 1e9;
	for (auto _ : state) {
		Game::Instance->LoadLevel(CAMP);
		Journey::Wait([] { return Game::Instance->m_currentScene == SceneID::Scene_Level; });
		level = std::min(level, Milliseconds([] { Level::Load(CAMP); }));
		Game::Instance->Request_LoadWorldMap(false);
		Game_().Arrive();

		Visit(camp);
		engine::Scenes::Load("Scene_Camp");
		Journey::Wait([] { return !HwCamp::Instance->Enabled(); });
		visit = std::min(visit, Milliseconds([&] { HwCamp::Instance->LoadCamp(Host(), camp); }));
		Game_().LeaveForMap();
	}
	state.counters["best ms"] = visit;
	state.counters["level ms"] = level;
	state.counters["times the level"] = visit / level;
}
BENCHMARK(VisitOfLargeCampLoads)->Unit(benchmark::kMillisecond)->Iterations(8);

static void FrameOfAVisit(benchmark::State &state) {
	Visit(LargeFriendCamp(state));
	// Only dragons that are in view beat their wings.
	CameraManager::Instance->SetZoom(CameraManager::k_zoomWidest_InLevel);
	CameraManager::Instance->CenterAt(27, 18);
	// The dragons are under way, and the pictures that are read in the background are there.
	Journey::Run(6);
	std::this_thread::sleep_for(std::chrono::seconds(2));
	constexpr int FRAMES = 60;
	double best = 1e9;
	for (auto _ : state)
		best = std::min(best, Milliseconds([] { engine::Engine::Steps(FRAMES); }) / FRAMES);
	state.counters["best ms"] = best;
}
BENCHMARK(FrameOfAVisit)->Unit(benchmark::kMillisecond)->Iterations(20);

static void RoundsOfVisitAndHome(benchmark::State &state) {
	std::shared_ptr<HwFriendCamp> camp = LargeFriendCamp(state);
	// Objects are counted in both scenes.
	auto round = [&] {
		Visit(camp);
		Journey::Run(0.2f);
		double inVisit = double(CountSceneObjects());
		engine::Graphics::Capture();
		HwCamp::Instance->QuitCamp();
		Game_().Arrive();
		return std::array{inVisit + double(CountSceneObjects()), double(CountTextures())};
	};
	for (auto _ : state) {
		round();
		std::array second = round(), last = second;
		for (int more = 0; more < 18; more++)
			last = round();
		state.counters["more objects"] = last[0] - second[0];
		state.counters["more textures"] = last[1] - second[1];
		state.counters["textures"] = last[1];
	}
}
BENCHMARK(RoundsOfVisitAndHome)->Unit(benchmark::kMillisecond)->Iterations(1);
