// Board objects from their first frame to their last, on drawn boards.
#include "board/behaviours/LootOrb.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/random/Random.h"
#include "level/Level.h"
#include "save/records/SaveData_DrawnObject.h"
#include "support/DrawnBoard.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Checks how board objects are numbered and listed, moved, replaced, packed into loot orbs and
// removed. Tests draw a board as text, place or create objects, run frames, and then compare
// positions, states, the board's text and its collected reports with exact expectations. Much
// happens only on an object's first frame, such as getting a number, joining the lists and
// counting toward points or dragon power, so a run of one frame often stands between setup and
// check. The lists and totals are static and shared by all objects, so exact counts hold only when
// nothing is left over from earlier boards.
size_t ListedObjects() {
	// This counts entries, not objects: something that is both stealable and breakable adds one
	// for each list that holds it, besides its entry in the number map.
	size_t count = DrawnObject::Harvestables.size() + DrawnObject::OffGridObjects.size() +
				   DrawnObject::Stealables.size() + DrawnObject::EnemyBreakables.size() +
				   DrawnObject::LivingDragonBreakables.size() + DrawnObject::GuidMap.Count();
	for (auto &[kind, list] : DrawnObject::DrawnObjectLists)
		count += list.size();
	// An object with two categories is in two of these lists and so adds two.
	for (auto &[category, list] : DrawnObject::CategoryObjects)
		count += list.size();
	return count;
}

// Returns the names in the order the bundle holds them, which the tests rely on. The bundle is
// used unchecked, so pass only an object that has one.
std::vector<std::string> ItemsIn(Ref<DrawnObject> orb) {
	std::vector<std::string> items;
	for (engine::Def<MatchObjectDefinition> kind : orb->CustomLootBundle()->Kinds())
		items.push_back(kind->PrefabName);
	return items;
}

const char *const ORB = "Loot_Orb_1_Root";
// Two kinds with nothing but a name, for tests in which only the place or the number of objects
// matters.
const DrawnBoard::Tables A_AND_B{.objects = "Prefab\na\nb\n"};

} // namespace

// ---- Places ----

TEST(Swoop, CoversAnEighthOfTheRestInASixtiethOfASecond) {
	// At 60 frames a second an eighth of the rest goes each frame: after 5 frames 1 - 0.875^5 =
	// 0.49 is covered, after 17 frames 0.90. At 30 the share is a quarter, which gives 0.58 after
	// 3 frames and 0.92 after 9; at 120 it is a sixteenth. The tolerances below leave room for
	// these differences between frame rates.
	struct {
		int framesPerSecond;
		int halfWay;
		int mostOfIt;
	} cases[] = {{30, 3, 9}, {60, 5, 17}, {120, 10, 34}};
	for (auto &frames : cases) {
		SCOPED_TRACE(frames.framesPerSecond);
		DrawnBoard board("a . . . . . . . .\n");
		float seconds = 1 / float(frames.framesPerSecond);
		board.Run(2);
		Ref<DrawnObject> thing = board.Thing(0, 0);
		engine::Vec2 start = thing->Position2D();
		Globals::SwoopDropToMetaCell(thing, MetaCell(8, 0, 1, 1), start);
		EXPECT_EQ(board.Text(), Drawing(". . . . . . . . a\n")) << "the place is its own at once";
		engine::Vec2 goal = thing->m_metaCell.Center;
		// The share of the straight way that is done, from 0 at the start to 1 at the centre of
		// the new place.
		auto covered = [&] { return engine::Distance(start, thing->Position2D()) / engine::Distance(start, goal); };

		board.Run(frames.halfWay, seconds);
		EXPECT_NEAR(covered(), 0.5f, 0.08f);
		// The second count is a total from the start, so only the frames still missing are run.
		board.Run(frames.mostOfIt - frames.halfWay, seconds);
		EXPECT_NEAR(covered(), 0.9f, 0.03f);
		EXPECT_EQ(thing->State(), MatchStateID::SwoopingToCell);
		// One more second. Taking a share of the rest would only creep nearer, so the exact
		// comparison below asks that the swoop end by landing on the goal.
		board.Run(frames.framesPerSecond, seconds);
		EXPECT_EQ(thing->Position2D(), goal);
		EXPECT_TRUE(thing->Idle());
		EXPECT_FALSE(thing->Enabled()) << "what rests gets no frame steps";
	}
}

