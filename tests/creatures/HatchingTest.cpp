// Eggs merge into dragons, and dragons into greater ones.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/graphics/Camera.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "support/Dragons.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Moves.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// The player merges what there is until so many of that kind are on the board.
bool MergeUntil(const std::string &kind, size_t count = 1) {
	// A turn without a possible merge is spent on waiting a second, so that things on their way
	// can come to rest. Such turns count toward the 40 as well, which keeps the loop finite. The
	// count is taken once more at the end, as the last move may have been the one that did it.
	Merger merger;
	for (int move = 0; move < 40 && ThingsOf(kind).size() < count; move++)
		if (!merger.Play())
			Journey::Run(1);
	return ThingsOf(kind).size() >= count;
}

TEST(Hatching, ThreeEggsGiveADragonWhichStaysWithItsLevel) {
	Journey journey({.tips = false});
	journey.Run(4);
	TakePicture("first-eggs");
	std::vector<Ref<DrawnObject>> eggs = ThingsOf("Dragon_Crimson_0");
	ASSERT_THAT(eggs, SizeIs(3));
	// Sorted by the size of the group each egg lies in, so the first is the most alone and the
	// last is in the largest group. Carrying the one to the other brings all three together when
	// two already touch.
	std::ranges::sort(eggs, {}, [](Ref<DrawnObject> egg) { return Moves::GroupOf(egg).size(); });
	Moves::Carry(eggs.front(), eggs.back()->Position2D());
	ASSERT_TRUE(journey.Wait([] { return !Monster::Monsters.empty(); }, 5));
	TakePicture("hatched");
	EXPECT_EQ(Monster::Monsters.at(0)->FirstName, "") << "no level is won yet";
	EXPECT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), 0);

	journey.LeaveForMap();
	journey.Enter("Level_Start_1");
	// Nothing is in the player's own collection yet, so the dragon can be here again only because
	// the level itself kept it.
	EXPECT_THAT(Monster::ActiveMonsters, SizeIs(1));
	EXPECT_EQ(DrawnObject::TotalDragonPower, 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Hatching, TheFirstDragonStaysInSightWhereverItWanders) {
	for (int width : {960, 1280, 1680})
		LiveOn(std::to_string(width), [=] {
			Journey journey({.width = width, .tips = false});
			journey.Run(1);
			// The height of the purse on the screen with a margin of 24 below it. Screen heights
			// grow upward, so whatever is in sight under the bar has a smaller y.
			const float bars = OnScreen(Shown("Purse/Energy")).y - 24;
			Ref<Board> board = Board::Instance();
			for (int x = 1; x < board->m_widthInCells; x++)
				for (int y = 1; y < board->m_heightInCells; y++) {
					// The dragon's head is above the point where it stands, so that is what must
					// stay below the bar.
					constexpr engine::Vec2 HEAD = {0, 0.9f};
					engine::Vec2 place = Board::MapGridToWorld(float(x), float(y)) + HEAD;
					EXPECT_LT(engine::Camera::Main()->WorldToScreen(engine::Vec3(place)).y, bars) << x << " " << y;
				}
		});
}

