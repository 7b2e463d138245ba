// Goals: their sheet, what counts towards them, and when a level is won.

#include "level/goals/Goal.h"

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "level/Level.h"
#include "level/LevelDataManager.h"
#include "level/goals/GameActionHandler.h"
#include "level/goals/GoalManager.h"
#include "level/goals/PurpleStarManager.h"
#include "save/records/SaveData_Level.h"
#include "support/DrawnBoard.h"
#include "support/Lawn.h"
#include "support/Tapping.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

using engine::Def;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Type = GameActionTypeID;

// ---- The sheet ----

namespace {

using Cells = std::map<std::string, std::string>;

// Writes the sheet in the text form that LoadGoals reads: the number of columns, their names, then
// one line per column for each row. A row with only a Level ID of Away becomes "d:Away" and twelve
// times "e:1", the mark of an empty cell. A column name that isn't in the list is dropped without
// a word, so a misspelt one looks like an empty cell.
void AddGoalSheet(const std::vector<Cells> &rows) {
	const std::vector<std::string> columns = {"Level ID",
											  "Goal ID",
											  "Key - Text",
											  "Key - Help",
											  "Object Target Prefab Name",
											  "Icon Prefab",
											  "Count",
											  "Skip Cost",
											  "Objective Type",
											  "Chain",
											  "Fog Group",
											  "Object Target Category",
											  "Override Star Index"};
	std::string text = "Num Columns: " + std::to_string(columns.size()) + "\n" + engine::Join(columns, "\n") + "\n";
	for (const Cells &row : rows) {
		text += "ROW:\n";
		for (const std::string &column : columns) {
			auto cell = row.find(column);
			text += cell == row.end() ? "e:1\n" : "d:" + cell->second + "\n";
		}
	}
	// The sheet goes in under the name that GoalManager asks for, so this must come before
	// LoadGoals.
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(GoalManager::k_DataResourceFileName, text));
}

// A level and a camp, and whatever goals a test gives them.
class GoalSheet : public testing::Test {
protected:
	GoalSheet() {
		kinds.Objects("Prefab | Key - Name | Visible Level\n"
					  "Egg    | Kind/Egg   | 3");
		kinds.Texts("Kind/Egg: Egg\n"
					"Goal/Have: Have {#} {NAME}, {Lvl}\n"
					"Script/ObjectLevelLabel: Level");
		kinds.Load();
		away.LevelID = "Away";
		camp.LevelID = "Camp";
		camp.IsAHomeArea = true;
		// The table is shared by the whole program. It is emptied first so that the two levels
		// here are the only ones a row can name.
		LevelDataManager::LevelData.Clear();
		LevelDataManager::LevelData.Add("Away", &away);
		LevelDataManager::LevelData.Add("Camp", &camp);
		// The tests expect exact totals, and these are static, so they must not start from what an
		// earlier test has left.
		LevelDataManager::TotalLevelStarsPossible = LevelDataManager::TotalHomeStarsPossible = 0;
	}
	~GoalSheet() override {
		// The table holds the addresses of away and camp, which die with the fixture, so it must
		// be emptied here. The goals are dropped too, or the next test would count them.
		LevelDataManager::LevelData.Clear();
		GoalManager::AllGoals.clear();
	}

	SmallKinds kinds;
	LevelData away;
	LevelData camp;
};

} // namespace

