// However the game is closed, the player keeps what they had.

#include "support/Journey.h"

#include "app/Game.h"
#include "app/LastSave.h"
#include "economy/Currencies.h"
#include "engine/core/AfterCallbacks.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "save/HwSaveLoad.h"
#include "support/DataFolder.h"
#include "support/FullDisk.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <csignal>

// Both ways of stopping are tried, Quit and Pause(true), each on a folder of its own. The first
// life makes a good database, then a page is damaged, and the second life has to leave the file as
// it found it.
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
		// The search skips the first page and stops at one whose first byte is zero while its
		// first four are not all zero. A page that begins 00 00 00 05 is taken, one that begins 00
		// 00 00 00 is passed over.
		size_t page = PAGE;
		while (page < bytes.size() && (bytes[page] != 0 || bytes.compare(page, 4, std::string(4, '\0')) == 0))
			page += PAGE;
		ASSERT_LT(page, bytes.size());
		// Four bytes replace four, so the file keeps its length. Read as a big-endian number they
		// are 2147483647, far more than the file has pages.
		bytes.replace(page, 4, "\x7f\xff\xff\xff");
		engine::Files::Write(path, bytes);

		Live([&] {
			Journey journey({.isStranger = true});
			// The load must have failed before the game is closed, or the test would show nothing
			// about a failed load.
			ASSERT_TRUE(Journey::Wait([] { return Game::GameState == GameStateID::Error; }));
			journey.Run(1);
			if (isClosed)
				engine::Engine::Quit();
			else
				engine::Engine::Pause(true);
		});
		// Compared inside EXPECT_TRUE, a difference does not print two whole databases.
		EXPECT_TRUE(engine::Files::Read(path) == bytes);
	}
}

namespace {

// Does what the window's button does.
void CloseWindow() {
	// SDL itself follows the closing of the last window with SDL_QUIT, so both events are sent, in
	// that order.
	for (SDL_Event event :
		 {SDL_Event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_CLOSE}}, SDL_Event{.type = SDL_QUIT}})
		SDL_PushEvent(&event);
	Journey::Run(0.5f);
}

} // namespace

TEST(Closing, OnAFullDiskThePlayerIsAskedAndTheSystemIsNot) {
	const Departure CAMP = {.place = "Level_Home", .isDrawn = true};
	for (bool hasDatabase : {true, false}) {
		SCOPED_TRACE(hasDatabase ? "in the database" : "a file for each record");
		DataFolder folder;
		// A folder that has the database's name keeps a file from being opened there.
		if (!hasDatabase)
			engine::Files::MakeFolder(folder.path + "/qd_db.db");
		Live([&] {
			Journey journey(CAMP);
			Currencies::SetPremium(777);
			// While the disk is full, trying again must neither end the game nor lose the
			// question. Once OnAFullDisk has returned, the same button saves and quits.
			OnAFullDisk([] {
				CloseWindow();
				EXPECT_EQ(Game::GameState, GameStateID::Error);
				Tap("LastSave/TryAgain");
				EXPECT_FALSE(engine::Engine::IsQuitting());
			});
			TakePicture("last-save");
			Tap("LastSave/TryAgain");
			EXPECT_TRUE(engine::Engine::IsQuitting());
			EXPECT_FALSE(LastSave::HasFailed());
		});
		// Both rounds expect 777 at the start. In the second this also shows that the 888 of the
		// first was not stored.
		for (bool isAsked : {false, true})
			Live([&] {
				Journey journey(CAMP);
				EXPECT_EQ(Currencies::Premium(), 777);
				Currencies::SetPremium(888);
				OnAFullDisk([&] {
					isAsked ? CloseWindow() : engine::Engine::Quit();
					if (isAsked)
						Tap("LastSave/Leave");
				});
				EXPECT_TRUE(engine::Engine::IsQuitting());
				EXPECT_TRUE(LastSave::HasFailed());
			});
	}
}

TEST(Closing, WhatWasPlayedBeforeAFullDiskEndsTheGameIsStoredOnceThereIsRoom) {
	// The amount differs in each round, so a value left by an earlier round cannot pass for the
	// new one.
	for (int gems : {777, 888, 999}) {
		Live([&] {
			Journey journey({.place = "Level_Home"});
			OnAFullDisk([&] {
				HwSaveLoad::SaveWorldMap(HwSaveLoad::LoadWorldMap());
				Currencies::SetPremium(gems);
				Journey::Run(1);
			});
			EXPECT_EQ(Game::GameState, GameStateID::Error);
			// By itself, also while the window is minimised, or at the latest when the game is closed.
			if (gems == 777) {
				Journey::Run(4);
			} else if (gems == 888) {
				// The clock moves on by four seconds without a frame, so the callbacks are fired
				// by hand.
				Journey::SkipTime(4);
				engine::AfterCallbacks.Fire();
			} else {
				engine::Engine::Quit();
			}
		});
		Live([&] {
			Journey journey;
			EXPECT_EQ(Currencies::Premium(), gems);
			EXPECT_EQ(Journey::Place(), "Level_Home");
		});
	}
}

TEST(Closing, TheTerminalSavesAsTheWindowDoes) {
	Live([] {
		// A process started under nohup inherits an ignored SIGHUP. Resetting it first gives the
		// game the same start everywhere.
		std::signal(SIGHUP, SIG_DFL);
		Journey journey({.isDrawn = true});
		Currencies::SetPremium(777);
		// The default action would end the process here, so the next line is reached only if the
		// game handles the signal.
		std::raise(SIGHUP);
		EXPECT_TRUE(Journey::Wait(engine::Engine::IsQuitting, 1));
	});
	Journey journey;
	EXPECT_EQ(Currencies::Premium(), 777);
}
