// The road of a player: into a level, out, back in, to a win or a defeat, and into the camp.

#include "support/Journey.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Component_EnergyAppointment.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/resources/Resources.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using engine::Def;
using engine::Ref;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

constexpr const char *FIRST_LEVEL = "Level_Start_1";

class Road : public testing::Test {
protected:
	// Gives a reference into the shared table, so a test may keep it and read counts that are
	// written later.
	static LevelData &Row(const std::string &id) { return *LevelDataManager::LevelData[id]; }
};

} // namespace

TEST_F(Road, OutAndInAgainAllIsAsItWasLeft) {
	Journey journey;
	ASSERT_EQ(Journey::Place(), FIRST_LEVEL);
	EXPECT_EQ(Journey::Current()->State(), LevelStateID::Playing);
	EXPECT_GE(GoalManager::s_progressAllowedLock, 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
	journey.Run(1);

	// Taken before anything is placed: the first tree must raise it by one at once, with no frame
	// in between, and the second by two in all.
	size_t things = DrawnObject::GetSaveList().size();
	ASSERT_TRUE(Journey::Put("Green_Tree_1"));
	EXPECT_EQ(DrawnObject::GetSaveList().size(), things + 1) << "a save in the same frame holds it";
	ASSERT_TRUE(Journey::Put("Green_Tree_1"));
	// Only the clock is moved on, without running the journey, so the second tree is looked for
	// before the game has had a turn with it.
	engine::Clock::BeginFrame(1 / 30.0f);
	EXPECT_EQ(DrawnObject::GetSaveList().size(), things + 2) << "so does one when the window is closed right after";
	Journey::Current()->UpdatePointsCount(30);
	journey.Run(1);
	// Taken last before leaving and compared right after coming back, with no time run on the
	// board in between, so any difference comes from saving or loading.
	std::string before = Journey::Record();

	journey.LeaveForMap();
	EXPECT_EQ(Journey::Place(), "map");
	EXPECT_FALSE(Journey::Current());
	EXPECT_TRUE(Level::LevelSaveFileExists(FIRST_LEVEL));
	EXPECT_EQ(Row(FIRST_LEVEL).TimesExitedWithoutEnd, 1);
	journey.Run(1);

	journey.Enter(FIRST_LEVEL);
	ASSERT_EQ(Journey::Place(), FIRST_LEVEL);
	EXPECT_EQ(Journey::Current()->Points, 30);
	EXPECT_EQ(Journey::Record(), before);
	// The loaded data must be let go once the level stands.
	EXPECT_FALSE(SaveData_Level::CurrentLoadedData);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Road, EnergyComesBackInLevelsAndOnTheMap) {
	Journey journey;
	Currencies::SetEnergy(2);
	// The first round runs in the level and takes energy from 2 to 3; leaving at its end makes the
	// second round run on the map, from 3 to 4.
	for (int energy : {3, 4}) {
		EXPECT_EQ(engine::Scenes::FindAll<Component_EnergyAppointment>().size(), 1u) << Journey::Place();
		// Five seconds over the interval leave room for one energy to arrive. The long steps of 1
		// second keep the wait cheap.
		journey.Run(float(Currencies::k_energyEveryNSeconds) + 5, 1);
		EXPECT_EQ(Currencies::Energy(), energy) << Journey::Place();
		journey.LeaveForMap();
	}
	EXPECT_TRUE(IsShown("Countdown/Face"));
	// At the cap nothing more is due, so the countdown must go.
	Currencies::SetEnergy(Currencies::CurrencyCaps[CurrencyID::Energy]);
	journey.Run(0.1f);
	EXPECT_FALSE(IsShown("Countdown/Face")) << "nothing would come of it";
}

TEST_F(Road, TheRewardOfAGoalIsThereHoweverSoonThePlayerLeaves) {
	constexpr const char *LEVEL = "Level_Start_2";
	Journey journey({.place = LEVEL, .tips = false});
	journey.Run(1);
	// Stars are known by their prefab name and counted afresh at each call, so it works on the
	// board before and after the return.
	auto stars = [] {
		return std::ranges::count_if(DrawnObject::GetAllDrawnObjects(), [](Ref<DrawnObject> object) {
			return object->PrefabName.find("_Star_") != std::string::npos;
		});
	};
	auto before = stars();
	Def<Goal> goal = GoalManager::StarGoals().front();
	// Filling the count up to TimesToComplete is what lets Complete succeed.
	goal->SetSatisfactionCount(goal->TimesToComplete);
	ASSERT_TRUE(goal->Complete());
	// No time runs after Complete, so the star can't have landed yet and has to come through the
	// save. Exactly one more is expected: neither lost nor given twice.
	journey.LeaveForMap();
	journey.Enter(LEVEL);
	journey.Run(5);
	EXPECT_EQ(stars(), before + 1);
}

TEST_F(Road, FogThatWasLeftHalfwayWaitsForAnotherTap) {
	Journey journey;
	journey.Enter("Level_Grasslands_3");
	journey.Run(1);
	// Looked up at each call, because coming back into the level builds a new board and a Ref kept
	// from before would belong to the old one.
	auto area = [] { return Board::Instance()->m_fogMap->FogAreas[FogGroupID::B]; };
	// The board stands still under a tip.
	auto play = [&](float seconds) {
		// Runs in slices of 0.1 seconds and hides the tip before each, so a tip that opens midway
		// can't stop the board for longer than one slice.
		for (; seconds > 0; seconds -= 0.1f) {
			GoalManager::HideTomeTip();
			journey.Run(0.1f);
		}
	};
	auto tapSign = [&] {
		// A failed ASSERT leaves only this lambda, not the test.
		ASSERT_TRUE(area()->ExclamationIcon->IsActive());
		// All of it takes the tap, up to the top.
		Merger::Tap(Merger::Over(area()->ExclamationIcon->Position().XY() + engine::Vec2(0, 0.25f)));
	};
	play(2);
	// The full size, taken before the power is raised, to show later that the fog was caught
	// partly cleared.
	size_t tiles = area()->Fog.size();
	DrawnObject::CheatDragonPowerTo(12);
	play(2);
	tapSign();
	// Half a second is enough for the clearing to begin but not to end; the rest of the test needs
	// fog on both sides of the cut.
	play(0.5f);
	size_t left = area()->Fog.size();
	EXPECT_LT(left, tiles);
	size_t squares = Board::Instance()->AllCells.size();
	size_t things = DrawnObject::GetSaveList().size();

	journey.LeaveForMap();
	journey.Enter("Level_Grasslands_3");
	play(2);
	// Two seconds after the return nothing may have moved on: no land uncovered, no things added
	// and as much fog as when the player left.
	EXPECT_EQ(Board::Instance()->AllCells.size(), squares);
	EXPECT_EQ(DrawnObject::GetSaveList().size(), things);
	ASSERT_EQ(area()->Fog.size(), left);
	tapSign();
	play(3);
	EXPECT_FALSE(area());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// What a chain of merges leaves behind: tapped out of its bubble, each spark heals land that is dead, and the rest
// gives points.
TEST_F(Road, SparksOfLifeFlyToDeadLandAndAreSpent) {
	Journey journey;
	journey.Run(1);
	Merger::ReadTips();
	// TryGetValue gives null when the category has no entry, which counts as no sparks.
	auto sparks = [] {
		const auto *living = DrawnObject::CategoryObjects.TryGetValue(CategoryID::LifeParticles);
		return living ? living->size() : 0;
	};
	Ref<DrawnObject> bubble = LootOrb::Create(std::string("Life_Particle_2_Root"));
	// The same kind is passed to Create and added once more here; the test expects exactly two
	// dead squares fewer in the end.
	bubble->Get<LootOrb>()->AddTreasure("Life_Particle_2_Root");
	Globals::SwoopDropToFreeMetaCell(bubble);
	journey.Run(2);
	size_t dead = Board::Instance()->DeadCells.size();
	// Two taps at most, and none after the bubble has gone, since its Ref then tests as false.
	for (int tap = 0; tap < 2 && bubble; tap++)
		Merger::Tap(Merger::Over(bubble->DrawnObjectPosition2D()));
	EXPECT_GT(sparks(), 0u);
	ASSERT_TRUE(Journey::Wait([&] { return sparks() == 0; }, 20));
	// The last spark being spent doesn't mean that its square has finished healing, so some time
	// passes before the count.
	journey.Run(3);
	EXPECT_EQ(Board::Instance()->DeadCells.size(), dead - 2) << "each has what one square of the first level needs";

	// With no dead land left, the next spark has nothing to heal and must turn into points
	// instead.
	for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
		cell->TryInstantHeal();
	journey.Run(3);
	// Read only after the healing has had 3 seconds, so that the 5 points checked below come from
	// the spark alone.
	int points = Journey::Current()->Points;
	DrawnObject::Create("Life_Particle_2_Root");
	journey.Run(3);
	EXPECT_EQ(sparks(), 0u);
	EXPECT_EQ(Journey::Current()->Points, points + 5);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Road, AWinIsCountedOnceAndTheLevelBeginsAfresh) {
	Journey journey;
	LevelData &row = Row(FIRST_LEVEL);
	// Kept because the states of this very level are followed after it has been won.
	Ref<Level> level = Journey::Current();
	journey.Run(1);
	level->UpdatePointsCount(120);
	for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
		cell->TryInstantHeal();
	journey.Run(2);
	Game::Instance->LevelCompleted();
	EXPECT_EQ(level->State(), LevelStateID::Complete);
	EXPECT_TRUE(Journey::Wait([&] { return level->CompletedState() == LevelCompleteStateID::PointsTally; }));
	// The tally has to stand still for two seconds; without a touch the level must not leave by
	// itself.
	journey.Run(2);
	EXPECT_EQ(Journey::Place(), FIRST_LEVEL) << "waits for a tap";
	// Read once the tally is done and before the touch, as this is the number that must end up as
	// the high score.
	int points = level->Points;
	engine::Input::FeedTouch(0, engine::TouchPhase::Began, {640, 360});
	engine::Engine::Step(1 / 30.0f);
	engine::Input::FeedTouch(0, engine::TouchPhase::Ended, {640, 360});
	EXPECT_TRUE(Journey::Wait([] { return Game::GameState == GameStateID::LoadingWorldMap; }));
	// The program is closed while the map is on its way.
	Game::Instance->SaveCurrentSceneAndPlayerData();
	journey.Arrive();

	EXPECT_EQ(Journey::Place(), "map");
	EXPECT_FALSE(Level::LevelSaveFileExists(FIRST_LEVEL));
	EXPECT_EQ(row.TimesWon, 1);
	EXPECT_EQ(row.TimesExitedWithoutEnd, 0);
	EXPECT_EQ(row.HighScore, points);
	// Read from storage as well, since the row in memory alone would not survive the next start.
	EXPECT_EQ(HwSaveLoad::LoadLevelStats(FIRST_LEVEL)->m_timesWon, 1);

	journey.Enter(FIRST_LEVEL);
	EXPECT_EQ(Journey::Current()->Points, 0);
	EXPECT_EQ(Journey::Current()->State(), LevelStateID::Playing);
}

TEST_F(Road, WhenTheLastLandDiesTheLevelIsLostAndAResetCountsNothing) {
	Journey journey;
	LevelData &row = Row(FIRST_LEVEL);
	journey.Run(1);
	for (Ref<Cell> cell : std::vector(Board::Instance()->LivingCells))
		cell->MakeDead(1);
	Ref<Level> level = Journey::Current();
	ASSERT_EQ(level->State(), LevelStateID::Defeat);
	// The headline gives way between 5.9 and 6.2 seconds after the defeat, so both sides of the
	// change are checked. Longer or shorter headline times need other numbers here.
	journey.Run(5.9f);
	EXPECT_EQ(level->DefeatedState(), LevelDefeatedStateID::ShowDefeatHeadline);
	journey.Run(0.3f);
	EXPECT_EQ(level->DefeatedState(), LevelDefeatedStateID::CameraFade);
	// At 11.2 seconds in all the fade is over too.
	journey.Run(5);
	EXPECT_EQ(level->DefeatedState(), LevelDefeatedStateID::ReturnToWorldMap);
	EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
	journey.Arrive();
	EXPECT_EQ(row.TimesLost, 1);
	EXPECT_FALSE(Level::LevelSaveFileExists(FIRST_LEVEL));

	journey.Enter(FIRST_LEVEL);
	// A reset also ends the level and removes its save, but leaves the counts alone: TimesLost
	// stays at the 1 from the defeat above.
	Journey::Current()->SetState(LevelStateID::Resetting);
	EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
	journey.Arrive();
	EXPECT_EQ(row.TimesLost, 1);
	EXPECT_EQ(row.TimesWon, 0);
	EXPECT_EQ(row.TimesExitedWithoutEnd, 0);
	EXPECT_FALSE(Level::LevelSaveFileExists(FIRST_LEVEL));
}

TEST_F(Road, TheCampGivesWhatWaitsForItOnce) {
	Journey journey;
	journey.LeaveForMap();
	// Stored while the player is on the map, so the camp finds both rewards when it is entered.
	SaveLoad::AddItemToSavedBringHomeRewards("Green_Tree_1");
	SaveLoad::AddItemToSavedBringHomeRewards("Dreamflower_2");
	// Counts orbs that carry loot of their own. Both rewards are expected in a single orb, hence 1
	// and not 2.
	auto orbs = [] {
		size_t count = 0;
		for (Ref<DrawnObject> object : DrawnObject::GetAllDrawnObjects())
			count += object->Definition->PrefabName.starts_with("Loot_Orb") && object->HasCustomLoot();
		return count;
	};

	journey.Enter("Level_Home");
	ASSERT_EQ(Journey::Place(), "Level_Home");
	journey.Run(1);
	Merger::ReadTips();
	journey.Run(2);
	EXPECT_EQ(orbs(), 1u);
	// Were the stored rewards still there, the next visit would hand them out again.
	EXPECT_FALSE(HwSaveLoad::HasGameData(HwSaveLoad::BRING_HOME)) << "The camp that holds them is stored at once.";
	EXPECT_TRUE(Level::UnlockedAnyCamps);
	std::string before = Journey::Record();
	journey.LeaveForMap();
	EXPECT_TRUE(HwSaveLoad::LoadHomeStats("Level_Home"));

	journey.Enter("Level_Home");
	EXPECT_EQ(Journey::Record(), before);
	journey.Run(2);
	// The orb comes back from the camp's save, and no second one joins it.
	EXPECT_EQ(orbs(), 1u);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Road, ThingsStayOnTheLandThatTheCampAlwaysHas) {
	Journey journey;
	journey.Enter("Level_Home");
	journey.Run(1);
	Merger::ReadTips();
	// Row 0 lies in the lowest rows of the camp, those that the next test treats as added land.
	MetaCell plinth = Board::Instance()->GetMetaCell(15, 0, 1, 1, OOBErrorTypeID::SuppressErrors);
	ASSERT_TRUE(MatchObjectDefinition::Definitions["Dreamflower_1"]->CreateInMetaCell(plinth));
	journey.Run(1);
	std::string before = Journey::Record();
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	EXPECT_EQ(Journey::Record(), before);
}

// Of the time when the camp had no rows below it that could be bought.
TEST_F(Road, AnOldCampMovesUpOntoTheLargerMap) {
	constexpr int NEW_ROWS = 10;
	Journey journey;
	journey.Enter("Level_Home");
	journey.Run(1);
	Merger::ReadTips();
	ASSERT_TRUE(Journey::Put("Green_Tree_4"));
	// Heals what is dead in column 18 from row 10 to row 17, so the save holds land that differs
	// from the map's own and a wrong shift would be noticed.
	for (int y = NEW_ROWS; y < NEW_ROWS + 8; y++)
		if (Ref<Cell> cell = Board::Instance()->GetCell(18, y); cell && cell->Dead())
			cell->TryInstantHeal();
	journey.Run(2);
	journey.LeaveForMap();

	// Loaded twice to get two separate objects: "left" is what must come out in the end, and "old"
	// is turned into a camp without the new rows.
	std::shared_ptr<SaveData_Level> left = HwSaveLoad::LoadLevelData("Level_Home");
	std::shared_ptr<SaveData_Level> old = HwSaveLoad::LoadLevelData("Level_Home");
	// Tells by the grid row, so it must be applied to "old" before its things are moved down.
	auto isNew = [](const std::shared_ptr<SaveData_DrawnObject> &object) {
		return Board::MapWorldToGrid(object->m_position.XY()).y < NEW_ROWS;
	};
	std::erase_if(left->m_drawnObjectsData, isNew);
	std::erase_if(old->m_drawnObjectsData, isNew);
	// The height of ten rows in world units, taken off each thing and the camera.
	engine::Vec3 up(Board::MapGridToWorld(0, NEW_ROWS));
	for (auto &object : old->m_drawnObjectsData)
		object->m_position = object->m_position - up;
	old->m_cameraData->m_position = old->m_cameraData->m_position - up;
	// The new rows go first and only then are the others renumbered, row 10 becoming 0 and row 17
	// becoming 7. The other way round, rows that should stay would fall below ten and be erased.
	std::erase_if(old->m_boardData->m_cellsData, [](const SaveData_Cell &cell) { return cell.m_yIndex < NEW_ROWS; });
	for (SaveData_Cell &cell : old->m_boardData->m_cellsData)
		cell.m_yIndex -= NEW_ROWS;
	// The fog map is kept by columns, so the ten lowest rows are the first ten entries of each
	// one.
	for (auto &column : old->m_boardData->m_fogMapData.m_fogGroupIDMap)
		column.erase(column.begin(), column.begin() + NEW_ROWS);
	HwSaveLoad::SaveLevelData(old, "Level_Home");
	EXPECT_FALSE(Level::DoesSaveFileHasPremiumLand("Level_Home"));

	journey.Enter("Level_Home");
	ASSERT_EQ(Journey::Place(), "Level_Home");
	std::shared_ptr<SaveData_Level> now = Journey::Current()->GetSaveDataObject();
	// Takes out what the map put on the new land, as "left" has nothing there, and checks that
	// there was something to take out.
	EXPECT_GT(std::erase_if(now->m_drawnObjectsData, isNew), 0u) << "what the map brings with the new land";
	// Moving down and up again may leave a rounding error, so the camera is compared with a
	// tolerance and then copied over, to keep it out of the exact comparison of the texts.
	EXPECT_LT(engine::Distance(now->m_cameraData->m_position.XY(), left->m_cameraData->m_position.XY()), 0.001f);
	now->m_cameraData = left->m_cameraData;
	EXPECT_EQ(Journey::TextOf(*now), Journey::TextOf(*left));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	journey.LeaveForMap();
	EXPECT_TRUE(Level::DoesSaveFileHasPremiumLand("Level_Home"));
	// From here on the save has the new rows, and a second move would shift everything by another
	// ten.
	std::string moved = Journey::TextOf(*HwSaveLoad::LoadLevelData("Level_Home"));
	journey.Enter("Level_Home");
	EXPECT_EQ(Journey::Record(), moved) << "not moved again";
}

TEST_F(Road, ALevelThatCannotBeLoadedLeadsBackAndTheNextOneIsSound) {
	Journey journey;
	journey.LeaveForMap();
	// Static because the level table keeps its address after the test has ended.
	static LevelData broken;
	broken.LevelID = "Level_Broken";
	LevelDataManager::LevelData.Add("Level_Broken", &broken);
	// The missing map has to come first, since the resource added in the second round stays.
	for (bool hasMap : {false, true}) {
		SCOPED_TRACE(hasMap ? "broken" : "missing");
		if (hasMap)
			engine::Resources::Add("text", std::make_unique<engine::TextResource>("Levels/Level_Broken", "<map>"));
		// Gives the level a save of its own, so that there is something to be removed when loading
		// fails. The first level's save must stay.
		HwSaveLoad::SaveLevelData(HwSaveLoad::LoadLevelData(FIRST_LEVEL), "Level_Broken");
		journey.Reports();
		// The player has 3 after paying 2 for the entry. A level that fails to load gives the
		// price back, which makes 5.
		Currencies::SetEnergy(3);
		WorldMapManager::EnergyOfEntry = 2;
		journey.Enter("Level_Broken");
		EXPECT_TRUE(Journey::Wait([] { return Journey::Place() == "map"; }));
		journey.Arrive();
		EXPECT_EQ(Currencies::Energy(), 5);
		EXPECT_THAT(journey.Reports(),
					Contains(HasSubstr("Error when loading level: Level_Broken. Returning to world map.")));
		EXPECT_FALSE(Level::LevelSaveFileExists("Level_Broken"));
		EXPECT_TRUE(Level::LevelSaveFileExists(FIRST_LEVEL));

		journey.Enter(FIRST_LEVEL);
		ASSERT_EQ(Journey::Place(), FIRST_LEVEL);
		// The failed loading must not leave progress locked or an earlier board in place, or the
		// sound level would suffer for it.
		EXPECT_TRUE(GoalManager::ProgressAllowed());
		EXPECT_EQ(Board::Instance()->m_ownerLevel, Journey::Current());
		journey.LeaveForMap();
	}
}

TEST_F(Road, ThingsOfKindsThatAreGoneAreNotLost) {
	Journey journey;
	journey.Run(1);
	ASSERT_TRUE(Journey::Put("Green_Tree_1") && Journey::Put("Dreamflower_2"));
	journey.Run(1);
	journey.LeaveForMap();
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(FIRST_LEVEL);
	for (auto &object : save->m_drawnObjectsData) {
		// Comes before the renaming, as it looks for the old name. Without a size the flower can't
		// be given cells, so it is expected inside loot instead, while the tree gets a
		// placeholder.
		if (object->m_prefabName == "Dreamflower_2")
			object->m_widthInTiles = object->m_heightInTiles = 0;
		if (object->m_prefabName == "Green_Tree_1" || object->m_prefabName == "Dreamflower_2")
			object->m_prefabName = "Gone_" + object->m_prefabName;
		// Drops the link to the known kind, so that only the unknown name is left to go by.
		object->SetDefinition(nullptr);
	}
	HwSaveLoad::SaveLevelData(save, FIRST_LEVEL);

	// The same after each visit.
	for (int visit = 0; visit < 2; visit++) {
		// The second visit loads what the first one saved, so placeholders and loot must
		// themselves keep the old names when stored.
		journey.Enter(FIRST_LEVEL);
		journey.Run(1);
		int placeholders = 0, kept = 0;
		for (Ref<DrawnObject> object : DrawnObject::GetAllDrawnObjects()) {
			placeholders += object->IsTemporary && object->PrefabName == "Gone_Green_Tree_1";
			if (object->HasCustomLoot())
				for (const auto &inside : object->CustomLootBundle()->InstanceLoot)
					kept += inside->m_prefabName == "Gone_Dreamflower_2";
		}
		// At least one, because each Green_Tree_1 in the save was renamed, including those the
		// level may have had already. The flower must turn up exactly once.
		EXPECT_GE(placeholders, 1);
		EXPECT_EQ(kept, 1);
		journey.LeaveForMap();
	}
}

TEST_F(Road, KilledInALevelThePlayerIsBackInItAtTheNextStart) {
	std::string saved = Live([] {
		Journey journey;
		journey.Run(1);
		Journey::Put("Green_Tree_1");
		Journey::Put("Dreamflower_2");
		journey.Run(1);
		// The record is told right after saving and flushing, with no time run in between, so it
		// matches what the next start finds.
		HwSaveLoad::AutoSaveLevel();
		HwSyncManager::Instance->Flush(nullptr);
		Tell(Journey::Record());
	});
	// Makes sure that the first run came far enough to tell its record, before anything is
	// compared with it.
	ASSERT_THAT(saved, HasSubstr("Dreamflower_2"));

	Journey journey;
	EXPECT_EQ(Journey::Place(), FIRST_LEVEL);
	// Being killed is not an exit, so it must not be counted as one.
	EXPECT_EQ(Row(FIRST_LEVEL).TimesExitedWithoutEnd, 0);
	EXPECT_EQ(Journey::Record(), saved);
}

// What sleeps in the camp wakes with what the player has, and the statues on the way open the fog.
TEST_F(Road, WhoeverMergesWhatTheyCanWakesTheCamp) {
	Journey journey;
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	journey.Run(1);
	size_t land = Board::Instance()->AllCells.size();
	// With power to begin with, fog could open without the merges that this test is about.
	EXPECT_EQ(DrawnObject::TotalDragonPower, 0) << "no fog opens by itself";
	Merger player;
	// Stops early if Play finds nothing more to do.
	for (int moves = 0; moves < 100 && player.Play(); moves++) {
	}
	EXPECT_GT(Board::Instance()->LivingCells.size(), 150u);
	EXPECT_GT(Board::Instance()->AllCells.size(), land) << "what lay under the fog";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Road, WhoeverAlsoTapsAndCarriesKeysFillsThePurseAndMakesALargerStore) {
	Journey journey({.place = "Level_Home"});
	journey.Run(1);
	Merger::ReadTips();
	journey.Run(5);
	TakePicture("camp-before-play");
	int cap = Currencies::CurrencyCaps[CurrencyID::Emblems];
	// The two goals are independent, so play goes on until both the purse is full and the land
	// behind the key is open.
	auto isDone = [] { return Currencies::IsFull(CurrencyID::Emblems) && CloudDungeon::IsUnlocked(FogGroupID::Key_A); };
	Merger player;
	for (int moves = 0; moves < 900 && !isDone(); moves++) {
		if (player.Play())
			continue;
		// With nothing left to do they wait for what grows back, and try everything again.
		journey.Run(30, 0.2f);
		// A new Merger forgets what was in vain, so things that have refilled since are tapped
		// again. Waiting uses up one of the 900 moves.
		player = {};
	}
	TakePicture("camp-after-play");
	EXPECT_TRUE(Currencies::IsFull(CurrencyID::Emblems)) << TextOnScreen();
	// The limit itself must have grown, so the full purse above is the larger one and not the one
	// the player began with.
	EXPECT_GT(Currencies::CurrencyCaps[CurrencyID::Emblems], cap);
	EXPECT_TRUE(CloudDungeon::IsUnlocked(FogGroupID::Key_A));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Nothing but a finger, from the first start of the game to the level that opens the camp and one more.
TEST_F(Road, TheFirstLevelsAreWonOneAfterAnother) {
	Journey journey;
	int stars = 0;
	// The order matters: each win opens the way on, and the total of stars is checked after each
	// level.
	for (const char *id : {"Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4", "Level_Grasslands_1",
						   "Level_Grasslands_2", "Level_Grasslands_3"}) {
		SCOPED_TRACE(id);
		if (Journey::Place() != id)
			journey.Enter(id);
		journey.Run(1);
		EXPECT_EQ(DrawnObject::TotalDragonPower, 0) << "no fog opens by what an earlier level held";
		Wayfarer(Wayfarer::Manner::Careful).Play(8 * 60);
		// Leaving the win screen makes sense only after a win, so a level that isn't won in the
		// time given ends the test here.
		ASSERT_EQ(Journey::Current()->State(), LevelStateID::Complete);
		ASSERT_TRUE(Merger::LeaveWinScreen());
		journey.Arrive();
		EXPECT_EQ(Row(id).TimesWon, 1);
		// The sum is raised within the check, which evaluates it once: 3 after the first level, 6
		// after the second and 21 after the seventh.
		EXPECT_EQ(LevelDataManager::TotalStarsEarned(), stars += 3);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