TEST_F(GoalSheet, GivesEachLevelItsGoals) {
	AddGoalSheet({
		{{"Level ID", "Away"},
		 {"Goal ID", "eggs"},
		 {"Objective Type", "Have"},
		 {"Object Target Prefab Name", "Egg"},
		 {"Key - Text", "Goal/Have"},
		 {"Count", "4"},
		 {"Skip Cost", "5"},
		 {"Override Star Index", "6"}},
		{{"Goal ID", "of no level"}, {"Objective Type", "Have"}},
		{{"Level ID", "Away"},
		 {"Goal ID", "fog"},
		 {"Objective Type", "DragonPower"},
		 {"Fog Group", "A"},
		 {"Count", "-2"}},
		{{"Level ID", "Camp"},
		 {"Goal ID", "B1"},
		 {"Objective Type", "Match"},
		 {"Chain", "B"},
		 {"Object Target Category", "ANY"},
		 {"Override Star Index", "7"}},
		{{"Level ID", "Camp"}, {"Goal ID", "B2"}, {"Objective Type", "Match"}, {"Chain", "B"}},
	});
	GoalManager::LoadGoals();
	// The row that names no level is passed over without a report, unlike one that names a level
	// which doesn't exist.
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	ASSERT_EQ(away.ActiveStarGoals.size(), 1u);
	const Goal &eggs = *away.ActiveStarGoals[0];
	EXPECT_EQ(eggs.GoalType, Type::Have);
	EXPECT_EQ(eggs.TimesToComplete, 4);
	EXPECT_EQ(eggs.CountLabelText(), "0 / 4");
	// {#} is the count, {NAME} comes from the kind's text, and {Lvl} joins the label "Level" with
	// the kind's Visible Level of 3.
	EXPECT_EQ(eggs.Text(), "Have 4 Egg, Level 3");
	EXPECT_EQ(eggs.ChainID, GoalChainID::NONE);
	EXPECT_TRUE(eggs.CanPayToSkip());
	EXPECT_EQ(eggs.GetNormalRewardPrefab(), "Fallen_Star_0");

	ASSERT_TRUE(away.FogGoals.ContainsKey(FogGroupID::A));
	// A count of -2 is raised to 1. Goals of fog are kept by their group and stay out of
	// ActiveStarGoals, which is why that list has only one entry.
	EXPECT_EQ(away.FogGoals[FogGroupID::A]->TimesToComplete, 1);
	EXPECT_FALSE(away.FogGoals[FogGroupID::A]->CanPayToSkip());

	ASSERT_EQ(camp.GoalChainB().size(), 2u);
	// Numbers in a chain start at 1, in the order of the rows, so index 1 is quest 2.
	EXPECT_EQ(camp.GoalChainB()[1]->ChainQuestNumber, 2);
	EXPECT_FALSE(camp.GoalChainB()[0]->HasOverrideStar());
	// One star goal for Away and two in the camp's chain. The goal of fog adds nothing to either
	// total.
	EXPECT_EQ(LevelDataManager::TotalLevelStarsPossible, 1);
	EXPECT_EQ(LevelDataManager::TotalHomeStarsPossible, 2);
}

TEST_F(GoalSheet, ReportsWhatIsWrongAndGoesOn) {
	AddGoalSheet({
		{{"Level ID", "Gone"}, {"Objective Type", "Match"}},
		{{"Level ID", "Away"}, {"Goal ID", "1"}, {"Objective Type", "Match"}, {"Chain", "A"}},
		{{"Level ID", "Camp"}, {"Goal ID", "1"}, {"Objective Type", "Match"}},
		{{"Level ID", "Camp"},
		 {"Goal ID", "1"},
		 {"Objective Type", "Match"},
		 {"Chain", "A"},
		 {"Object Target Prefab Name", "Egg"},
		 {"Object Target Category", "ANY"}},
	});
	GoalManager::LoadGoals();
	// The reports come in the order of the rows. The last row earns two: one for having both kinds
	// of target, and one for sharing its ID with the row before it in the same level.
	EXPECT_THAT(kinds.Reports(),
				ElementsAre(HasSubstr("Trying to load goal for level that doesn't exist: Gone"),
							HasSubstr("Normal Levels aren't supposed to have goals with Chain IDs set!"),
							HasSubstr("Home Levels require that the normal goals have a Chain ID set."),
							HasSubstr("A goal has both a Target Prefab Name AND and a Target Category ID."),
							HasSubstr("have the same local ID of 1")));
	EXPECT_TRUE(away.ActiveStarGoals.empty());
	EXPECT_EQ(camp.GoalChainA().size(), 1u);
	// Only the row for Gone makes no goal. The two with a wrong chain setting are made and listed
	// here, but their levels don't get them, while the last is used in spite of its reports.
	EXPECT_EQ(GoalManager::AllGoals.size(), 3u);
}

// ---- On the board ----