TEST(Hatching, TheCampBeginsWithoutPowerButWithAllThatAFirstDragonNeeds) {
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(4);
	TakePicture("camp");
	EXPECT_EQ(DrawnObject::TotalDragonPower, 0);
	for (auto [kind, count] : {std::pair{"MonsterHouse_1", 1}, {"Dragon_Rock_0", 3}, {"Dragon_Rock_Nest", 2}})
		EXPECT_THAT(ThingsOf(kind), SizeIs(count)) << kind;

	// The nests and the monument are counted only after each foggy area has been cleared and 20
	// seconds have passed.
	for (Ref<Component_FogArea> area : Board::Instance()->m_fogMap->FogAreas.Values())
		area->Unfog();
	journey.Run(20);
	EXPECT_THAT(ThingsOf("Monument_1"), SizeIs(1));
	for (std::string breed : {"Crimson", "Grass", "Sharp", "Butterfly", "Pegasus", "Moon"})
		EXPECT_THAT(ThingsOf("Dragon_" + breed + "_Nest"), SizeIs(1)) << breed;
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Hatching, TheFirstOfTheCampWorkLongerAndTheBarSaysSo) {
	EmptyCamp camp;
	std::vector<int> actions;
	for (int i = 0; i < 3; i++)
		actions.push_back(Hatch()->m_workCapacityLeft);
	// A hatchling has 3 actions of its own, so the extra ones are 8, 7 and 6, one fewer with each
	// birth.
	EXPECT_THAT(actions, ElementsAre(11, 10, 9));
	// A save in the frame of its birth has it whole.
	Ref<Monster> last = Monster::Monsters.back();
	EXPECT_THAT(last->FirstName, testing::StartsWith("\"")) << "a level is won";
	// Read without running a frame after the hatching, so the record must be complete, extra
	// actions included, as soon as the dragon is there.
	EXPECT_EQ(OwnedMonsterManager::GetSaveData()->OwnedMonsters[last->GUID()]->m_monsterData.m_workCapacityLeft, 9);

	// Keeps the dragons from going off to work, which would move the one to be tapped and use up
	// its actions.
	Monster::Cheat_AllAutonomyOn = false;
	last->SetRootPosition(last->Position2D() + engine::Vec2(0.3f, 0.3f));
	TapThing(last);
	camp.Run(1);
	TakePicture("dragon-bar");
	EXPECT_THAT(TextOnScreen(), HasSubstr("Actions left: 9/3. Eager"));
	EXPECT_EQ(last->Definition->InfoPanelHeadlineText(), "Crimson Hatchling - Level 1");

	Ref<Monster> builder = Hatch("Dragon_Rock_3_Root");
	EXPECT_EQ(builder->m_workCapacityLeft, 8) << "only hatchlings get more";
	EXPECT_EQ(builder->Definition->InfoPanelHeadlineText(), "Rock Dragon - Level 3 (Builder)");
	// The extra goes on from 6 to 5, so the builder hatched in between has not used up a step of
	// it.
	EXPECT_EQ(Hatch()->m_workCapacityLeft, 3 + 5);
	Hatch("Dragon_Sharp_2_Root");
	for (const char *level : {"Start_2", "Start_3", "Start_4", "Grasslands_1", "Grasslands_2"})
		LevelDataManager::Get(std::string("Level_") + level)->TimesWon = 1;
	camp.LeaveForMap();
	camp.Run(2);
	WorldMapManager::Instance()->LevelClicked("Level_Home");
	camp.Run(2);
	TakePicture("strongest-on-the-map");
	const SaveData_HomeStats &stats = *LevelDataManager::LevelData["Level_Home"]->HomeStats;
	// Ordered by level, 3 before 2 before 1, and not by birth: the hatchlings came first, and only
	// one of them has a place left.
	EXPECT_THAT((std::vector{stats.m_bestDragon1, stats.m_bestDragon2, stats.m_bestDragon3}),
				ElementsAre("Dragon_Rock_3_Root", "Dragon_Sharp_2_Root", HATCHLING));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Hatching, AMergePassesOnTheLeadersNameAndGrownCrimsonLeadToTheElder) {
	EmptyCamp camp;
	Monster::Cheat_AllAutonomyOn = false;
	std::vector<Ref<Monster>> three{Hatch(), Hatch(), Hatch()};
	three.back()->FirstName = "\"Pip\"";
	MergeDragons(three);
	ASSERT_THAT(Monster::Monsters, SizeIs(1));
	Ref<Monster> youngster = Monster::Monsters.front();
	EXPECT_EQ(youngster->Definition->PrefabName, "Dragon_Crimson_2_Root");
	EXPECT_EQ(youngster->FirstName, "\"Pip\"");
	// The three records have made way for a single one. If the merged dragons stayed in the
	// collection, they would be saved along with the youngster.
	EXPECT_THAT(OwnedMonsterManager::GetSaveData()->OwnedMonsters.Keys(), ElementsAre(youngster->GUID()));

	camp.Enter("Level_Start_2");
	ClearBoard();
	camp.Run(8);
	// Cleared a second time, for things may have come onto the board during the 8 seconds, and
	// they could get in the way of the merge.
	ClearBoard();
	MergeDragons({Hatch("Dragon_Crimson_4_Root"), Hatch("Dragon_Crimson_4_Root"), Hatch("Dragon_Crimson_4_Root")});
	ASSERT_THAT(ThingsOf("Dragon_Crimson_Elder_Nest"), SizeIs(1));
	for (int egg = 0; egg < 3; egg++) {
		// Each tap brings out one egg. The nest is looked up anew for every tap and must last
		// until the third, since at(0) throws when there is none.
		ThingsOf("Dragon_Crimson_Elder_Nest").at(0)->TriggerTapBehavior();
		camp.Run(1);
	}
	// From here the merging player does the rest, joining the eggs from the nest until the grown
	// elder stands on the board.
	EXPECT_TRUE(MergeUntil("Dragon_Crimson_Elder_7_Root"));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

} // namespace
