// A player in the camp is killed at any moment. Purse, board and dragons are then those of one and the same moment.

#include "careless/Stages.h"
#include "engine/core/Engine.h"
#include "engine/random/Random.h"
#include "engine/random/RandomStream.h"
#include "support/Journey.h"
#include "whole_game/Busybody.h"
#include "whole_game/Fuse.h"
#include "whole_game/Moments.h"
#include "whole_game/Notebook.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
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

} // namespace

TEST(AnyMoment, IsWholeAfterAKill) {
	const int kills = Asked("KILLS", 10), firstSeed = Asked("SEED", 1);
	Moments::Open();
	Notebook::CatchUp();
	careless::Prepare({.name = "keeper", .levelsWon = 12, .dragonPower = 60, .gems = 3000, .hasWideCamp = true, .tips = false});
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