TEST(Goals, CountActionsByKindAndByCategory) {
	DrawnBoard board("a b .\n", {.objects = "Prefab | Categories\n"
											"a      | Eggs\n"
											"b      |"});
	Goal &thisKind = board.AddGoal(Type::Match, 9);
	thisKind.PrefabName = "a";
	Goal &eggs = board.AddGoal(Type::Match, 2);
	eggs.TargetCategory = CategoryID::Eggs;
	Goal &all = board.AddGoal(Type::Match, 9);
	// ANY takes b as well, which has no category at all.
	all.TargetCategory = CategoryID::ANY;

	// The first report adds 3 to every Match goal here, as a is both the kind and an egg. The
	// second is about b and reaches only the goal for ANY, making 4. The third has another type
	// and reaches none.
	GameActionHandler::RegisterAction(Type::Match, board.Thing(0, 0), 3);
	GameActionHandler::RegisterAction(Type::Match, board.Thing(1, 0), 1);
	GameActionHandler::RegisterAction(Type::Activate, board.Thing(0, 0), 1);
	EXPECT_EQ(thisKind.TimesDoneSoFar, 3);
	EXPECT_EQ(all.TimesDoneSoFar, 4);
	// One that is reached takes what is left of the report, but its text stops.
	EXPECT_TRUE(eggs.Complete());
	EXPECT_EQ(eggs.TimesDoneSoFar, 3);
	EXPECT_EQ(eggs.CountLabelText(), "2 / 2");
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Goals, CountWhatIsOpenedByATap) {
	DrawnBoard board("a . . .\n", {.objects = "Prefab | On Tap: Create | On Tap: Num Taps | On Tap: Creation Count\n"
											  "a      | b              | 3                | 1\n"
											  "b      |                |                  |"});
	Goal &opened = board.AddGoal(Type::Activate, 9);
	opened.PrefabName = "a";
	board.Run(2);
	board.Thing(0, 0)->Tapped();
	EXPECT_EQ(opened.TimesDoneSoFar, 1);
	// Another tap finds no room and is given back.
	board.Thing(0, 0)->Tapped();
	EXPECT_EQ(opened.TimesDoneSoFar, 1);
	// Three taps less the one that made something. The refused one neither costs a tap nor counts
	// as an Activate.
	EXPECT_EQ(board.Thing(0, 0)->m_tapsLeft, 2);
}

TEST(Goals, FollowWhatStandsOnTheBoard) {
	DrawnBoard board("a . .\n"
					 "~a . .\n");
	board.Run(2);
	Goal &few = board.AddGoal(Type::Have, 3);
	few.PrefabName = "a";
	// Things on dead land don't count.
	GoalManager::HomeLoaded_RefreshHaveObjectGoals();
	EXPECT_EQ(few.TimesDoneSoFar, 1);

	board.Put("a", 1, 1);
	board.Run(2);
	EXPECT_EQ(few.TimesDoneSoFar, 2);
	// What is gone is missed with the next new one.
	board.Thing(1, 1)->DestroyDrawnObject_Immediate();
	EXPECT_EQ(few.TimesDoneSoFar, 2);
	board.Put("a", 2, 0);
	board.Run(2);
	// The board is counted afresh and not added to: one a went and one came, so it stays at 2
	// where adding would give 3.
	EXPECT_EQ(few.TimesDoneSoFar, 2);
	board.Put("a", 2, 1);
	board.Run(2);
	EXPECT_TRUE(few.Complete());
}

TEST(Goals, StandStillWhileALevelLoads) {
	DrawnBoard board("a .\n");
	Goal &merges = board.AddGoal(Type::Match, 9);
	merges.TargetCategory = CategoryID::ANY;
	auto report = [&] { GameActionHandler::RegisterAction(Type::Match, board.Thing(0, 0), 1); };

	// The locks are counted, so two of them need two calls to EnableGoalProgression. After the
	// first the reports are still thrown away, and they are not made up for later.
	GoalManager::DisableGoalProgression();
	GoalManager::DisableGoalProgression();
	report();
	GoalManager::EnableGoalProgression();
	report();
	EXPECT_EQ(merges.TimesDoneSoFar, 0);
	// What follows a number is right again with the last lock.
	Goal &points = board.AddGoal(Type::Score, 200);
	// The points are written straight into the level, with no report, so the 150 can only come
	// from the last unlocking.
	Game::Instance->CurrentLevel->Points = 150;
	GoalManager::EnableGoalProgression();
	EXPECT_EQ(points.TimesDoneSoFar, 150);
	report();
	EXPECT_EQ(merges.TimesDoneSoFar, 1);
}

