/*
 * Lets tests open a developers' scene, deploy settings and feed input. A DevScene starts as a
 * journey and then loads its scene by name. The input helpers run frames after feeding, so the
 * game has reacted when they return.
 */
#pragma once

#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "platform/Deployment.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

using Texts = std::vector<std::string>;

// A scene for developers, as `--scene` opens it.
class DevScene : public Journey {
public:
	explicit DevScene(const std::string &name, bool isDrawn = false)
		: Journey({.isStranger = true, .isDrawn = isDrawn}) {
		engine::Scenes::Load(name);
		Run(0.1f);
	}

	// Built before the constructor's body runs, so it hears what loading the scene logs.
	LogListener log;
};

// Call this before the journey.
inline void Deploy(const std::string &settings) {
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	engine::Files::Write(file, settings);
	Deployment::Load(file);
}

inline void TypeInto(std::string_view field, const std::string &text) {
	Tap(field);
	engine::Input::FeedText(text);
	Journey::Run(0.1f);
}

// Press and release get a frame each, so the game sees both.
inline void PressKey(engine::Key key) {
	for (bool isDown : {true, false}) {
		engine::Input::FeedKey(key, isDown);
		Journey::Run(Journey::FRAME);
	}
}
