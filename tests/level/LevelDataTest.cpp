// What a level's row says about stars, rewards and names, and the totals over all levels.

#include "level/LevelData.h"

#include "framework/BrightmarrowAppConfig.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "save/records/SaveData_Level.h"
#include "support/SmallKinds.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <climits>
#include <deque>

using engine::Def;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class LevelRows : public testing::Test {
protected:
	// The table of levels is shared by the whole process, so it is emptied before a test as well
	// as after it.
	LevelRows() { LevelDataManager::LevelData.Clear(); }
	~LevelRows() override {
		// The table points to rows that this fixture owns. The body of the destructor runs before
		// the members go, so no pointer outlives its row.
		LevelDataManager::LevelData.Clear();
		LevelDataManager::LevelsThatDestroyGrubbetTowers.clear();
		LevelDataManager::TotalLevelStarsEarned = LevelDataManager::TotalHomeStarsEarned = 0;
	}
	LevelData &Add(const std::string &id) {
		LevelData &level = m_rows.emplace_back();
		level.LevelID = id;
		LevelDataManager::LevelData.Add(id, &level);
		return level;
	}
	Goal *MakeGoal(GoalChainID chain, bool isComplete = false) {
		Goal &goal = m_goals.emplace_back();
		goal.ChainID = chain;
		goal.m_completed = isComplete;
		return &goal;
	}

	SmallKinds kinds;

private:
	// Deques, because adding at the end leaves the earlier elements where they are. A vector could
	// move them and spoil the pointers already given out.
	std::deque<LevelData> m_rows;
	std::deque<Goal> m_goals;
};

} // namespace

TEST_F(LevelRows, RewardsForWinsComeInCyclesOfThree) {
	LevelData::k_baseWinsToReward1 = 2;
	LevelData::k_baseWinsToReward2 = 3;
	LevelData::k_baseWinsToReward3 = 5;
	LevelData::k_winRequirementIncrement = 1;
	LevelData::k_levelProgressReward2 = "Second";
	LevelData::k_levelProgressReward3 = "Third";
	LevelData &level = Add("Level");
	// Without a first reward there is nothing to win, and the number of wins needed is beyond
	// reach.
	EXPECT_EQ(level.GetTotalWinsNeededForThisProgressReward(), INT_MAX);
	level.LevelProgressReward1 = "First";
	std::vector<std::string> rewards;
	// The level's own counter drives the loop, so every turn asks as if one more reward had been
	// collected.
	for (level.NumProgressRewardsCollected = 0; level.NumProgressRewardsCollected < 7;
		 level.NumProgressRewardsCollected++)
		rewards.push_back(level.GetProgressRewardPrefabName() +
						  std::to_string(level.GetTotalWinsNeededForThisProgressReward()));
	// Each full cycle adds the increment once: the first reward needs 2 wins, then 2 + 1 = 3, then
	// 2 + 2 = 4.
	EXPECT_THAT(rewards, ElementsAre("First2", "Second3", "Third5", "First3", "Second4", "Third6", "First4"));
	level.IsAHomeArea = true;
	EXPECT_FALSE(level.HasProgressRewards());
}

TEST_F(LevelRows, TheFirstOpenGoalOfEachChainStandsInAStarSlot) {
	LevelData &camp = Add("Camp");
	camp.IsAHomeArea = true;
	Goal *done = MakeGoal(GoalChainID::A, true);
	Goal *next = MakeGoal(GoalChainID::A);
	Goal *other = MakeGoal(GoalChainID::C);
	// The goal of chain C is added first, to show that the slots follow the chains and not the
	// order of adding.
	for (Goal *goal : {other, done, next, MakeGoal(GoalChainID::B, true)})
		camp.AddChainGoal(goal);
	camp.TryUpdateActiveGoalSetIfChainsExist();
	// Chain A shows its second goal because the first is done. Chain B is finished and takes no
	// slot.
	EXPECT_THAT(camp.ActiveStarGoals, ElementsAre(Def<Goal>(next), Def<Goal>(other)));
	// Numbers within a chain start at 1, and the finished goal has that one.
	EXPECT_EQ(next->ChainQuestNumber, 2);
	// Finished goals count towards the stars there are: two in A, one in B and one in C.
	EXPECT_EQ(camp.MaxStars(), 4);
	EXPECT_EQ(camp.GetNumStarGoalsComplete(), 2);
	EXPECT_FALSE(camp.HasUncompletedGoals(GoalChainID::B));
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	// A goal that already belongs to the camp, and one without a chain. Both are reported, and the
	// camp still counts four.
	Add("Away").AddChainGoal(next);
	camp.AddChainGoal(MakeGoal(GoalChainID::NONE));
	EXPECT_EQ(kinds.Reports().size(), 2u);
	EXPECT_EQ(camp.GoalChainTotalCount(), 4);
}