TEST(Goals, OpenFogByDragonPower) {
	DrawnBoard board("a .\n");
	Goal fog;
	fog.GoalType = Type::DragonPower;
	fog.FogGroup = FogGroupID::B;
	fog.TimesToComplete = 500;
	// The board's level holds the goal's address and not a copy, so the checks below read the very
	// goal that the game changes.
	board.levelData.FogGoals.Add(FogGroupID::B, &fog);

	DrawnObject::CheatDragonPowerTo(480);
	// The goal shows the dragon power as it stands, not a sum of gains: setting it to 480 reads as
	// 480 of 500.
	EXPECT_EQ(fog.CountLabelText(), "480 / 500");
	DrawnObject::CheatDragonPowerTo(510);
	EXPECT_TRUE(fog.Complete());
	// Losing power afterwards doesn't close the goal again.
	DrawnObject::CheatDragonPowerTo(400);
	EXPECT_TRUE(fog.Complete());
}

TEST(Goals, WinTheLevelWithEnoughLivingThings) {
	DrawnBoard board("a ~a .\n");
	board.levelData.LevelCompletion_PrefabName = "a";
	board.levelData.LevelCompletion_PrefabAmount = 2;
	board.Run(2);
	// Two are needed and one of the two sleeps on dead land, so a direct check must not win the
	// level.
	GoalManager::CheckForLevelCompletion(DrawnObject::DrawnObjectLists[DrawnBoard::Kind("a")]);
	EXPECT_FALSE(Game::Instance->CurrentLevel->LevelComplete);
	// The last of them may have slept when the others were made.
	board.At(1, 0)->TryInstantHeal();
	board.Run(2);
	EXPECT_TRUE(Game::Instance->CurrentLevel->LevelComplete);
}

TEST(Goals, AreSavedAndForgotten) {
	DrawnBoard board("a .\n");
	Goal &goal = board.AddGoal(Type::Match, 3);
	goal.SatisfyOnce();
	goal.EverViewed = true;
	// The copy is taken before the reset, so what comes back later can only be from the saved
	// data.
	SaveData_Goal saved = goal.GetSaveDataObject();

	GoalManager::ResetCurrentGoals();
	EXPECT_EQ(goal.CountLabelText(), "0 / 3");
	EXPECT_FALSE(goal.EverViewed);

	goal.InitFromSaveData(saved);
	EXPECT_EQ(goal.CountLabelText(), "1 / 3");
	EXPECT_TRUE(goal.EverViewed);
	EXPECT_FALSE(goal.Complete());
}

TEST(Goals, DropAPurpleStarByTheLevelsPrice) {
	using PurpleStarManager::GetChance;
	// With 3 as the second argument the chance climbs from 0.05 to 0.1 and then drops to 0.0425 as
	// the first goes from 0 over 3 to 5. With 6 as the first it grows with the second, from 0.03
	// at 0 to 0.21 at 9.
	EXPECT_FLOAT_EQ(GetChance(0, 3), 0.05f);
	EXPECT_FLOAT_EQ(GetChance(3, 3), 0.1f);
	EXPECT_FLOAT_EQ(GetChance(5, 3), 0.0425f);
	EXPECT_FLOAT_EQ(GetChance(6, 9), 0.21f);
	EXPECT_FLOAT_EQ(GetChance(6, 0), 0.03f);
}

TEST(Goals, DropAPurpleStarInPlaceOfAPlainOne) {
	Lawn lawn;
	size_t purple = 0;
	// Which star falls is a matter of chance, so it is tried until the first purple one, and a
	// hundred drops without any fail the test.
	for (int drops = 0; drops < 100 && purple == 0; drops++) {
		// Emptied each time, so that the count below is about a single drop.
		ClearBoard();
		GoalManager::StarGoals().front()->DropReward();
		lawn.Run(0.1f);
		purple = ThingsOf("Purple_Star_1").size();
		// One star and no more: the purple one must replace the plain one and not come on top of
		// it.
		ASSERT_EQ(ThingsOf("Fallen_Star_1").size() + purple, 1u);
	}
	EXPECT_EQ(purple, 1u);
}
