#pragma once

#include "engine/core/Engine.h"
#include "engine/resources/Resources.h"
#include "support/DataFolder.h"
#include "support/LogListener.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

// An engine without a picture, with a data folder of its own and ears for what is reported.
class FoundationTest : public testing::Test {
protected:
	explicit FoundationTest(const std::string &gameData = "") {
		engine::Engine::Start({.dataFolder = gameData, .picture = false, .sound = false});
	}
	~FoundationTest() override { engine::Engine::Stop(); }

	static void AddText(const std::string &name, const std::string &text) {
		engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, text));
	}

	// What was reported since the last question.
	std::vector<std::string> Reports() { return m_errors.Take(); }

private:
	DataFolder m_folder;
	Errors m_errors;
};
