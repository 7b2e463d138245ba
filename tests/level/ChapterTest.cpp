// The first chapter, played by touches. SEED=7 plays it with another draw from the generator, and DIARY=1 tells the
// moves.

#include "support/Challenges.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"

#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/random/Random.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"

#include <gmock/gmock.h>

#include <iostream>
#include <set>

using engine::Def;
using testing::Contains;
using testing::IsEmpty;
using Manner = Wayfarer::Manner;

namespace {

// The order is the order of play: Enter marks whatever stands before the wanted level as won, and
// ChapterRows expects each entry to have the next one among its Children. A new level has to go in
// at its true place, and the sums of stars at the end follow the length of this list.
const std::vector<std::string> ROAD = {"Start_1",      "Start_2",      "Start_3",      "Start_4",      "Grasslands_1",
									   "Grasslands_2", "Grasslands_3", "Grasslands_4", "Grasslands_5", "Grasslands_6",
									   "Grasslands_7", "Grasslands_8", "Outskirts_1",  "Outskirts_2",  "Outskirts_3",
									   "Outskirts_4",  "Outskirts_5",  "Outskirts_6",  "Grove_7",      "Isles_2"};
// Each name is an entry of ROAD with "_Challenge1" added. Enter and ChapterRows both rely on that
// form to match a challenge with its place.
const std::vector<std::string> CHALLENGES = {"Grasslands_4_Challenge1", "Grove_7_Challenge1", "Isles_2_Challenge1"};

LevelData &Row(const std::string &name) {
	return *LevelDataManager::LevelData["Level_" + name];
}

// The same number feeds the game's generator and the Wayfarer, so a run can be repeated as a
// whole. A SEED that doesn't begin with a number makes std::stoull throw.
uint64_t Seed() {
	const char *seed = std::getenv("SEED");
	return seed ? std::stoull(seed) : 1;
}

// Serves as the message of a lost level. Things without an m_metaCell are left out, and those on
// dead land are marked, since they may be why the player got stuck.
std::string ThingsLeft() {
	std::string text;
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->m_metaCell)
			text += thing->Definition->PrefabName + (thing->OnAnyDeadCell() ? " (asleep) " : " ");
	return text;
}

// Brambles are left to the player, who must find out which are in the way.
void ThrowAwayWhatGoesUnasked() {
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->IsInADraggableState() && !thing->Definition->ConfirmSell)
			thing->TrySell(false, false);
}

// A player who has won what comes before that level, and stands in it.
class Chapter : public testing::TestWithParam<std::string> {
protected:
	void Enter(const std::string &name) {
		// The match is by prefix, so "Grasslands_4_Challenge1" stops at "Grasslands_4" and has
		// only the seven levels before it won. "Secret_1" matches nothing and gets the whole road.
		for (const std::string &earlier : ROAD) {
			if (name.starts_with(earlier))
				break;
			Row(earlier).TimesWon = 1;
		}
		// The seed is set before the level is entered, so that draws made while it loads are
		// repeatable too.
		engine::Random::SetSeed(Seed());
		m_journey.Enter("Level_" + name);
		m_journey.Run(1.5f);
		TakePicture(name + "-tip");
		// A challenge starts its clock here, and an ordinary level has its tips read away first.
		// Callers that ask for the time left must therefore do so after Enter.
		if (Row(name).IsChallenge) {
			StartTheClock();
		} else {
			Merger::ReadTips();
			m_journey.Run(3);
		}
		TakePicture(name);
	}

