/*
 * Starts the engine without window or sound, builds a small scene from template text, and stops it
 * all after the test. Languages and templates come before LoadScene(), which finds its scene by
 * name among the registered templates. Tests then feed touches and let frames pass with Run(), and
 * look for the result below Interface/Modals.
 */
#pragma once

#include "app/Game.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/log/CrashReporter.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"
#include "support/Built.h"
#include "support/Pictures.h"
#include "support/Touches.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

// A scene with an interface, the queue of dialogs and the game's own data, on a screen whose pixels are layout units.
class DialogFixture : public testing::Test {
protected:
	static constexpr float FRAME = 1 / 60.0f;

	DialogFixture() {
		using namespace engine;
		Engine::Start({.dataFolder = BuiltData(),
					   .width = 2560,
					   .height = 1440,
					   .picture = ArePicturesWanted(),
					   .window = false,
					   .everyFrame = false,
					   .sound = false});
		LanguageManager::Initialize();
		AddTemplates("scene DialogScene\n"
					 "\tobject Interface like UIRoot\n"
					 "\t\tobject HUD\n"
					 "\t\t\tPanel\n"
					 "\t\tobject Modals\n"
					 "\t\t\tPanel\n"
					 "\t\t\t\tdepth: 10\n"
					 "\tobject Managers\n"
					 "\t\tInputManager\n"
					 "\t\tUIPanelManager\n"
					 "\t\t\tModalPanel: //Interface/Modals\n"
					 "\t\tPopupManager\n"
					 "\t\tInputOfTests\n");
		LoadScene();
	}
	~DialogFixture() override {
		// The dialogs are cleaned up while the engine still runs.
		PopupManager::SceneExitCleanup();
		engine::Engine::Stop();
	}

	// One text may hold several entries, and each is registered under its own kind. A test can so
	// add dialogs of its own after the start.
	static void AddTemplates(const std::string &text) {
		engine::TemplateFile file(text, "test");
		for (const auto &entry : file.Entries())
			engine::Resources::Add(entry.kind, file.Read(entry.name));
	}
	static void LoadScene() {
		engine::Scenes::Load("DialogScene");
		engine::Engine::Steps(2);
	}
	// Rounds to the nearest whole frame: 1 second makes 60 frames, and 0.02 seconds make 1.2, so
	// 1.
	static void Run(float seconds) { engine::Engine::Steps(int(seconds / FRAME + 0.5f), FRAME); }

	// Places count from the middle of the screen.
	static void Touch(engine::TouchPhase phase, engine::Vec2 place, int finger = 0) {
		// Half of 2560 by 1440, so the place (0, 0) is fed as (1280, 720).
		engine::Input::FeedTouch(finger, phase, place + engine::Vec2{1280, 720});
	}
	static void TapBeside() { TapAt({180, 120}); }
	static engine::Ref<engine::SceneObject> Modals() { return engine::Scenes::Find("Interface/Modals"); }
	// The dialog on screen, or none.
	static engine::Ref<engine::SceneObject> Dialog() {
		engine::Ref<ModalDialogCounter> counter = Modals()->GetBelow<ModalDialogCounter>();
		return counter ? counter->Object() : nullptr;
	}
};
