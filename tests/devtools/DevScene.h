#pragma once

#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/log/LogSink.h"
#include "platform/Deployment.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

#include <mutex>

using Texts = std::vector<std::string>;

// Every line of the engine's log while it lives.
class WholeLog {
public:
	WholeLog() { engine::Log::Add(m_sink); }
	~WholeLog() { engine::Log::Remove(m_sink); }

	// Gives those since the last question.
	Texts Take() {
		std::lock_guard lock(m_sink->mutex);
		return std::exchange(m_sink->lines, {});
	}

private:
	struct Sink final : engine::LogSink {
		void Write(const engine::LogMessage &message) override {
			std::lock_guard lock(mutex);
			lines.emplace_back(message.text);
		}
		std::mutex mutex;
		Texts lines;
	};
	std::shared_ptr<Sink> m_sink = std::make_shared<Sink>();
};

// A scene for developers, as `--scene` opens it.
class DevScene : public Journey {
public:
	explicit DevScene(const std::string &name, bool isDrawn = false)
		: Journey({.isStranger = true, .isDrawn = isDrawn}) {
		engine::Scenes::Load(name);
		Run(0.1f);
	}

	WholeLog log;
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

inline void PressKey(engine::Key key) {
	for (bool isDown : {true, false}) {
		engine::Input::FeedKey(key, isDown);
		Journey::Run(Journey::FRAME);
	}
}