	// Plays the level that Enter has opened, checks that it is won and goes back to the map, so
	// that the same test can enter again. Only the careful player must have every star.
	void Win(Manner manner, float seconds) {
		Wayfarer player(manner, Seed());
		if (manner == Manner::Careless)
			player.answerScreen = [] {
				Merger::ReadTips();
				ThrowAwayWhatGoesUnasked();
			};
		player.Play(seconds);
		Level &level = *Journey::Current();
		// The first six letters are "Level_", so "Level_Start_1" gives the picture "Start_1-end".
		TakePicture(level.ID.substr(6) + "-end");
		float taken = level.PlayerTime().Time();
		if (std::getenv("DIARY"))
			std::cout << player.diary;
		std::cout << level.ID << ": " << player.moves << " moves, " << int(taken) << " s";
		// ADD_FAILURE doesn't stop the test, so one run names all the goals that were missed.
		for (Def<Goal> goal : GoalManager::StarGoals())
			if (manner == Manner::Careful && !goal->Complete())
				ADD_FAILURE() << goal->Text() << ": " << goal->CountLabelText();
		EXPECT_EQ(level.State(), LevelStateID::Complete) << ThingsLeft();
		if (level.State() == LevelStateID::Complete) {
			// The row is taken while the level is still at hand, because its score is read only
			// after the journey has left for the map.
			Def<LevelData> row = level.Data;
			EXPECT_TRUE(Merger::LeaveWinScreen());
			m_journey.Arrive();
			std::cout << ", " << row->HighScore << " points";
		}
		std::cout << std::endl;
		EXPECT_THAT(m_journey.Reports(), IsEmpty());
	}

	Journey m_journey{{.place = "map"}};
};

// Own types give the challenges their own list of values. Secret is used with TEST_F, where
// GetParam has no value, so its tests name their levels themselves.
class Challenge : public Chapter {};
class Secret : public Chapter {};

std::string NameOf(const testing::TestParamInfo<std::string> &level) {
	return level.param;
}

} // namespace

TEST_P(Chapter, IsWonWithEveryStarInEightMinutes) {
	Enter(GetParam());
	Win(Manner::Careful, 8 * 60);
	EXPECT_EQ(Row(GetParam()).TimesWon, 1);
	EXPECT_EQ(Row(GetParam()).MaxStarsAchieved, 3);
}

TEST_P(Chapter, IsNotSpoiltByCarelessPlay) {
	Enter(GetParam());
	Win(Manner::Careless, 30 * 60);
}
INSTANTIATE_TEST_SUITE_P(Level, Chapter, testing::ValuesIn(ROAD), NameOf);

TEST_P(Challenge, HasEveryStageWonInTime) {
	for (int stage = 1; stage <= 3; stage++) {
		SCOPED_TRACE(stage);
		Enter(GetParam());
		// The limit is the stage's own clock, read after Enter has started it.
		Win(Manner::Careful, HwChallengeLevelController::Instance()->TimeLeftInSeconds());
		// ASSERT and not EXPECT: the next round enters the same name and counts on this stage
		// being won.
		ASSERT_EQ(Row(GetParam()).TimesWon, stage);
	}
}

TEST_P(Challenge, NeedsNoPlanInItsFirstStage) {
	Enter(GetParam());
	Win(Manner::Careless, HwChallengeLevelController::Instance()->TimeLeftInSeconds());
}
INSTANTIATE_TEST_SUITE_P(Level, Challenge, testing::ValuesIn(CHALLENGES), NameOf);

TEST_F(Secret, TheLookoutIsWonByReadingItsTomeEachTime) {
	for (int visit = 1; visit <= 2; visit++) {
		Enter("Secret_1");
		EXPECT_EQ(Journey::Current()->State(), LevelStateID::Playing);
		Moves::Tap(ThingsOf("Tome_Tip").at(0));
		TakePicture("Secret_1-story");
		Merger::ReadTips();
		// No seconds are given for play, so reading the tome must already have won the level.
		Win(Manner::Careful, 0);
		EXPECT_EQ(Row("Secret_1").TimesWon, visit);
	}
}

TEST_F(Secret, TheHoardIsRichOnlyOnce) {
	auto treasures = [] {
		size_t count = 0;
		for (const char *kind : {"Premium_1_Root", "Premium_2_Root", "Treasure_Chest_Large", "Treasure_Chest_Royal",
								 "Magic_Coin_4_Root", "Magic_Coin_5_Root"})
			count += ThingsOf(kind).size();
		return count;
	};
	for (size_t expected : {9, 0}) {
		Enter("Secret_2");
		// Counted before Win, as the player's moves could change what lies there: nine treasures
		// on the first visit, none on the second.
		EXPECT_EQ(treasures(), expected);
		Win(Manner::Careful, 120);
	}
}