TEST(Swoop, ALongFrameArrivesAtOnce) {
	DrawnBoard board("a . . . . .\n");
	board.Run(2);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	Globals::SwoopDropToMetaCell(thing, MetaCell(5, 0, 1, 1), thing->Position2D());
	// 2/15 of a second is eight sixtieths. The share grows in proportion to the frame's time, so
	// eight eighths are the whole way, and a single frame must land without overshooting.
	board.Run(1, 2 / 15.0f);
	EXPECT_EQ(thing->Position2D(), thing->m_metaCell.Center);
	EXPECT_EQ(thing->Z(), thing->Y()) << "it is drawn in the depth of its new place";
	EXPECT_TRUE(thing->Idle());
}

TEST(Swoop, AnArrowShowsEachPlaceThatWasChosen) {
	DrawnBoard board(". . .\n", {.objects = "Prefab | Off-Grid\n"
											"o | x\n"
											"GreenDownArrow_Root | x\n"});
	Ref<DrawnObject> object = DrawnObject::Create("o");
	// The second place is chosen after the object has reached the first, so the arrow has to come
	// back for a new goal and not only show once.
	for (int x : {2, 1}) {
		engine::Vec2 place = board.At(x, 0)->Center();
		object->SwoopOffGridTo(place.x, place.y, true, true);
		// Three frames are enough for the arrow to stand at the chosen place and grow past half
		// its size. The object itself gets 120 more frames to arrive.
		board.Run(3);
		EXPECT_EQ(object->m_greenDownArrow->Position2D(), place);
		EXPECT_GT(object->m_greenDownArrow->Object()->LocalScale().x, 0.5f);
		board.Run(120);
		EXPECT_EQ(object->Position2D(), place);
	}
}

TEST(Position, RubberBandsAndTheNearest) {
	DrawnBoard board("a . b . . . c\n");
	board.Run(1);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	// The farther object comes first in the list, six cells away against two, so taking the first
	// entry would fail.
	EXPECT_EQ(thing->GetClosest({board.Thing(6, 0), board.Thing(2, 0)}), board.Thing(2, 0));
	EXPECT_FALSE(thing->GetClosest({}));

	thing->SetRootPosition(0, 0);
	// Half of the way from 0 to 8 is 4. The limit of 1000 is far too high to matter here.
	thing->MoveRootToward_WithRubberBand({8, 0}, 0.5f, 1000);
	EXPECT_FLOAT_EQ(thing->X(), 4);
	// Half of the remaining 4 would be 2, but the limit of 6 holds the step to 0.1, which fits 6
	// units a second over a frame of a sixtieth.
	thing->MoveRootToward_WithRubberBand({8, 0}, 0.5f, 6);
	EXPECT_NEAR(thing->X(), 4.1f, 1e-4f);
	// A coordinate that is not a number becomes 0, while the valid one beside it is kept.
	thing->SetRootPosition(engine::Vec2{NAN, 2});
	EXPECT_EQ(thing->Position2D(), (engine::Vec2{0, 2}));
}

// ---- Numbers and lists ----

TEST(Registries, NumbersAreNeverGivenTwice) {
	DrawnBoard board(". . . . . . . .\n", A_AND_B);
	Ref<DrawnObject> first = board.Put("a", 0, 0);
	Ref<DrawnObject> second = board.Put("a", 1, 0);
	// Placing an object doesn't number it yet. The first frame does, in the order in which the two
	// were put down.
	EXPECT_EQ(first->GUID(), DrawnObject::k_NO_GUID);
	board.Run(1);
	EXPECT_EQ(second->GUID(), first->GUID() + 1);
	EXPECT_EQ(DrawnObject::TryGetFromGuidMap(first->GUID()), first);

	auto record = DrawnObject::Create_SaveData(DrawnBoard::Kind("b"));
	// Uses one record again and again with another number in it. The number is read without
	// running a frame, so a loaded object must have it at once, unlike a new one.
	auto load = [&](uint64_t guid) {
		record->m_guid = guid;
		Ref<DrawnObject> object = DrawnObject::LoadFromSave_Entity(record, false);
		Globals::JumpDropToFreeMetaCell(object);
		return object->GUID();
	};
	EXPECT_EQ(load(50), 50u);
	EXPECT_EQ(load(90), 90u);
	// Loading a number moves the counter past it: after 90 the next free one is 91. The second
	// record with 90 therefore gets 91 instead of sharing a number.
	EXPECT_EQ(DrawnObject::s_guidCounter, 91u);
	// Two records of the same object.
	EXPECT_EQ(load(90), 91u);
	// An unknown number gives an empty reference and a report, not a failure.
	EXPECT_FALSE(DrawnObject::TryGetFromGuidMap(12345));
	EXPECT_THAT(board.Reports(), Contains(HasSubstr("based on GUID: 12345")));
}

