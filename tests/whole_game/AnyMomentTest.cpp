// A player in the camp is killed at any moment. Purse, board and dragons are then those of one and the same moment.

#include "app/Game.h"
#include "careless/Stages.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/random/Random.h"
#include "engine/random/RandomStream.h"
#include "engine/time/DateTime.h"
#include "support/Journey.h"
#include "whole_game/Busybody.h"
#include "whole_game/Fuse.h"
#include "whole_game/Moments.h"
#include "whole_game/Notebook.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>

using namespace WholeGame;

namespace {

int Asked(const char *variable, int otherwise) {
	const char *value = std::getenv(variable);
	return value ? std::atoi(value) : otherwise;
}

void PlayUntilKilled(uint64_t seed) {
	engine::RandomStream whim(seed);
	// A life must have told something, and this one may end at any moment. Its clock stands in the notebook.
	Tell(std::string(sizeof(int64_t), 0));
	std::fflush(nullptr);
	Fuse::WatchWrites();
	Moments::Follow();
	int framesLeft = -1;
	Journey::afterFrame = [&] {
		Moments::Note();
		if (framesLeft-- == 0)
			raise(SIGKILL);
	};
	Notebook::Write("doing", "the start");
	if (whim.Range(0, 12) == 0)
		Fuse::BlowAfterWrites(whim.Range(0, 60));
	std::optional<int64_t> now;
	if (Notebook::Number("clock"))
		now = Notebook::Number("clock");
	Journey journey({.place = "Level_Home", .unixTime = now});
	engine::Random::SetSeed(uint64_t(whim.Range(1, 1'000'000'000)));
	Busybody player(uint64_t(whim.Range(1, 1'000'000'000)));
	for (int errands = whim.Range(0, 10); errands >= 0; errands--) {
		if (errands == 0 && whim.Range(0, 2) == 0)
			Fuse::BlowAfterWrites(whim.Range(0, 60));
		else if (errands == 0)
			framesLeft = whim.Range(0, 90);
		player.RunErrand();
		for (const std::string &report : journey.Reports())
			Notebook::Fault("Reported: " + report);
	}
	raise(SIGKILL);
}

std::string FolderOfCopy() {
	return engine::Files::DataFolder() + "-at-save";
}

void NoteFigures(const std::string &prefix) {
	for (const auto &[name, figure] : Notebook::All(prefix))
		Notebook::Write(prefix + name, "");
	for (const auto &[name, figure] : Moments::Now())
		Notebook::Write(prefix + name, figure);
}

void PlayAndRest(uint64_t seed) {
	engine::RandomStream whim(seed);
	Journey journey({.place = "Level_Home", .unixTime = Notebook::Number("clock")});
	Journey::AwaitReplies();
	engine::Random::SetSeed(uint64_t(whim.Range(1, 1'000'000'000)));
	Game::CampAutonomyOn = false;
	Busybody player(uint64_t(whim.Range(1, 1'000'000'000)));
	for (int errands = whim.Range(0, 6); errands > 0; errands--)
		player.RunErrand();
	int framesLeft = whim.Range(0, 60);
	Journey::afterFrame = [&] {
		if (framesLeft-- != 0)
			return;
		engine::Engine::Pause(true);
		Notebook::Write("clock", int64_t(engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds()));
		NoteFigures("save/");
		std::filesystem::copy(engine::Files::DataFolder(), FolderOfCopy(), std::filesystem::copy_options::recursive);
		engine::Engine::Pause(false);
		// What the player does from here on never happened.
		throw std::runtime_error("stop");
	};
	try {
		player.RunErrand();
		Journey::Run(3);
	} catch (const std::runtime_error &) {
	}
	Journey::afterFrame = nullptr;
	journey.Run(10);
	NoteFigures("rest/");
}

void CompareRest(int kill) {
	Journey journey({.place = "Level_Home", .unixTime = Notebook::Number("clock")});
	journey.Run(10);
	std::string text;
	Moments::Figures now = Moments::Now();
	auto before = Notebook::All("rest/");
	auto atSave = Notebook::All("save/");
	for (const auto &[name, figure] : now)
		if (before[name] != std::to_string(figure))
			text += "\n  " + name + " would be " + before[name] + ", and is " + std::to_string(figure) +
					"; at the save " + atSave[name];
	for (const auto &[name, figure] : before)
		if (!now.contains(name) && !figure.empty())
			text += "\n  " + name + " would be " + figure + ", and is gone; at the save " + atSave[name];
	if (!text.empty())
		std::cout << "SAVE " << kill << " while " << Notebook::Text("doing") << text << std::endl;
	engine::Engine::Quit();
}

} // namespace

TEST(AnyMoment, WhatIsUnderWayArrives) {
	const int kills = Asked("KILLS", 10), firstSeed = Asked("SEED", 1);
	Notebook::CatchUp();
	careless::Prepare(
		{.name = "keeper", .levelsWon = 12, .dragonPower = 60, .gems = 3000, .hasWideCamp = true, .tips = false});
	Notebook::Write("clock", Live([] {
						Journey journey({.place = "Level_Home"});
						Busybody::Furnish();
						journey.Run(1);
						engine::Engine::Quit();
						Tell(std::to_string(int64_t(engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds())));
					}));
	for (int kill = 0; kill < kills; kill++) {
		Live([&] { PlayAndRest(uint64_t(firstSeed) * 100'003 + uint64_t(kill)); });
		Notebook::CatchUp();
		std::filesystem::remove_all(engine::Files::DataFolder());
		std::filesystem::rename(FolderOfCopy(), engine::Files::DataFolder());
		engine::Preferences::Reload();
		Live([&] { CompareRest(kill); });
		Notebook::CatchUp();
	}
}

TEST(AnyMoment, IsWholeAfterAKill) {
	const int kills = Asked("KILLS", 10), firstSeed = Asked("SEED", 1);
	Moments::Open();
	Notebook::CatchUp();
	careless::Prepare(
		{.name = "keeper", .levelsWon = 12, .dragonPower = 60, .gems = 3000, .hasWideCamp = true, .tips = false});
	Live([] {
		Journey journey({.place = "Level_Home"});
		Busybody::Furnish();
		journey.Run(1);
		engine::Engine::Quit();
	});
	for (int kill = 0; kill < kills; kill++) {
		auto before = Notebook::All("fault/");
		Live([&] { PlayUntilKilled(uint64_t(firstSeed) * 100'003 + uint64_t(kill)); });
		Notebook::CatchUp();
		for (const auto &[fault, when] : Notebook::All("fault/"))
			if (!before.contains(fault))
				std::cout << "SEED=" << firstSeed << ", kill " << kill << ": " << fault << std::endl;
	}
	for (const auto &[fault, when] : Notebook::All("fault/"))
		ADD_FAILURE() << when << ": " << fault;
}
