/*
 * Starts the engine without window or sound, fills the game's static tables from the built data
 * and lets a test walk onto the world map and tap it. The constructor brings up the engine first,
 * then the store, then the content. A test then writes its wins into the level rows and calls
 * Arrive, which loads the scene and runs the first frames. Time moves when a test steps it,
 * through Run or the taps. Much of the state is static, so the destructor has to take it down by
 * hand.
 */
#pragma once

#include "Built.h"
#include "DataFolder.h"
#include "Errors.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/KindsAtOnce.h"
#include "creatures/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/time/DateTime.h"
#include "foundation/Globals.h"
#include "foundation/text/LanguageManager.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "level/maps/TilesetManager.h"
#include "sync/HwSyncManagerSQLite.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

// The real map with the game's own levels, as a player with an empty save finds it.
class MapFixture : public testing::Test {
protected:
	static constexpr float FRAME = 1 / 60.0f;

	explicit MapFixture(int width = 2560, int height = 1440, bool picture = false) {
		engine::Engine::Start({.dataFolder = BuiltData(),
							   .width = width,
							   .height = height,
							   .picture = picture,
							   .window = false,
							   .sound = false});
		// A fixed moment, so that whatever reads this clock starts from the same time in each run.
		engine::Clock::SetUtcTicks(engine::DateTime(2026, 3, 25, 14, 0, 0).Ticks());
		StartStore();
		ReadContent();
	}
	~MapFixture() override {
		// Popups and the sync manager are static and outlive the fixture, so they go while the
		// engine is still running.
		PopupManager::SceneExitCleanup();
		HwSyncManager::Instance = nullptr;
		HwSyncManager::SetEnabled(false);
		engine::Engine::Stop();
	}

	// As the game does when it comes to the map.
	static void Arrive() {
		engine::Scenes::Load("Scene_WorldMap");
		engine::Engine::Step(FRAME);
		Game::GameState = GameStateID::WorldMap;
		CameraManager &camera = *CameraManager::Instance;
		// With both limits equal the zoom can't move.
		camera.zoomMin = camera.zoomMax = CameraManager::k_zoomWidest_WorldMap;
		camera.LockedToHorizontal = true;
		engine::SceneObject::Create("Frame")->Add<Frame>();
		WorldMapManager::Instance()->OnWorldFinishedLoading();
		Run(0.1f);
	}
	// The half rounds to the nearest frame: 0.1 s comes to about 6 frames, and a float just below
	// 6 would otherwise be cut to 5.
	static void Run(float seconds) { engine::Engine::Steps(int(seconds / FRAME + 0.5f), FRAME); }

	static void Win(const std::string &levelID, int stars) {
		LevelData &level = Row(levelID);
		level.TimesWon++;
		level.TimesWonSinceLastReward++;
		// Overwrites the earlier best, so a second win with fewer stars lowers it.
		level.MaxStarsAchieved = stars;
		level.BestTime = 143;
		level.HighScore = 1240;
		LevelDataManager::ReTallyNumStarsEarned();
	}
	// The ID must be in the loaded table, as the entry is used without a check.
	static LevelData &Row(const std::string &levelID) { return *LevelDataManager::LevelData[levelID]; }
	static engine::Ref<WorldMapLocation> Place(const std::string &levelID) {
		return WorldMapManager::Instance()->GetLocationForLevelID(levelID);
	}
	static bool IsSeen(const std::string &levelID) { return Place(levelID)->Object()->IsActive(); }
	static Component_Lumo_LevelInfoPanel &Info() { return *WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript; }

	// In pixels from the lower left.
	static void Tap(engine::Vec2 pixel) {
		// Press and release are two frames apart, so they don't fall into the same one.
		engine::Input::FeedTouch(0, engine::TouchPhase::Began, pixel);
		engine::Engine::Steps(2, FRAME);
		engine::Input::FeedTouch(0, engine::TouchPhase::Ended, pixel);
		engine::Engine::Steps(2, FRAME);
	}
	static void TapPlace(const std::string &levelID) {
		// Aims a little above the place's origin, and goes through the camera, so the map must
		// have been entered first.
		engine::Vec3 sign = Place(levelID)->Object()->Position() + engine::Vec3(0, 0.4f, 0);
		Tap(CameraManager::Camera()->WorldToScreen(sign).XY());
	}

	std::vector<std::string> Reports() { return m_errors.Take(); }

private:
	struct Frame : engine::Component {
		void LateUpdate() override {
			// The camera moves after the map's input has been handled, and the input's final
			// update closes the frame.
			InputManager::LateUpdate_WorldMap();
			CameraManager::Instance->LateUpdate_Custom();
			InputManager::FinalUpdate();
		}
	};
	struct Host : engine::Component {};

	static void StartStore() {
		auto host = engine::SceneObject::Create("Game");
		host->KeepOverScenes();
		auto store = std::make_shared<HwSyncManagerSQLite>();
		HwSyncManager::CreateInstance(store, host->Add<Host>());
		HwSyncManager::SetEnabled(true);
		// Without its first callback, which would start the services.
		auto game = engine::SceneObject::Create("Game");
		game->KeepOverScenes();
		// Switched off before Add, since adding to an active object would bring on that first
		// callback.
		game->SetActive(false);
		Game::Instance = game->Add<Game>();
		Game::Instance->m_currentScene = SceneID::Scene_WorldMap;
		store->LoadGameState(nullptr);
	}
	static void ReadContent() {
		// The table is static and may still hold rows from the test before.
		LevelDataManager::LevelData.Clear();
		LanguageManager::Initialize();
		Globals::Init();
		TilesetManager::Instance().GetTileset("Land");
		LoadKindsAtOnce();
		SaveLoad::SetStartValues();
		OwnedMonsterManager::Init(nullptr);
		Currencies::SetNewGameData();
		LevelDataManager::LoadLevelData();
		GoalManager::LoadGoals();
	}

	// Members are built before the constructor's body and destroyed after the destructor's, so
	// folder and error collector outlast the engine at both ends.
	DataFolder m_folder;
	Errors m_errors;
};