TEST(Registries, WhoGoesLeavesAllLists) {
	DrawnBoard board(
		"a b c .\n",
		{.objects =
			 "Prefab | Categories | Can Steal | Break: Breaks Into | Enemy Breakable | Dragon Breakable | Off-Grid\n"
			 "a      | Eggs, Wood | x         | b                  | x               | x                |\n"
			 "b      |            |           |                    |                 |                  |\n"
			 "c      | Eggs       |           |                    |                 |                  |\n"
			 "f      | Wood       |           | b                  |                 | x                | x\n"});
	// Reads the reports that building this board may have left, so that the check at the end is
	// about what follows.
	board.Reports();
	int destroyed = 0;
	// Counts announcements of destroyed objects, to be compared with the number of objects that
	// went.
	auto listener = DrawnObject::OnObjectDestroy.Add([&](const Ref<DrawnObject> &) { destroyed++; });
	board.Run(1);
	Ref<DrawnObject> free = DrawnObject::Create("f");
	free->SetRootPosition(board.At(3, 0)->Center());
	board.Run(1);
	// By number and kind; by category; for thieves, enemies, dragons; off the grid.
	EXPECT_EQ(ListedObjects(), 4u + 4 + 4 + 1 + 1 + 2 + 1);
	EXPECT_EQ(DrawnObject::GetObjectCountOfType(DrawnBoard::Kind("a")), 1);

	// What is gone before its first frame was never there.
	Ref<DrawnObject> unborn = board.Put("a", 3, 0);
	// It never had a first frame, so it was in no list and its end is not announced.
	unborn->DestroyDrawnObject();
	board.Run(1);
	EXPECT_FALSE(unborn);
	EXPECT_EQ(destroyed, 0);

	for (Ref<DrawnObject> object : {board.Thing(0, 0), board.Thing(1, 0), free}) {
		object->DestroyDrawnObject(DeathReasonID::Sold);
		// Again: that changes nothing.
		object->DestroyDrawnObject(DeathReasonID::Sold);
		EXPECT_TRUE(object) << "until the frame ends it can be read";
	}
	// The fourth object goes by the immediate way, which is expected to clear the lists just as
	// well.
	board.Thing(2, 0)->DestroyDrawnObject_Immediate();
	board.Run(1);
	// Four objects are gone but three are announced: the repeated calls add nothing, and neither
	// does the immediate removal.
	EXPECT_EQ(destroyed, 3);
	EXPECT_EQ(ListedObjects(), 0u);
	EXPECT_EQ(board.Text(), Drawing(". . . .\n"));
	EXPECT_THAT(board.Reports(), IsEmpty());
	// The event is static and the listener refers to a local counter, so it has to be taken off
	// before this test returns.
	DrawnObject::OnObjectDestroy.Remove(listener);
}

TEST(Registries, DeadLandTakesHoldAndLetsGo) {
	DrawnBoard board("a .\n",
					 {.objects = "Prefab | Break: Breaks Into | Enemy Breakable | Dragon Breakable\na | b | | x\n"});
	board.Run(1);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	EXPECT_EQ(DrawnObject::LivingDragonBreakables.size(), 1u);
	// The object leaves the dragons' list in the same call, with no frame in between. After
	// healing, two frames are run before it must be back.
	board.At(0, 0)->MakeDead(2);
	EXPECT_TRUE(thing->Dead());
	EXPECT_FALSE(thing->IsInASelectableState());
	EXPECT_EQ(DrawnObject::LivingDragonBreakables.size(), 0u);
	board.At(0, 0)->TryInstantHeal();
	board.Run(2);
	EXPECT_FALSE(thing->Dead());
	EXPECT_TRUE(thing->IsInADraggableState());
	EXPECT_EQ(DrawnObject::LivingDragonBreakables.size(), 1u);
}

