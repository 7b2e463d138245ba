// What a level needs before it opens, how it is won, and what stays of it.

#include "support/Journey.h"

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/random/Random.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/Timer.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Level.h"
#include "support/DataFolder.h"
#include "support/DrawnBoard.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::Contains;
using testing::IsEmpty;
using testing::Not;
using State = LevelCompleteStateID;

namespace {

constexpr const char *FIRST_LEVEL = "Level_Start_1";

class Levels : public testing::Test {
protected:
	DataFolder folder;
};

// Seconds until a won level has reached that step.
float SecondsUntil(DrawnBoard &board, State step) {
	// A power of two, so the sum of many frames is exact and the measured times do not drift.
	constexpr float FRAME = 1 / 64.0f;
	Ref<Level> level = Game::Instance->CurrentLevel;
	float seconds = 0;
	// A step that never comes ends the loop after 60 seconds, and the time returned is then far
	// from what was expected.
	for (; level->CompletedState() != step && seconds < 60; seconds += FRAME) {
		board.Run(1, FRAME);
		// As little land as possible stays free.
		if (level->CompletedState() == State::BringDeadThingsToLife)
			engine::Random::SetNextDraws({0, 0});
		// The level is moved on by hand after the board, once for every frame that is counted.
		level->Update();
	}
	return seconds;
}

} // namespace

