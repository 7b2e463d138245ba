// However the game is closed, the player keeps what they had.

#include "support/Journey.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <csignal>

TEST(Closing, AfterAFailedLoadNothingIsSaved) {
	for (bool isClosed : {false, true}) {
		SCOPED_TRACE(isClosed ? "closed" : "paused");
		DataFolder folder;
		Live([] {
			Journey journey({.place = "Level_Home"});
			Currencies::SetPremium(777);
			engine::Engine::Quit();
		});

		// The page on which the camp's long record goes on is damaged. All other records can be read, and written.
		constexpr size_t PAGE = 4096;
		const std::string path = folder.path + "/qd_db.db";
		std::string bytes = engine::Files::Read(path).value();
		size_t page = PAGE;
		while (page < bytes.size() && (bytes[page] != 0 || bytes.compare(page, 4, std::string(4, '\0')) == 0))
			page += PAGE;
		ASSERT_LT(page, bytes.size());
		bytes.replace(page, 4, "\x7f\xff\xff\xff");
		engine::Files::Write(path, bytes);

		Live([&] {
			Journey journey({.isStranger = true});
			ASSERT_TRUE(Journey::Wait([] { return Game::GameState == GameStateID::Error; }));
			journey.Run(1);
			if (isClosed)
				engine::Engine::Quit();
			else
				engine::Engine::Pause(true);
		});
		EXPECT_TRUE(engine::Files::Read(path) == bytes);
	}
}

TEST(Closing, TheTerminalSavesAsTheWindowDoes) {
	Live([] {
		std::signal(SIGHUP, SIG_DFL);
		Journey journey({.isDrawn = true});
		Currencies::SetPremium(777);
		std::raise(SIGHUP);
		EXPECT_TRUE(Journey::Wait(engine::Engine::IsQuitting, 1));
	});
	Journey journey;
	EXPECT_EQ(Currencies::Premium(), 777);
}
