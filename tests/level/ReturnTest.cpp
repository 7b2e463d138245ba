// However the program ends, the next start goes on from the last save.

#include "support/Journey.h"
#include "support/players/Merger.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "support/DataFolder.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Place {
	const char *level;
	FogGroupID fog;
};

float SavedSeconds(const Place &place) {
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(place.level);
	// Without a save this is -1, so the first save with a time of 0 or more already counts as
	// newer.
	return save ? save->m_playTimeData->m_timeLeft : -1;
}

size_t SavedFog(const Place &place) {
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(place.level);
	// Counts the squares of this fog group in the stored map, not on the board, so it changes only
	// when a save is written. The save has to exist.
	size_t squares = 0;
	for (const auto &column : save->m_boardData->m_fogMapData.m_fogGroupIDMap)
		squares += size_t(std::ranges::count(column, place.fog));
	return squares;
}

Ref<Component_FogArea> FogArea(const Place &place) {
	auto &areas = Board::Instance()->m_fogMap->FogAreas;
	// A group that is gone gives an empty Ref, which the tests read as fog that has cleared.
	return areas.ContainsKey(place.fog) ? areas[place.fog] : Ref<Component_FogArea>();
}

void Tap(Ref<Component_FogArea> area) {
	engine::Vec2 place = area->m_drawnObject->DrawnObjectPosition2D();
	// The camera is moved and a frame is run before Over is asked, because the pixel depends on
	// where the camera stands.
	CameraManager::Instance->CenterAt(place.x, place.y);
	engine::Engine::Step(1 / 30.0f);
	Merger::Tap(Merger::Over(place));
}

} // namespace

TEST(Return, KilledWhileFogClearsThePlayerFindsTheRest) {
	for (Place place : {Place{"Level_Grasslands_3", FogGroupID::B}, Place{"Level_Home", FogGroupID::A}}) {
		SCOPED_TRACE(place.level);
		// The three runs below share this folder, each going on from what the one before it left;
		// the next place begins with a new one.
		DataFolder fresh;
		constexpr int ENERGY = 15;
		// The level costs 2, so 13 of 15 must be left in the later runs; the camp is free and
		// leaves 15. The string is built because == on two char pointers would compare addresses.
		const int cost = place.level == std::string("Level_Home") ? 0 : 2;

		Live([&] {
			Journey journey;
			// Saves have to come often, since this run waits for one before the tap and for
			// another that catches the fog halfway.
			HwServices::GetDB()->SetInt("autoSaveInterval", 2, true);
			journey.LeaveForMap();
			ASSERT_EQ(Currencies::Energy(), ENERGY);
			ASSERT_TRUE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(place.level, true));
			journey.Arrive();
			journey.Run(1);
			Merger::ReadTips();
			ASSERT_TRUE(Journey::Put("Wyrm_Statue_4"));
			journey.Run(1);
			Merger player;
			// Moves that merge nothing are allowed on the way, up to twenty; the loop stops at the
			// first merge, so the count is exactly 1.
			for (int moves = 0; moves < 20 && player.merges == 0; moves++)
				player.Play();
			ASSERT_EQ(player.merges, 1);

			// Between two saves.
			float last = SavedSeconds(place);
			// A larger stored time shows that a save has just been written. The tap comes 0.8
			// seconds after it, so the fog starts to clear between two saves.
			ASSERT_TRUE(Journey::Wait([&] { return SavedSeconds(place) > last; }));
			journey.Run(0.8f);
			size_t all = FogArea(place)->Fog.size();
			Tap(FogArea(place));
			// The run ends, without Quit, as soon as a save holds at most half of the fog. The
			// next run relies on some of it being left.
			EXPECT_TRUE(Journey::Wait([&] { return SavedFog(place) <= all / 2; }));
		});

		Live([&] {
			Journey journey;
			ASSERT_EQ(Journey::Place(), place.level);
			// Compared before any time runs, as the board would soon differ from what was stored.
			EXPECT_EQ(Journey::Record(), Journey::TextOf(*HwSaveLoad::LoadLevelData(place.level)));
			EXPECT_EQ(Currencies::Energy(), ENERGY - cost);
			size_t rest = SavedFog(place);
			EXPECT_GT(rest, 0u);
			journey.Run(1);
			Merger::ReadTips();
			journey.Run(3);
			// In the camp the merchant has come meanwhile.
			Merger::ReadTips();
			ASSERT_TRUE(FogArea(place));
			// Four seconds have passed without a tap, so fog that went on clearing by itself would
			// show as a smaller number.
			EXPECT_EQ(FogArea(place)->Fog.size(), rest) << "waits for a tap";
			Tap(FogArea(place));
			EXPECT_TRUE(Journey::Wait([&] { return !FogArea(place); }));

			// Closing the window saves at once, also what has just appeared.
			ASSERT_TRUE(Journey::Put("Dreamflower_5"));
			// No frame runs between placing the flower and quitting, so the next run finds it only
			// if quitting itself saves.
			engine::Engine::Quit();
		});

		Live([&] {
			Journey journey;
			ASSERT_EQ(Journey::Place(), place.level);
			EXPECT_FALSE(FogArea(place));
			EXPECT_THAT(Journey::Record(), HasSubstr("Dreamflower_5"));
			EXPECT_EQ(Currencies::Energy(), ENERGY - cost);
			EXPECT_THAT(journey.Reports(), IsEmpty());
		});
	}
}

