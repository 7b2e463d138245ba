// What a level needs before it opens, and what stays of it when it has ended.

#include "level/Journey.h"

#include "app/Game.h"
#include "app/foundation/Timer.h"
#include "board/behaviours/LootOrb.h"
#include "board/object/DrawnObject.h"
#include "board/object/Placement.h"
#include "framework/DataFolder.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/HwSaveLoad.h"
#include "save/SaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_World.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::Not;

namespace {

constexpr const char *FIRST_LEVEL = "Level_Start_1";

class Levels : public testing::Test {
protected:
	void SetUp() override {
		if (!Journey::IsPossible())
			GTEST_SKIP() << "needs a process of its own";
	}

	DataFolder folder;
};

} // namespace

TEST_F(Levels, NeedWhatTheirMapAndTheirSaveHold) {
	Journey journey;
	journey.Run(1);
	for (const char *kind : {"Wyrm_Statue_2", "River_Stone_3"})
		EXPECT_THAT(Level::GetRequiredAssetsForLevel(FIRST_LEVEL), Not(Contains(kind)));
	ASSERT_TRUE(Journey::Put("River_Stone_3"));
	Globals::SwoopDropToFreeMetaCell(LootOrb::Create(std::string("Wyrm_Statue_2")));
	journey.Run(1);
	journey.LeaveForMap();
	for (const char *name : {"Levels/Level_Start_1", "Green_Tree_1", "River_Stone_3", "Wyrm_Statue_2"})
		EXPECT_THAT(Level::GetRequiredAssetsForLevel(FIRST_LEVEL), Contains(name));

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
	row.TimesWonSinceLastReward = row.GetTotalWinsNeededForThisProgressReward() - 1;
	row.MaxStarsAchieved = 2;
	row.BestTime = 0.5f;
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(FIRST_LEVEL);
	save->m_levelComplete = true;
	save->m_currentPoints = 70;
	save->m_playTimeData = Timer(60.0f).GetSaveDataObject();
	HwSaveLoad::SaveLevelData(save, FIRST_LEVEL);
	// Its row is gone with an update, so nobody knows whether it was a camp.
	HwSaveLoad::SaveLevelData(save, "Level_Gone");

	for (const char *id : {FIRST_LEVEL, "Level_Gone"}) {
		journey.Enter(id);
		EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
		journey.Arrive();
	}
	EXPECT_FALSE(Level::LevelSaveFileExists(FIRST_LEVEL));
	EXPECT_TRUE(Level::LevelSaveFileExists("Level_Gone"));

	EXPECT_EQ(row.TimesWon, 1);
	EXPECT_EQ(row.HighScore, 70);
	EXPECT_EQ(row.MaxStarsAchieved, 2) << "fewer goals than before take no star away";
	EXPECT_EQ(row.BestTime, 0.5f) << "nor does a slower win the record";
	EXPECT_EQ(row.NumProgressRewardsCollected, 1);
	EXPECT_EQ(row.TimesWonSinceLastReward, 0);
	std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData();
	ASSERT_TRUE(rewards);
	ASSERT_EQ(rewards->m_drawnObjectsData.size(), 1u);
	EXPECT_EQ(rewards->m_drawnObjectsData[0]->m_prefabName, row.LevelProgressReward1);
}