TEST_F(LevelRows, APlaceOnTheMapLivesMoreWithEachStar) {
	// Four stages of death, registered here because the level's place on the map is one of them.
	for (int value = 1; value <= 4; value++)
		Component_FilledWithDeath::AddDeadLevel(value, value * 5, 0.5f, 0.9f, 10);
	LevelData &level = Add("Level");
	const struct {
		int goals, wins, stars, deadLevel;
	} CASES[] = {{3, 0, 0, 4}, {3, 1, 0, 3}, {3, 1, 2, 1}, {3, 5, 3, 0}, {0, 0, 0, 4}, {0, 1, 0, 0}};
	for (const auto &test : CASES) {
		// The same goal three times over, since it is their number that matters here.
		level.ActiveStarGoals.assign(size_t(test.goals), MakeGoal(GoalChainID::NONE));
		level.TimesWon = test.wins;
		level.MaxStarsAchieved = test.stars;
		EXPECT_EQ(level.GetMapLocationDeadLevel(), test.deadLevel) << test.goals << test.wins << test.stars;
	}
	// These tables are shared too, and the fixture does not empty them.
	Component_FilledWithDeath::DeadLevels.Clear();
	Component_FilledWithDeath::LowToHighDeadLevels.clear();
}

TEST_F(LevelRows, StarsOfAllLevelsAreAddedUp) {
	Add("Level").MaxStarsAchieved = 2;
	LevelData &challenge = Add("Challenge");
	challenge.IsChallenge = true;
	challenge.TimesWon = 5;
	challenge.MaxStarsAchieved = 1;
	LevelData &camp = Add("Camp");
	camp.IsAHomeArea = true;
	camp.MaxStarsAchieved = 1;
	LevelDataManager::ReTallyNumStarsEarned();
	// The level gives 2, the challenge 4 and the camp 1.
	EXPECT_EQ(LevelDataManager::TotalLevelStarsEarned, 7) << "a camp that was never saved counts as a level";
	camp.HomeStats = std::make_shared<SaveData_HomeStats>();
	camp.HomeStats->m_starsEarned = 20;
	LevelDataManager::ReTallyNumStarsEarned();
	// Once the camp has its own record, its single star leaves this total, 7 - 1 = 6, and its 20
	// go to the other one.
	EXPECT_EQ(LevelDataManager::TotalLevelStarsEarned, 6);
	EXPECT_EQ(LevelDataManager::TotalHomeStarsEarned, 20);
	// Five wins of the same challenge are one level won.
	EXPECT_EQ(LevelDataManager::GetNumLevelsWon(), 1);

	// The pairs stand on both sides of a step: 24 stars still allow 3 choices, 25 allow 4.
	const std::pair<int, int> CHOICES[] = {{0, 2}, {1, 3}, {24, 3}, {25, 4}, {99, 6}, {100, 7}, {299, 9}, {300, 10}};
	LevelDataManager::TotalHomeStarsEarned = 0;
	for (auto [stars, choices] : CHOICES) {
		LevelDataManager::TotalLevelStarsEarned = stars;
		EXPECT_EQ(LevelDataManager::GetNumPickAndChooseRewardsAllowed(), choices) << stars;
	}
}

TEST_F(LevelRows, AChallengeHasItsTimeByStageAndVariant) {
	using Variant = ChallengeLevelV2VariantID;
	using Stage = ChallengeLevelDifficultyID;
	const struct {
		Variant variant;
		float limits[3];
	} CASES[] = {{Variant::Variant1_Easier, {112, 112, 112}},
				 {Variant::Variant2_Normal, {90, 90, 90}},
				 {Variant::Variant3_Harder, {68, 76, 81}},
				 {Variant::Variant4_EasierFirstPartOnly, {112, 90, 90}},
				 {Variant::Variant5_V1TimesPlus2Levels, {70.5f, 90, 90}}};
	EXPECT_EQ(ChallengeLevelData::Variant, Variant::Variant1_Easier);
	for (const auto &[variant, limits] : CASES)
		for (int i = 0; i < 3; i++) {
			// The variant is shared by all challenges, so it is set before each stage is made and
			// put back at the end.
			ChallengeLevelData::Variant = variant;
			ChallengeLevelData stage;
			stage.Init(90, "Nothing", 5, Stage(i), 70.5f);
			EXPECT_EQ(stage.TimeLimit(), limits[i]) << "variant " << int(variant) << ", stage " << i;
			EXPECT_FALSE(stage.Reward);
			// The unknown reward is reported once for every stage. Asking also empties the list,
			// or the second round would find two.
			EXPECT_THAT(kinds.Reports(),
						ElementsAre(HasSubstr("Challenge Level Data cannot find reward by ID: Nothing")));
		}
	ChallengeLevelData::Variant = Variant::Variant1_Easier;
}