// ---- The end ----

TEST(ObjectEnd, LeavesLootForWhatRanOutAlone) {
	// Only the first case has a lifetime, and both ends of its range are 0.5, so no random draw
	// can change when it ends. The others are told to die for the given reason.
	struct {
		const char *what;
		const char *lifetime;
		DeathReasonID reason;
		const char *left;
	} cases[] = {
		{"its time is up", "0.5,0.5", DeathReasonID::None, "b"},
		{"tapped empty", "", DeathReasonID::Tapped, "b"},
		{"harvested", "", DeathReasonID::HarvestedAway, "b"},
		{"sold", "", DeathReasonID::SoldOrTrashed, "."},
	};
	for (auto &end : cases) {
		SCOPED_TRACE(end.what);
		DrawnBoard board("a . .\n"
						 "# # .\n"
						 "# # .\n",
						 {.objects = "Prefab | Lifetime Range | Lifetime / Tap / Harvest: On Die\n"
									 "a      | " +
									 std::string(end.lifetime) +
									 " | b\n"
									 "b | |\n"});
		board.Run(1);
		// Rows count from the bottom, so the top row of this drawing is 2.
		Ref<DrawnObject> thing = board.Thing(0, 2);
		if (end.reason != DeathReasonID::None)
			EXPECT_TRUE(thing->TrySetToSetToDying(end.reason));
		board.Run(20);
		EXPECT_TRUE(thing) << "it still shrinks";
		board.Run(80);
		EXPECT_FALSE(thing);
		// The first character of the text is the top left cell, where the object stood. Loot has
		// to lie there, except after a sale, which leaves the cell free.
		EXPECT_EQ(board.Text().substr(0, 1), end.left);
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(ObjectEnd, AReplacementTakesThePlace) {
	const DrawnBoard::Tables sizes{.objects = "Prefab | W | H\n"
											  "L      | 2 | 2\n"
											  "s      | 1 | 1\n"
											  "t      | 1 | 1\n"};
	// L covers the two lower rows of the first two columns, with its lower left corner at 0, 0.
	// The s stands right above it, and the two columns on the right are free.
	DrawnBoard board("s . . .\n"
					 "+ + . .\n"
					 "L + . .\n",
					 sizes);
	board.Run(1);
	// With the same footprint the new object takes over the cell at once, without a frame. The
	// last argument is what marks it as just built.
	Ref<DrawnObject> same = board.Thing(0, 2)->DestroyAndReplaceWith(DrawnBoard::Kind("t"), true);
	EXPECT_TRUE(same->m_justBuilt);
	EXPECT_EQ(board.Thing(0, 2), same);
	EXPECT_THAT(board.Reports(), IsEmpty());

	// A larger one is placed like what a merge makes.
	board.Run(1);
	// Two by two can't fit at the old place, with L below and the board's edge above. The object
	// has to move to the free columns on the right, and the change in size is reported.
	Ref<DrawnObject> large = same->DestroyAndReplaceWith(DrawnBoard::Kind("L"), false);
	board.Run(60);
	EXPECT_FALSE(same);
	EXPECT_EQ(large->m_metaCell.Area(), 4);
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("larger grid footprint")));

	// Going smaller needs no search: the new object must lie within the columns that L covered, so
	// its left index is 0 or 1.
	Ref<DrawnObject> small = board.Thing(0, 0)->DestroyAndReplaceWith(DrawnBoard::Kind("s"), false);
	ASSERT_TRUE(small);
	EXPECT_EQ(small->m_metaCell.Area(), 1);
	EXPECT_LT(small->m_metaCell.m_xCellIndexLowerLeft, 2);
}

TEST(ObjectLife, ShrinksAsItIsUsedUp) {
	DrawnBoard board(
		"a . .\n",
		{.objects = "Prefab | On Tap: Create | On Tap: Num Taps | On Tap: Shrink\na | b | 4 | x\nb | | |\n"});
	board.Run(1);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	EXPECT_EQ(thing->m_tapsLeft, 4);
	// The size falls evenly from 1 with all taps left to 0.5 with none: 2 of 4 left gives 0.5 +
	// 0.5 * 2 / 4 = 0.75.
	for (auto [left, size] : {std::pair(4, 1.0f), {2, 0.75f}, {0, 0.5f}}) {
		thing->m_tapsLeft = left;
		thing->RefreshShrinkScaleFromTapOrHarvest();
		EXPECT_FLOAT_EQ(thing->m_restingScale.x, left == 0 ? 0.5f : size);
	}
}

