/*
 * Runs one level with its interface in an engine without window or sound, and lets a test tap on
 * it. The constructor starts the engine, loads the data and registers a small scene. Enter loads
 * that scene, adds the Game and starts the level, so hud can be used only after it. Run and Tap
 * then move time on in fixed frames. The state of the game is static, so the destructor sets it
 * back before it stops the engine.
 */
#pragma once

#include "Built.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/KindsAtOnce.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/resources/Resources.h"
#include "foundation/Globals.h"
#include "foundation/text/LanguageManager.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "level/maps/TilesetManager.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

// A level of the game with its interface, on a screen whose pixels are layout units.
class HudFixture : public testing::Test {
protected:
	static constexpr float FRAME = 1 / 60.0f;

	explicit HudFixture(int width = 2560, bool picture = false) : m_width(width) {
		using namespace engine;
		Engine::Start({.dataFolder = BuiltData(),
					   .width = width,
					   .height = 1440,
					   .picture = picture,
					   .window = false,
					   .sound = false});
		LoadData();
		TemplateFile file("scene HudScene\n"
						  "	object Camera\n"
						  "		position: 0, 0, -100\n"
						  "		Camera\n"
						  "			size: 4\n"
						  "			layers: World\n"
						  "			background: #7ed0e6\n"
						  "		CameraManager\n"
						  "	object Board\n"
						  "		Board\n"
						  "		object Meters like WorldPanel\n"
						  "	object Interface like LevelInterface\n"
						  "	object InputManager\n"
						  "		InputManager\n",
						  "test");
		Resources::Add("scene", file.Read("HudScene"));
	}
	~HudFixture() override {
		PopupManager::SceneExitCleanup();
		Game::IsChangingScenes = true;
		Game::GameState = GameStateID::GameLoad;
		engine::Engine::Stop();
	}

	// What the loading screen reads.
	static void LoadData() {
		LanguageManager::Initialize();
		LanguageManager::SetCurrentLangaugeCode("en");
		Globals::Init();
		Currencies::Init();
		TilesetManager::Instance().GetTileset("Land");
		LoadKindsAtOnce();
		LevelDataManager::ReloadFromSave();
		GoalManager::Init();
		GoalManager::LoadGoals();
	}

	// The player is in that level.
	void Enter(const std::string &levelID) {
		engine::Scenes::Load("HudScene");
		engine::Engine::Steps(2);
		engine::SceneObject::Create("Game")->Add<Game>();
		Game::IsChangingScenes = false;
		// A failed ASSERT returns from Enter alone. The test itself goes on, with hud not set.
		ASSERT_TRUE(Level::Load(levelID));
		Game::GameState = GameStateID::InLevel;
		hud = InLevel_UIEventHandler::Instance();
		hud->CurrentLevelReady();
		Game::Instance->CurrentLevel->LoadComplete_StartPlaying();
		Run(0.1f);
	}

	static void Run(float seconds) {
		// Adding a half rounds to the nearest frame, so a float just below a whole number loses
		// none: 0.1 seconds give 6 frames.
		for (int frames = int(seconds / FRAME + 0.5f); frames > 0; frames--) {
			if (Game::Instance && Game::Instance->CurrentLevel)
				Game::Instance->CurrentLevel->Update();
			engine::Engine::Step(FRAME);
		}
	}

	// Places count from the middle of the screen.
	void Tap(engine::Vec2 place) {
		using engine::TouchPhase;
		// Each phase gets a frame of its own, and one more follows for what the tap sets off.
		// These frames step the engine without the level's Update that Run makes.
		for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
			engine::Input::FeedTouch(0, phase, place + engine::Vec2{float(m_width) / 2, 720});
			engine::Engine::Step(FRAME);
		}
		engine::Engine::Step(FRAME);
	}
	void TapOn(engine::Ref<engine::SceneObject> object) {
		// One unit of the interface is half the screen's height, 720 pixels, so a y of 0.5 lies
		// 360 pixels from the middle.
		Tap(engine::Vec2{object->Position().x, object->Position().y} * 720);
	}

	engine::Ref<InLevel_UIEventHandler> hud;

private:
	int m_width;
};
