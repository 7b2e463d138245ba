// Leaving a level and coming back costs the player nothing, and gives them nothing.

#include "support/Journey.h"
#include "support/players/Merger.h"

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_PlayerData.h"
#include "support/DataFolder.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

#include <climits>

using engine::Ref;

namespace {

constexpr const char *CAMP = "Level_Home";
// This level has fog, and a star for healed land.
constexpr const char *MEADOW = "Level_Grasslands_1";

DrawnObject::DrawnObjects OnBoard(std::string_view kind) {
	DrawnObject::DrawnObjects objects = DrawnObject::GetAllDrawnObjects();
	std::erase_if(objects, [&](const Ref<DrawnObject> &object) { return object->Definition->PrefabName != kind; });
	return objects;
}

// The step is looked for once a frame and must match exactly, so one that has passed already is
// waited for in vain. A failed assertion leaves this helper but not the test that called it.
void PlayUntil(LevelCompleteStateID state) {
	ASSERT_TRUE(Journey::Wait([&] { return Journey::Current()->CompletedState() == state; }, 120));
}

} // namespace

TEST(Keeping, RewardsLandOnLivingLandThoughTheViewRestsOnDeadLand) {
	Journey journey({.place = CAMP, .tips = false});
	// The camera doesn't reach every square, so the view tries the empty dead ones in turn.
	std::vector<engine::Vec2> places;
	for (Ref<Cell> cell : Board::Instance()->DeadCells)
		if (!cell->Occupied())
			places.push_back(cell->Center());
	// The search moves the camera as it goes and stops at the first success, so afterwards the
	// view still rests on the place that was found.
	auto place = std::ranges::find_if(places, [&](engine::Vec2 at) {
		CameraManager::Instance->CenterAt(at.x, at.y);
		// The camera gets a moment to settle before the middle of the screen is asked for.
		journey.Run(0.2f);
		Ref<Cell> middle = Board::Instance()->GetClosestMetaCellToScreenCenter().Anchor();
		return middle->Dead() && !middle->Occupied();
	});
	ASSERT_NE(place, places.end());
	// The distance from the view to the closest free living square is the measure for where the
	// orb may land.
	float nearest = 1000;
	for (Ref<Cell> cell : Board::Instance()->EmptyLivingCells)
		nearest = std::min(nearest, (cell->Center() - *place).Length());

	journey.LeaveForMap();
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2");
	journey.Enter(CAMP);
	journey.Run(2);
	ASSERT_EQ(OnBoard("Loot_Orb_1_Root").size(), 1u);
	Ref<DrawnObject> orb = OnBoard("Loot_Orb_1_Root").front();
	EXPECT_FALSE(orb->m_metaCell.Anchor()->Dead());
	EXPECT_FALSE(orb->Dead());
	// Twice the nearest distance leaves some choice among squares: with free living land 3 away,
	// the orb may lie up to 6 away, but not at the far end of the camp.
	EXPECT_LE((orb->Position2D() - *place).Length(), 2 * nearest);
}