// ---- Creation ----

TEST(Creation, WhatHasNoRoomWaitsInAnOrb) {
	DrawnBoard board("a a a\n"
					 "a . .\n",
					 A_AND_B);
	board.Run(1);
	// Two cells are still free, yet b isn't put into either of them but arrives inside an orb.
	Ref<DrawnObject> orb = DrawnObject::CreateAtPointAndSwoopToFreeCell("b", board.At(0, 0)->Center());
	EXPECT_EQ(orb->Definition->PrefabName, ORB);
	EXPECT_THAT(ItemsIn(orb), ElementsAre("b"));
	EXPECT_TRUE(orb->m_metaCell) << "the last free cells are for orbs";

	// The next one joins it.
	EXPECT_EQ(DrawnObject::CreateAtPointAndSwoopToFreeCell("a", {}, orb->Get<LootOrb>(), nullptr, false), orb);
	EXPECT_THAT(ItemsIn(orb), ElementsAre("b", "a"));

	// The same request with and without leave to use an orb. Without it, the one cell left is not
	// given away and the result is empty, with no report. With it, a second orb takes that cell.
	auto inFreeCell = [&](const char *kind, bool allowOrb) {
		return DrawnObject::CreateInFreeCell(kind, nullptr, false, allowOrb, true, {});
	};
	EXPECT_FALSE(inFreeCell("b", false));
	Ref<DrawnObject> second = inFreeCell("b", true);
	EXPECT_THAT(ItemsIn(second), ElementsAre("b"));
	EXPECT_EQ(board.Text(), Drawing("a a a\n"
									"a Loot_Orb_1_Root Loot_Orb_1_Root\n"));
	EXPECT_THAT(board.Reports(), IsEmpty());
	// Here an unknown kind is refused and reported, even though orbs are allowed.
	EXPECT_FALSE(inFreeCell("Unheard of", true));
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("Unheard of")));
}

TEST(Creation, WhatCantBeMadeWaitsInAnOrb) {
	DrawnBoard board(". . . .\n", {.objects = "Prefab\nLEVEL_EGG\n"});
	for (const char *kind : {"LEVEL_EGG", "Unheard of"}) {
		Ref<DrawnObject> orb = DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, {});
		ASSERT_TRUE(orb) << kind;
		// Reads the raw names, since an unknown kind has no definition to look up. The orb keeps
		// exactly what was asked for, so nothing is lost.
		EXPECT_THAT(orb->CustomLootBundle()->PrefabLoot, ElementsAre(kind));
	}
	EXPECT_FALSE(DrawnObject::Create("Unheard of"));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Creation, TheEggOfTheLevel) {
	const DrawnBoard::Tables kinds{.objects =
									   "Prefab | Level Egg Home Proxy | LEHP_T2 | Egg Proxy - Min DP | Categories\n"
									   "LEVEL_EGG        |   |   |    |\n"
									   "Dragon_Crimson_0 |   |   |    |\n"
									   "e                | P | Q | 10 |\n"
									   "n                |   |   |    | NotInEvents\n"
									   "P                |   |   |    |\n"
									   "Q                |   |   |    |\n"
									   "r                |   |   |    |\n",
								   .lootTables = "Loot Table Name | Default Item\nLoot_HomeEggProxyBelowMinDP | r\n"};
	// With a home egg the minimum power is 10: at 9 the loot table gives r, at 15 even a low draw
	// gives P, and at 20 a low draw gives Q while a high one still gives P. In the event both the
	// level's egg and the kind barred from events turn into r, whatever the power.
	struct {
		const char *asked;
		const char *levelEgg;
		bool isHome;
		EventTypeID event;
		int power;
		double draw;
		const char *expected;
	} cases[] = {
		{"LEVEL_EGG", "", false, EventTypeID::NONE, 0, 0.9, "Dragon_Crimson_0"},
		{"LEVEL_EGG", "e", false, EventTypeID::NONE, 0, 0.9, "e"},
		{"LEVEL_EGG", "e", true, EventTypeID::NONE, 9, 0.9, "r"},
		{"LEVEL_EGG", "e", true, EventTypeID::NONE, 15, 0.1, "P"},
		{"LEVEL_EGG", "e", true, EventTypeID::NONE, 20, 0.1, "Q"},
		{"LEVEL_EGG", "e", true, EventTypeID::NONE, 20, 0.9, "P"},
		{"LEVEL_EGG", "e", false, EventTypeID::Type1_ResourceCollection, 99, 0.1, "r"},
		{"n", "", false, EventTypeID::Type1_ResourceCollection, 0, 0.9, "r"},
		{"n", "", true, EventTypeID::NONE, 0, 0.9, "n"},
	};
	DrawnBoard board(". .\n", kinds);
	for (auto &egg : cases) {
		// Area, event, egg names and power are set anew for each case before creation, as one
		// board serves them all.
		board.levelData.IsAHomeArea = egg.isHome;
		board.levelData.EventType = egg.event;
		board->LevelEggPrefabNames.clear();
		if (*egg.levelEgg)
			board->LevelEggPrefabNames.push_back(egg.levelEgg);
		DrawnObject::TotalDragonPower = egg.power;
		// Cases with a level egg get a leading 0 and then their own value twice, so that the draws
		// after the first agree. The others queue none.
		engine::Random::SetNextDraws(*egg.levelEgg ? std::vector{0.0, egg.draw, egg.draw} : std::vector<double>{});
		Ref<DrawnObject> made = DrawnObject::Create(egg.asked);
		ASSERT_TRUE(made);
		EXPECT_EQ(made->Definition->PrefabName, egg.expected) << egg.asked << " with " << egg.power;
		made->DestroyDrawnObject();
	}
}

