/*
 * Runs the whole game inside a test: the constructor starts the engine without window or sound and
 * loads the scene named First, and the destructor stops it. After that, time passes in simulated
 * frames, for a fixed span in Run or until a condition holds in Wait. Enter and LeaveForMap ask
 * the game for another scene and then share Arrive, which throws when the wait runs out.
 */
#include "level/Journey.h"

#include "Built.h"
#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/web/Web.h"
#include "framework/ServiceLocator.h"
#include "level/Level.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncObject.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

using engine::Ref;

bool Journey::IsPossible() {
	return !ServiceLocator::Instance().isBooted();
}

Journey::Journey(const std::string &folder, bool isDrawn, bool isStranger, int width) {
	if (!folder.empty()) {
		// The folder is chosen and the preferences are read again before the engine starts, so the
		// start already finds what an earlier game left there.
		engine::Files::SetDataFolder(folder);
		engine::Preferences::Reload();
	}
	engine::Engine::Start({.dataFolder = BuiltData(),
						   .width = width,
						   .picture = isDrawn,
						   .window = false,
						   .everyFrame = false,
						   .sound = false});
	if (!isStranger)
		engine::Preferences::SetText("wechat_auth_info", R"({"openid":"local-player","nickname":"旅人"})");
	engine::Scenes::Load("First");
	if (!isStranger)
		Arrive();
}

Journey::~Journey() {
	engine::Engine::Stop();
}

void Journey::Arrive() {
	bool hasArrived = Wait([] {
		// The game object is tested first because the first frames may have none. The flag for
		// changing scenes keeps the state of the old scene from passing for an arrival.
		return Game::Instance && !Game::IsChangingScenes &&
			   (Game::GameState == GameStateID::InLevel || Game::GameState == GameStateID::WorldMap);
	});
	if (!hasArrived)
		throw std::runtime_error("The game arrives nowhere");
}

void Journey::Run(float seconds, float frame) {
	// A rest shorter than a frame still takes a whole step: 0.05 seconds at 1/30 are two steps.
	for (; seconds > 0; seconds -= frame)
		engine::Engine::Step(frame);
}

bool Journey::Wait(const std::function<bool()> &happened, float seconds) {
	constexpr float FRAME = 1 / 30.0f;
	// The limit counts game time, so 60 seconds are about 1800 frames. A condition that holds
	// already costs no frame.
	for (float waited = 0; waited < seconds; waited += FRAME) {
		if (happened())
			return true;
		engine::Web::Poll();
		// Some of it takes real time: a reply, a file.
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		engine::Engine::Step(FRAME);
	}
	// The last step may have brought it about, so it is asked once more.
	return happened();
}

void Journey::Enter(const std::string &levelID) {
	Game::Instance->LoadLevel(levelID);
	Arrive();
}

void Journey::LeaveForMap() {
	Game::Instance->Request_LoadWorldMap();
	Arrive();
}

Ref<Level> Journey::Current() {
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

std::string Journey::Place() {
	if (Game::GameState == GameStateID::WorldMap)
		return "map";
	return Current() ? Current()->ID : "nowhere";
}

Ref<DrawnObject> Journey::Put(const std::string &kind) {
	return DrawnObject::CreateInFreeCell(kind, nullptr, false, false, false, {});
}

std::string Journey::TextOf(SaveData_Level record) {
	record.m_playTimeData.reset();
	std::ranges::sort(record.m_drawnObjectsData, {}, [](const auto &object) { return object->m_guid; });
	// The record is a copy, but its list still points to the caller's objects. Each is cloned
	// before its timers are cleared.
	for (auto &object : record.m_drawnObjectsData) {
		object = std::make_shared<SaveData_DrawnObject>(*object);
		object->m_tapRechargeTimer = object->m_deathTimerData = {};
	}
	return record.Export().WriteToJson();
}

std::string Journey::Record() {
	return TextOf(*Current()->GetSaveDataObject());
}