TEST(Win, ShowsItsStarsAndPointsInTheirTime) {
	DrawnBoard board("a .\n");
	Ref<Level> level = Game::Instance->CurrentLevel;
	level->SetState(LevelStateID::Defeat);
	// A lost level ignores the win, so its state stays as it was.
	level->SetState(LevelStateID::Complete);
	EXPECT_EQ(level->State(), LevelStateID::Defeat) << "only who plays can win";
	level->SetState(LevelStateID::Playing);
	level->SetState(LevelStateID::Complete);
	// With no dead land and nothing withered, the steps of healing are passed over at once.
	EXPECT_EQ(level->CompletedState(), State::UnSummon) << "there is nothing to heal";
	// Each time is measured from the step before, so the points come 2.5 + 1.5 + 1.8 = 5.8 seconds
	// after the win. The tolerance is a little under four frames.
	for (auto [step, seconds] :
		 {std::pair(State::PauseBeforeLevelStatsScreen, 2.5f), {State::StarTally, 1.5f}, {State::PointsTally, 1.8f}})
		EXPECT_NEAR(SecondsUntil(board, step), seconds, 0.06f) << "step " << int(step);
	EXPECT_EQ(Game::Instance->m_levelJustWon, level->ID);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Win, HealsWhatIsDeadThenRevivesThenGrows) {
	// The second column names what a withered thing turns into at the end of a level. An empty one
	// means that it stays as it is.
	std::string kinds = "Prefab   | Level End Loot Swap\n"
						"withered | a\n"
						"a        |\n";
	// New life is picked from this list, so the board needs a kind for every name on it.
	for (const char *life : PrefabDB::kPrefabNames_DeathToLife)
		kinds += std::string(life) + " |\n";
	DrawnBoard board(". . . . . .\n"
					 ". . ~ ~ . .\n"
					 ". . withered . . .\n",
					 {.objects = kinds});
	// New life grows where the camera looks.
	Ref<engine::SceneObject> camera = engine::SceneObject::Create("Camera");
	camera->SetPosition({board->CenterX(), board->CenterY(), -10});
	camera->Add<engine::Camera>();
	camera->Add<CameraManager>();
	Ref<Level> level = Game::Instance->CurrentLevel;
	level->SetState(LevelStateID::Complete);
	EXPECT_TRUE(level->AllowGoalProgress());
	EXPECT_NEAR(SecondsUntil(board, State::HealDeadLand), 2, 0.06f);
	// The win itself still allowed progress. It stops when the healing starts.
	EXPECT_FALSE(level->AllowGoalProgress()) << "land that heals by itself counts for no goal";
	EXPECT_EQ(board->DeadCells.size(), 2u);
	EXPECT_NEAR(SecondsUntil(board, State::BringDeadThingsToLife), 0.4f, 0.06f);
	EXPECT_TRUE(board->DeadCells.empty());
	// The land is healed but the thing on it is not revived before the next step. Rows count from
	// the bottom, so it stands in row 0.
	EXPECT_EQ(board.Thing(2, 0)->Definition->PrefabName, "withered");
	SecondsUntil(board, State::CreateLifeOnEmptyTiles);
	EXPECT_EQ(board.Thing(2, 0)->Definition->PrefabName, "a");
	// Eighteen squares, with one thing on them.
	EXPECT_EQ(board->EmptyCells.size(), 17u);
	// Twelve new things, one every 0.2 seconds, make 2.4 seconds and leave 17 - 12 = 5 squares
	// empty. The tolerance allows for about one of them more or less.
	EXPECT_NEAR(SecondsUntil(board, State::UnSummon), 12 * 0.2f, 0.25f);
	EXPECT_EQ(board->EmptyCells.size(), 5u);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST_F(Levels, NeedWhatTheirMapAndTheirSaveHold) {
	Journey journey;
	journey.Run(1);
	// The map itself holds neither kind, so finding them later can only come from the save.
	for (const char *kind : {"Wyrm_Statue_2", "River_Stone_3"})
		EXPECT_THAT(Level::GetRequiredAssetsForLevel(FIRST_LEVEL), Not(Contains(kind)));
	ASSERT_TRUE(Journey::Put("River_Stone_3"));
	// This one is hidden inside an orb, and has to be found there as well as one that stands on
	// the board.
	Globals::SwoopDropToFreeMetaCell(LootOrb::Create(std::string("Wyrm_Statue_2")));
	journey.Run(1);
	// Leaving writes the save from which the list is then made.
	journey.LeaveForMap();
	for (const char *name : {"Levels/Level_Start_1", "Green_Tree_1", "River_Stone_3", "Wyrm_Statue_2"})
		EXPECT_THAT(Level::GetRequiredAssetsForLevel(FIRST_LEVEL), Contains(name));

	// Rewards brought home are handed out in the camp, so they are needed there and not in the
	// first level.
	SaveLoad::AddItemToSavedBringHomeRewards("Wyrm_Statue_3");
	for (const char *name : {"Levels/Level_Home", "Levels/Level_Home_PlinthOnly", "Wyrm_Statue_3"}) {
		EXPECT_THAT(Level::GetRequiredAssetsForLevel("Level_Home"), Contains(name));
		EXPECT_THAT(Level::GetRequiredAssetsForLevel(FIRST_LEVEL), Not(Contains(name)));
	}
}

TEST_F(Levels, AreNotPlayedAgainWhenTheirSaveHoldsTheWin) {
	Journey journey;
	journey.Run(2);
	journey.LeaveForMap();
	LevelData &row = *LevelDataManager::LevelData[FIRST_LEVEL];
	// One win short of the next reward, so the win in the save is the one that earns it.
	row.TimesWonSinceLastReward = row.GetTotalWinsNeededForThisProgressReward() - 1;
	// Stars and time in the row are set better than what the save holds, so that taking them over
	// blindly would show.
	row.MaxStarsAchieved = 2;
	row.BestTime = 0.5f;
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(FIRST_LEVEL);
	save->m_levelComplete = true;
	save->m_currentPoints = 70;
	save->m_playTimeData = Timer(60.0f).GetSaveDataObject();
	// Stored after the player has left, or the leaving would write over it.
	HwSaveLoad::SaveLevelData(save, FIRST_LEVEL);
	// Its row is gone with an update, so nobody knows whether it was a camp.
	HwSaveLoad::SaveLevelData(save, "Level_Gone");

	for (const char *id : {FIRST_LEVEL, "Level_Gone"}) {
		journey.Enter(id);
		EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
		// The place is called the map as soon as the state says so. Arriving also waits until the
		// scenes have stopped changing, and the next level may be asked for only then.
		journey.Arrive();
	}
	// The save of the known level is used up by its win. The one without a row is kept.
	EXPECT_FALSE(Level::LevelSaveFileExists(FIRST_LEVEL));
	EXPECT_TRUE(Level::LevelSaveFileExists("Level_Gone"));

	EXPECT_EQ(row.TimesWon, 1);
	EXPECT_EQ(row.HighScore, 70);
	EXPECT_EQ(row.MaxStarsAchieved, 2) << "fewer goals than before take no star away";
	EXPECT_EQ(row.BestTime, 0.5f) << "nor does a slower win the record";
	EXPECT_EQ(row.NumProgressRewardsCollected, 1);
	// The count towards the next reward starts again once this one has been earned.
	EXPECT_EQ(row.TimesWonSinceLastReward, 0);
	std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData();
	ASSERT_TRUE(rewards);
	ASSERT_EQ(rewards->m_drawnObjectsData.size(), 1u);
	// The reward waits among the things to bring home, and is the first of the cycle.
	EXPECT_EQ(rewards->m_drawnObjectsData[0]->m_prefabName, row.LevelProgressReward1);
}