// In a camp three of these kinds lose their Event_ prefix, and the two without a lasting namesake
// become coins. Elsewhere the same record brings back the seasonal object unchanged.
TEST(Creation, ThingsOfAPastSeasonBecomeLastingOnesInCamps) {
	const struct {
		const char *saved, *inCamp;
	} KINDS[] = {{"Event_GreatPumpkin", "GreatPumpkin"},
				 {"Event_HauntedHouse_Seed", "HauntedHouse_Seed"},
				 {"Event_HauntedHouse_10", "HauntedHouse_10"},
				 {"Event_Pumpkin_2", "Magic_Coin_3_Root"},
				 {"Event_Halloween_Vault_3", "Magic_Coin_3_Root"}};
	// The lasting kinds must be in the table too, or there would be nothing to turn into.
	std::string objects = "Prefab\nMagic_Coin_3_Root\nGreatPumpkin\nHauntedHouse_Seed\nHauntedHouse_10\n";
	for (auto [saved, inCamp] : KINDS)
		objects += std::string(saved) + "\n";
	DrawnBoard board(". .\n", {.objects = objects});
	for (auto [saved, inCamp] : KINDS)
		for (bool isCamp : {false, true}) {
			board.levelData.IsAHomeArea = isCamp;
			Ref<DrawnObject> back =
				DrawnObject::LoadFromSave_Entity(DrawnObject::Create_SaveData(DrawnBoard::Kind(saved)), false);
			ASSERT_TRUE(back);
			EXPECT_EQ(back->Definition->PrefabName, isCamp ? inCamp : saved);
			// The object's own name has to change along with its definition.
			EXPECT_EQ(back->PrefabName, isCamp ? inCamp : saved);
			back->DestroyDrawnObject();
		}
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// ---- Loot orbs ----

TEST(Orbs, GiveBackWhatTheyTook) {
	DrawnBoard board("a . . .\n", {.objects = "Prefab | On Tap: Create | On Tap: Num Taps\na | b | 5\nb | |\n"});
	board.Run(1);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	// Neither full nor empty, so a count that was reset on the way through the orb would show.
	thing->m_tapsLeft = 3;
	uint64_t guid = thing->GUID();
	thing->CustomLootBundle()->AddLoot("b");
	// The orb takes down the object's state but leaves the object on the board; the caller removes
	// it. The orb has no cell until its first frame, when it must find one other than the
	// object's.
	Ref<DrawnObject> orb = LootOrb::CreateFromInstance(thing);
	EXPECT_FALSE(orb->m_metaCell);
	board.Run(1);
	EXPECT_TRUE(orb->m_metaCell) << "it doesn't hover over others";
	EXPECT_NE(orb->m_metaCell, thing->m_metaCell);
	// The original has to be gone before its copy comes out, or the number would still be in use
	// and the copy couldn't have it.
	thing->DestroyDrawnObject();
	board.Run(1);

	Ref<DrawnObject> back = orb->CustomLootBundle()->TryDrop_CheckFreeCells();
	ASSERT_TRUE(back);
	Globals::SwoopDropToFreeMetaCell(back);
	EXPECT_EQ(back->m_tapsLeft, 3);
	// The starting count is still the kind's 5, not the 3 that were left when it was packed.
	EXPECT_EQ(back->m_startingTaps, 5);
	EXPECT_EQ(back->GUID(), guid);
	EXPECT_THAT(ItemsIn(back), ElementsAre("b"));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Orbs, ShoveAsideOnlyWhatHasNoPlaceWhileALevelLoads) {
	DrawnBoard board("a . . . .\n", A_AND_B);
	board.Run(1);
	// Puts the level back into its loading state, in which objects that share a place are sorted
	// out.
	DrawnObject::CurrentLevel()->LoadComplete = false;
	// Makes an object that stands over the first cell without owning it, since that cell belongs
	// to the a drawn there.
	auto atFirst = [&](const char *kind) {
		Ref<DrawnObject> object = DrawnObject::Create(kind);
		object->SetRootPosition(board.At(0, 0)->Center());
		return object;
	};
	Ref<DrawnObject> second = atFirst("a");
	Ref<DrawnObject> orb = atFirst(ORB);
	orb->CustomLootBundle()->AddLoot("b");
	// A record's object needs no place.
	EXPECT_TRUE(DrawnObject::Create_SaveData(DrawnBoard::Kind("a")));
	board.Run(2);
	EXPECT_FALSE(second);
	EXPECT_TRUE(orb) << "an orb is never put into another";
	// One is the orb made above, the other was made for the second a. The drawn a keeps its cell
	// and is the only one left.
	EXPECT_EQ(DrawnObject::GetObjectCountOfType(DrawnBoard::Kind(ORB)), 2);
	EXPECT_EQ(DrawnObject::GetObjectCountOfType(DrawnBoard::Kind("a")), 1);
	EXPECT_TRUE(orb->m_metaCell);
}

TEST(Orbs, LookAsPreciousAsTheirContents) {
	DrawnBoard board(". . .\n", {.objects = "Prefab | iLvl | Sell Value\n1 | 1 | 5\n2 | 2 | \n3 | 3 |\n25 | 25 |\n"});
	// The most precious item decides, not the sum: two items of level 2 look like 2, while 2 and 3
	// together look like 3. Level 25 gets look 6, so looks don't simply follow the level.
	struct {
		std::vector<const char *> items;
		const char *look;
	} cases[] = {{{"1", "1"}, "Loot_Orb_1_Root"},
				 {{"2", "2"}, "Loot_Orb_2_Root"},
				 {{"2", "3"}, "Loot_Orb_3_Root"},
				 {{"25"}, "Loot_Orb_6_Root"}};
	for (auto &orb : cases) {
		Ref<DrawnObject> object = LootOrb::Create(std::string(orb.items.front()));
		for (size_t i = 1; i < orb.items.size(); i++)
			object->Get<LootOrb>()->AddTreasure(orb.items[i]);
		EXPECT_EQ(object->Get<LootOrb>()->GetDesiredOrbSpritePrefabNameAndSetTapAudioOverrideIfNeeded(), orb.look);
		board.levelData.IsAHomeArea = true;
		// The contents are sold one by one: two items at 5 make 10, and kinds with no value add 0.
		EXPECT_EQ(object->SellValue(), std::string(orb.items.front()) == "1" ? 10 : 0);
		object->DestroyDrawnObject();
	}
}

TEST(Orbs, TenAtMostShowTheirContentsInTurn) {
	DrawnBoard board(". . . . .\n"
					 ". . . . .\n"
					 ". . . . .\n"
					 ". . . . .\n",
					 A_AND_B);
	std::vector<Ref<DrawnObject>> orbs;
	// Twelve orbs fit on the twenty cells, so only the limit of ten can hold the count down. Each
	// holds two different items and so has something to take turns with.
	for (int i = 0; i < 12; i++) {
		orbs.push_back(LootOrb::Create(std::string("a")));
		orbs.back()->Get<LootOrb>()->AddTreasure("b");
		Globals::JumpDropToFreeMetaCell(orbs.back());
	}
	board.Run(1);
	EXPECT_EQ(LootOrb::_updatedOrbCount, 10);
	for (Ref<DrawnObject> orb : orbs)
		orb->DestroyDrawnObject();
	board.Run(1);
	// The count is static. If orbs didn't give their turn back, later ones would find it used up.
	EXPECT_EQ(LootOrb::_updatedOrbCount, 0);
}

// ---- Decorations ----

TEST(Decorations, PointsGrowWithTheChain) {
	// The first link gives the full 10 points, and each further one adds 8: depth 5 gives 10 + 4 *
	// 8 = 42. Depth 0 stands for an object that no match made, which gives nothing.
	for (auto [depth, points] : {std::pair(0, 0), {1, 10}, {2, 18}, {3, 26}, {5, 42}}) {
		DrawnBoard board(". . . .\n", {.objects = "Prefab | Creation Score\na | 10\n"});
		Ref<DrawnObject> made = board.Put("a", 0, 0);
		made->CreatedByMatch = depth > 0;
		made->ChainReactionDepth = depth;
		board.Run(1);
		EXPECT_EQ(DrawnObject::CurrentLevel()->Points, points) << depth;
	}
}

TEST(Decorations, ChainsOnDeadLandGiveLife) {
	// Depth 2 gives a few small particles and depth 3 more, while depth 4 gives a single one of
	// the second kind instead. Nothing comes from a side product of the match, or when the board
	// has no dead land.
	struct {
		const char *land;
		int depth;
		bool isMainOutput;
		size_t fewest;
		size_t most;
		const char *kind;
	} cases[] = {{"~", 2, true, 2, 5, "Life_Particle_1_Root"},
				 {"~", 3, true, 6, 9, "Life_Particle_1_Root"},
				 {"~", 4, true, 1, 1, "Life_Particle_2_Root"},
				 {"~", 4, false, 0, 0, ""},
				 {".", 4, true, 0, 0, ""}};
	for (auto &chain : cases) {
		// The land in question is at the far end, not under the new object: it only has to exist
		// on the board.
		DrawnBoard board(". . . . . " + std::string(chain.land) + "\n",
						 {.objects = "Prefab\na\nLife_Particle_1_Root\nLife_Particle_2_Root\n"});
		Ref<DrawnObject> made = board.Put("a", 0, 0);
		made->CreatedByMatch = true;
		made->WasTheMasterMatchOutput = chain.isMainOutput;
		made->ChainReactionDepth = chain.depth;
		board.Run(2);
		// There may be no list for orbs at all, or an empty one. Both mean that nothing was given.
		const auto *orbs = DrawnObject::DrawnObjectLists.TryGetValue(DrawnBoard::Kind(ORB));
		std::vector<std::string> items = orbs && !orbs->empty() ? ItemsIn(orbs->front()) : std::vector<std::string>();
		EXPECT_GE(items.size(), chain.fewest) << chain.depth;
		EXPECT_LE(items.size(), chain.most) << chain.depth;
		// This also holds for an empty list, so the cases that expect nothing pass with an empty
		// name.
		EXPECT_THAT(items, testing::Each(std::string(chain.kind)));
	}
}

TEST(Decorations, DragonPowerIsTakenBackAsItWasGiven) {
	DrawnBoard board("a a .\n", {.objects = "Prefab | Dragon Power\na | 7\n"});
	// The two drawn objects count only from their first frame, and then 7 each.
	EXPECT_EQ(DrawnObject::TotalDragonPower, 0);
	board.Run(1);
	EXPECT_EQ(DrawnObject::TotalDragonPower, 14);
	// One that never counted takes nothing.
	board.Put("a", 2, 0)->DestroyDrawnObject();
	// Taking 7 away for an object that never had its first frame would leave the total too low.
	EXPECT_EQ(DrawnObject::TotalDragonPower, 14);
	board.Thing(0, 0)->DestroyDrawnObject();
	// The power goes in the call itself, with no frame run in between.
	EXPECT_EQ(DrawnObject::TotalDragonPower, 7);
}