TEST(ChapterRows, GiveTheStarsAndCostTheEnergyThatLaterFeaturesCountOn) {
	Journey journey({.tips = false});
	int stars = 0, energy = Currencies::Energy();
	std::set<GameActionTypeID> practised;
	for (size_t i = 0; i < ROAD.size(); i++) {
		// A place with a challenge asks for its first stage first.
		bool isChallenge = std::ranges::count(CHALLENGES, ROAD[i] + "_Challenge1");
		// Stars, energy and Children are taken from the challenge's first stage where there is
		// one, but the types of goals further down come from the ordinary level.
		LevelData &row = Row(ROAD[i] + (isChallenge ? "_Challenge1" : ""));
		if (i + 1 < ROAD.size())
			EXPECT_THAT(row.Children, Contains(Def<LevelData>(&Row(ROAD[i + 1])))) << ROAD[i];
		EXPECT_EQ(row.Children, Row(ROAD[i]).Children) << ROAD[i] << " and its challenge don't unlock the same levels";
		row.TimesWon = 1;
		row.MaxStarsAchieved = int(row.ActiveStarGoals.size());
		// Without this the total would not yet hold the stars just written into the row.
		LevelDataManager::ReTallyNumStarsEarned();
		// std::exchange hands back the old total, so going from 27 to 30 stars is true for this
		// one level only. Energy works alike: 5 less a cost of 7 gives -2, and that must happen at
		// the same level.
		int before = std::exchange(stars, LevelDataManager::TotalStarsEarned());
		bool bringsTheGemRock = before < 30 && stars >= 30;
		before = std::exchange(energy, energy - row.EnergyCost);
		EXPECT_EQ(bringsTheGemRock, before >= 0 && energy < 0)
			<< ROAD[i] << ": the map's rock of gems comes when the energy first runs out";
		for (Def<Goal> goal : Row(ROAD[i]).ActiveStarGoals)
			practised.insert(goal->GoalType);
	}
	// With 20 places and 3 challenges this is 60 - 6 = 54: seventeen levels of three stars and
	// three first stages of one.
	EXPECT_EQ(stars, 3 * int(ROAD.size()) - 2 * int(CHALLENGES.size())) << "a challenge's first stage is one star";
	EXPECT_EQ(LevelDataManager::TotalLevelStarsPossible, 3 * int(ROAD.size() + CHALLENGES.size()));
	EXPECT_EQ(LevelDataManager::TotalHomeStarsPossible, 56 + 12) << "the camp's and Glowmoth Isle's";
	EXPECT_EQ(practised.size(), 18u) << "every type of goal but those of fog";
}

TEST(ChapterRows, BringTheCampToDragonPower25WithTheLastStagesAndItsOwnEggs) {
	Journey journey({.place = "map", .tips = false});
	// The reward of each challenge's last stage is put among the saved ones before the camp is
	// entered, so that the camp finds them when it loads.
	for (const std::string &challenge : CHALLENGES)
		SaveLoad::AddItemToSavedBringHomeRewards(Row(challenge).ChallengeData->back().Reward->PrefabName);
	journey.Enter("Level_Home");
	journey.Run(4);
	ASSERT_EQ(DrawnObject::TotalDragonPower, 0);
	// Loot can take several taps, hence the rounds. A tap can also use a thing up, hence the test
	// of the reference.
	for (int taps = 0; taps < 10; taps++)
		for (auto thing : DrawnObject::GetAllDrawnObjects())
			if (thing && thing->HasCustomLoot())
				Moves::Tap(thing);
	auto eggs = ThingsOf("Dragon_Rock_0");
	ASSERT_EQ(eggs.size(), 3u);
	// The egg with the smallest group is the one to carry. The index is a bool: if the lone egg is
	// eggs[0] it goes to eggs[1], otherwise to eggs[0], so it is never carried onto itself.
	auto alone = std::ranges::min(eggs, {}, [](auto egg) { return Moves::GroupOf(egg).size(); });
	Moves::Carry(alone, eggs[eggs[0] == alone]->Position2D());
	EXPECT_GE(DrawnObject::TotalDragonPower, 25);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