TEST(Return, AWinIsCountedOnceThoughTheProgramEndsOnTheWayToTheMap) {
	// Both endings must lead to the same result: Quit for a closed program, and for a killed one a
	// pause after which the run simply ends.
	for (bool isClosed : {false, true}) {
		SCOPED_TRACE(isClosed ? "closed" : "killed");
		DataFolder fresh;
		Live([&] {
			Journey journey;
			journey.Run(1);
			Merger::ReadTips();
			for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
				cell->TryInstantHeal();
			Game::Instance->LevelCompleted();
			// The tally waits for a touch. The program must end just after that, when the win is
			// counted but the map hasn't arrived.
			ASSERT_TRUE(Journey::Wait(
				[] { return Journey::Current()->CompletedState() == LevelCompleteStateID::PointsTally; }));
			journey.Run(2);
			engine::Input::FeedTouch(0, engine::TouchPhase::Began, {640, 360});
			ASSERT_TRUE(Journey::Wait([] { return Game::GameState == GameStateID::LoadingWorldMap; }));
			if (isClosed)
				engine::Engine::Quit();
			else
				engine::Engine::Pause(true);
		});
		Live([&] {
			Journey journey;
			EXPECT_EQ(Journey::Place(), "map");
			EXPECT_FALSE(Level::LevelSaveFileExists("Level_Start_1"));
			journey.Enter("Level_Start_1");
			journey.Run(1);
			EXPECT_EQ(Journey::Current()->State(), LevelStateID::Playing);
			// Checked after entering the level again, so a win counted a second time at the start
			// or on entry would show as 2.
			EXPECT_EQ(LevelDataManager::LevelData["Level_Start_1"]->TimesWon, 1);
		});
	}
}

TEST(Return, KilledHoweverSoonThePlayerIsBackInTheLevelUnlessItNeverStood) {
	static constexpr const char *LEVEL = "Level_Start_2";
	Live([] {
		Journey journey({.place = LEVEL, .tips = false});
		journey.Run(0.2f);
	});
	// Each run ends after 0.2 seconds, and each start must lead back into the level, not just the
	// first one.
	for (int start = 0; start < 3; start++)
		Live([] {
			Journey journey;
			EXPECT_EQ(Journey::Place(), LEVEL);
			journey.Run(0.2f);
		});
	// This run ends while the level is still loading, so the start after it has to choose the map
	// instead.
	Live([] {
		Journey journey({.isStranger = true});
		ASSERT_TRUE(Journey::Wait([] { return Game::GameState == GameStateID::LoadingLevel; }));
	});
	Journey journey;
	EXPECT_EQ(Journey::Place(), "map") << "a level that ends the game must not do so at every start";
}