TEST(Keeping, AFullBoardComesBackAsItWas) {
	Journey journey({.place = CAMP, .tips = false});
	// The first orb has a square, and stands before the stars in the save. The second finds none.
	ASSERT_TRUE(Journey::Put("Loot_Orb_1_Root"));
	journey.Run(1);
	// The loop walks over a copy, because filling squares changes the board's own list of empty
	// ones.
	for (Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		MatchObjectDefinition::Definitions["Fallen_Star_1"]->CreateInMetaCell(
			MetaCell(cell->m_xIndex, cell->m_yIndex, 1, 1), true, true);
	journey.Run(1);
	// Counted before one more star is asked for. That one finds no square and comes as an orb, so
	// the number of stars has to stay the same from here on.
	size_t stars = OnBoard("Fallen_Star_1").size();
	Ref<DrawnObject> orb = DrawnObject::CreateInFreeCell("Fallen_Star_1", nullptr, false, true, false, {});
	ASSERT_TRUE(orb);
	journey.Run(1);
	// The orb is laid on top of a star, so its place in the save belongs to a square that is
	// taken.
	orb->SetRootPosition(OnBoard("Fallen_Star_1").back()->Position2D());

	// Several visits in a row, so that a thing lost or doubled at every return adds up and shows.
	for (int visit = 0; visit < 3; visit++) {
		journey.LeaveForMap();
		journey.Enter(CAMP);
		journey.Run(1);
		EXPECT_EQ(OnBoard("Fallen_Star_1").size(), stars);
		// Two orbs: the one that was put down first, and the one for the star without a square.
		EXPECT_EQ(OnBoard("Loot_Orb_1_Root").size(), 2u);
	}

	// Rewards find no square either, and wait where they can be tapped.
	journey.LeaveForMap();
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2");
	journey.Enter(CAMP);
	journey.Run(1);
	ASSERT_EQ(OnBoard("Loot_Orb_1_Root").size(), 3u);
	orb = OnBoard("Loot_Orb_1_Root").back();
	EXPECT_FALSE(orb->Dead());
	// No square is free for the orb, so its position is compared with the middles of the living
	// squares instead of asking for its own cell.
	EXPECT_TRUE(std::ranges::any_of(Board::Instance()->LivingCells, [&](Ref<Cell> cell) {
		return (cell->Center() - orb->Position2D()).Length() < 0.1f;
	}));
}

TEST(Keeping, OldExitsDoNotRaiseThePriceOfAFreshGame) {
	for (bool isReset : {true, false}) {
		SCOPED_TRACE(isReset ? "reset" : "a new version of the map");
		// Each round has its own folder, or the exits of the first would count in the second.
		DataFolder fresh;
		Live([&] {
			Journey journey({.place = MEADOW, .tips = false});
			// Three times out and in again without a win, which is what could make the next entry
			// dearer.
			for (int exits = 0; exits < 3; exits++) {
				journey.LeaveForMap();
				journey.Enter(MEADOW);
			}
			if (isReset) {
				// A reset leads to the map by itself, so here the test waits instead of asking for
				// the map.
				Journey::Current()->SetState(LevelStateID::Resetting);
				ASSERT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
			} else {
				journey.LeaveForMap();
				// The version is raised while the player is on the map, so the level's save is
				// older than its map when they try to enter. That attempt has to answer false.
				LevelDataManager::LevelData[MEADOW]->MapVersion++;
				ASSERT_FALSE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(MEADOW, false));
			}
		});
		Live([] {
			Journey journey({.place = MEADOW});
			journey.LeaveForMap();
			// Read in a later game from what was stored. Both ways must lead to a cost of 2,
			// whatever the three exits had added.
			EXPECT_EQ(WorldMapManager::GetEnergyCost(MEADOW), 2);
		});
	}
}

TEST(Keeping, ASaveInTheFrameOfAMergeHoldsAllOfIt) {
	Journey journey({.place = MEADOW, .tips = false});
	journey.Run(1);
	int before = Journey::Current()->Points;
	// What a merge makes earns its points and is discovered in the frame after.
	Ref<DrawnObject> made = Journey::Put("Dreamflower_5");
	// These two marks make a thing that was simply put down look like the product of a merge.
	made->CreatedByMatch = true;
	made->ChainReactionDepth = 1;
	// No frame runs between the making and the pause, so the pause itself has to settle the points
	// and the discovery before it saves.
	engine::Engine::Pause(true);
	ASSERT_GT(Journey::Current()->Points, before);
	EXPECT_EQ(HwSaveLoad::LoadLevelData(MEADOW)->m_currentPoints, Journey::Current()->Points);
	EXPECT_EQ(HwSaveLoad::LoadObjectStates()->Export().WriteToJson(),
			  SaveData_ObjectDefState::GetSaveDataObject()->Export().WriteToJson());
	// The stored counter must be past the new thing's number, or the next thing made after loading
	// could get the same one.
	EXPECT_GT(HwSaveLoad::LoadPlayerData()->m_guidCounter, made->m_guid);
}

