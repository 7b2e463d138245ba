#pragma once

#include "engine/core/Engine.h"
#include "engine/core/LogSink.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Resources.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

// An engine without a picture, with a data folder of its own and ears for what is reported.
class FoundationTest : public testing::Test {
protected:
	explicit FoundationTest(const std::string &gameData = "") {
		if (!mkdtemp(m_folder.data()))
			throw std::runtime_error("no folder for the test");
		engine::Files::SetDataFolder(m_folder);
		engine::Preferences::Reload();
		engine::Engine::Start({.dataFolder = gameData, .picture = false, .sound = false});
		engine::Log::Add(m_listener);
	}
	~FoundationTest() override {
		engine::Log::Remove(m_listener);
		engine::Engine::Stop();
		engine::Files::Delete(m_folder);
		engine::Preferences::Reload();
	}

	static void AddText(const std::string &name, const std::string &text) {
		engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, text));
	}

	// What was reported since the last question. Leaves out that no bundle has the sheet: none has one here.
	std::vector<std::string> Reports() { return std::exchange(m_listener->reports, {}); }

private:
	struct Listener : engine::LogSink {
		std::vector<std::string> reports;
		void Write(const engine::LogMessage &message) override {
			bool isError = message.type == engine::LogType::Error || message.type == engine::LogType::Exception;
			if (isError && !message.text.starts_with("Error : ExcelTextDatabase not found in asset map: "))
				reports.emplace_back(message.text);
		}
	};

	std::string m_folder = testing::TempDir() + "wyrmhold-XXXXXX";
	std::shared_ptr<Listener> m_listener = std::make_shared<Listener>();
};