TEST(Keeping, WhatTheWinHealsAndGrowsEarnsNoStarAfterARestart) {
	Live([] {
		Journey journey({.place = "Level_Start_2", .tips = false});
		journey.Run(1);
		Game::Instance->LevelCompleted();
		PlayUntil(LevelCompleteStateID::PointsTally);
		// Five things of the kind that the second star goal asks for, put down while the points
		// are being counted and the win is already decided.
		for (int i = 0; i < 5; i++)
			Journey::Put(Journey::Current()->Data->ActiveStarGoals.at(1)->PrefabName);
		ASSERT_EQ(Journey::Current()->Data->GoalsCompleteTotal(), 0);
		// The pause saves in the middle of the win, and the next game starts from there.
		engine::Engine::Pause(true);
	});
	Journey journey;
	ASSERT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
	// The interrupted win still counts, once, and with no star from the things that came later.
	EXPECT_EQ(LevelDataManager::LevelData["Level_Start_2"]->TimesWon, 1);
	EXPECT_EQ(LevelDataManager::LevelData["Level_Start_2"]->MaxStarsAchieved, 0);
}

TEST(Keeping, FogThatClearsDuringTheWinEarnsNoStar) {
	Journey journey({.place = "Level_Grasslands_8", .tips = false});
	journey.Run(1);
	Game::Instance->LevelCompleted();
	PlayUntil(LevelCompleteStateID::BringDeadThingsToLife);
	for (Ref<Component_FogArea> fog : Board::Instance()->m_fogMap->FogAreas.Values()) {
		fog->Unfog();
		// The reference turns empty when the fog area is destroyed, so each area is gone before
		// the next is lifted.
		ASSERT_TRUE(Journey::Wait([&] { return !fog; }));
	}
	engine::Def<Goal> land = Journey::Current()->Data->AllGoalsIDMap["land"];
	// Enough land lives to fulfil the goal by number. If it is still open afterwards, that is
	// because of the win and not for want of land.
	ASSERT_GE(Board::Instance()->LivingCells.size(), size_t(land->TimesToComplete));
	EXPECT_FALSE(land->Complete());
}

TEST(Keeping, DeadLandWithAbsurdNumbersStaysDeadAndKeepsItsThings) {
	Journey journey({.place = MEADOW, .tips = false});
	// Both counts, of dead squares and of saved things, are taken before the numbers are changed,
	// and must be the same at the end.
	size_t dead = Board::Instance()->DeadCells.size();
	journey.LeaveForMap();
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(MEADOW);
	size_t things = save->m_drawnObjectsData.size();
	// The living squares get these numbers too, so the equal count below also shows that none of
	// them died of it.
	for (SaveData_Cell &cell : save->m_boardData->m_cellsData) {
		cell.m_deathSaveData.m_deadLevel = 77;
		// At the largest int, adding even one would overflow.
		cell.m_deathSaveData.m_HP_Target = cell.m_deathSaveData.m_maxHP = INT_MAX;
	}
	HwSaveLoad::SaveLevelData(save, MEADOW);

	journey.Enter(MEADOW);
	journey.Run(1);
	ASSERT_EQ(Board::Instance()->DeadCells.size(), dead);
	SaveData_DeathComponent death = Board::Instance()->DeadCells.front()->DeathComponent()->GetSaveDataObject();
	// The bound is loose on purpose: the number has to stay huge, not exact to the last digit.
	EXPECT_GT(death.m_HP_Target, 1'000'000);
	EXPECT_GT(death.m_maxHP, 1'000'000);
	journey.LeaveForMap();
	EXPECT_EQ(HwSaveLoad::LoadLevelData(MEADOW)->m_drawnObjectsData.size(), things);
}
