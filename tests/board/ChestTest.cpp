// What comes out of tapped things, and what they show of the taps that are left.

#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/graphics/SpriteRenderer.h"
#include "support/DrawnBoard.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/players/Moves.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const Departure CAMP{.place = "Level_Home", .tips = false};
constexpr const char *ORB = "Loot_Orb_1_Root";

// The chest C gives X, and as bonuses one Y, by chance a Z, and two W.
DrawnBoard::Tables Chest(const std::string &count, const std::string &orbs, const std::string &chance) {
	// The arguments go into the table as text. An empty orbs column drops the loot on the board
	// and "x" packs it. A chance of "0" leaves the Z out and "1" gives it with every chest.
	return {.objects =
				"Prefab | On Tap: Create | On Tap: Creation Count | On Tap: Num Taps | On Tap: Die | On Tap: Use "
				"Loot Orb | OT: Bonus Loot | OT: Bonus Loot Count | OT: BL2 | OT: BL2 Count | OT: BL2 Chance | "
				"OT: Bonus List\n"
				"C | X | " +
				count + " | 1 | x | " + orbs + " | Y | 1 | Z | 1 | " + chance + " | Pair\nX\nY\nZ\nW\n",
			.lootLists = "List ID | Item 1 | Count 1\nPair | W | 2\n"};
}

// On the board and in orbs, a letter for each, sorted.
std::string Loot() {
	// Contents count like things that lie on the board, and the orbs themselves are left out.
	// Capitals sort before small letters, so a chest, two X and six b read "CXXbbbbbb".
	std::string all;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		if (thing->Definition->PrefabName != ORB)
			all += thing->Definition->PrefabName;
		for (engine::Def<MatchObjectDefinition> kind : thing->CustomLootBundle()->Kinds())
			all += kind->PrefabName;
	}
	std::ranges::sort(all);
	return all;
}

// Only two of the three X find a place, so the chest stays, keeps its tap and holds back the
// bonuses. After the restart it gives the one X it owes together with a Y and two W, and is gone.
TEST(Chest, OwesWhatFoundNoRoomAndKeepsItsBonusesUntilThen) {
	DrawnBoard board("C . . . . b b b b b b\n", Chest("3", "", "0"));
	board.Run(2);
	Ref<DrawnObject> chest = board.Thing(0, 0);
	chest->ConfirmedTap();
	board.Run(120);
	EXPECT_EQ(Loot(), "CXXbbbbbb");
	EXPECT_EQ(chest->m_tapsLeft, 1);

	// A restart comes in between.
	std::shared_ptr<SaveData_DrawnObject> record = chest->GetSaveDataObject();
	// The record is taken first. The old chest then gets a second to disappear, so that its square
	// is free for the loaded one.
	chest->DestroyDrawnObject();
	board.Run(1);
	chest = DrawnObject::LoadFromSave_Entity(record, false);
	// Without the six b there is room for the rest.
	for (Ref<DrawnObject> other : ThingsOf("b"))
		other->DestroyDrawnObject();
	chest->ConfirmedTap();
	board.Run(120);
	EXPECT_EQ(Loot(), "WWXXXY");
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Chest, PacksOrbsOfFiveAtMostAndTheBonusesIntoTheLast) {
	DrawnBoard board(". . . . . . . . . . .\n", Chest("7", "x", "1"));
	std::set<std::vector<int>> packings;
	// How the loot is divided is left to chance, so 40 chests are opened and the different
	// packings collected.
	for (int chest = 0; chest < 40; chest++) {
		board.Put("C", 5, 0);
		board.Run(2);
		board.Thing(5, 0)->ConfirmedTap();
		board.Run(60);
		ASSERT_EQ(Loot(), "WWXXXXXXXYZ");
		std::vector<int> packing;
		for (Ref<DrawnObject> orb : ThingsOf(ORB)) {
			packing.push_back(int(std::ranges::count(orb->CustomLootBundle()->PrefabLoot, "X")));
			// The orbs are destroyed one by one, so a single one is left when the loop reaches the
			// last. That one must hold four things besides its X: the Y, the Z and two W. The
			// others must hold X alone.
			EXPECT_EQ(orb->CustomLootBundle()->Count() - packing.back(), ThingsOf(ORB).size() == 1 ? 4 : 0);
			orb->DestroyDrawnObject();
		}
		// No orb is empty or holds more than five X, so seven X take at least two orbs.
		EXPECT_THAT(packing, Each(testing::AllOf(testing::Ge(1), testing::Le(5))));
		packings.insert(packing);
	}
	EXPECT_THAT(packings, Contains(ElementsAre(3, 4)));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Chest, AParcelLeavesInAnOrbWhatItCannotPutDown) {
	DrawnBoard board("P . . . S\n",
					 {.objects = "Prefab | On Tap: Custom Script\nP | Drop_Loot_CustomLootOnly\nX\nS\n"});
	Ref<DrawnObject> parcel = board.Thing(0, 0);
	// The parcel is filled in both ways: four X by name, and the S as the record of a thing that
	// exists.
	parcel->CustomLootBundle()->AddLoot("X", 4);
	parcel->CustomLootBundle()->AddLoot(board.Thing(4, 0)->GetSaveDataObject());
	// With the original gone, an S that is found later can only have come out of the parcel.
	board.Thing(4, 0)->DestroyDrawnObject();
	parcel->ConfirmedTap();
	board.Run(120);
	// The parcel is used up and nothing is lost. Two of the four X lie on the board, so the other
	// two are inside an orb.
	EXPECT_EQ(Loot(), "SXXXX");
	EXPECT_THAT(ThingsOf("X"), SizeIs(2));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

void FillEverySquare() {
	// A pillar goes on each empty living square, so whatever comes later finds none free. The
	// second that follows lets them settle.
	for (Ref<Cell> cell : Board::Cells(Board::Instance()->EmptyLivingCells))
		MatchObjectDefinition::TryGetDef("Old_Pillar")
			->CreateInMetaCell(
				Board::Instance()->GetMetaCell_CenteredOn(cell->Center().x, cell->Center().y, 1, 1, false));
	Journey::Run(1);
}

TEST(Chest, AnOrbWithoutASquareStaysOverTheLandAndCanBeCarried) {
	Journey journey(CAMP);
	ClearBoard();
	FillEverySquare();
	// The orb starts far outside the land. With no square to fly to, it must still come to rest
	// within the bounds, where a finger can reach it.
	Ref<DrawnObject> orb = DrawnObject::CreateAtPointAndSwoopToFreeCell("Dreamflower_2", {-90, 90});
	journey.Run(1);
	ASSERT_TRUE(Board::Instance()->InBounds_WorldSpace(orb->Position2D(), true));
	engine::Vec2 before = orb->Position2D();
	ASSERT_TRUE(Moves::Carry(orb, before + engine::Vec2(1, 0)));
	EXPECT_NE(orb->Position2D(), before);

	// It is let go far out at sea before it has been over any square.
	orb->SetRootPosition(engine::Vec2(-90, 90));
	// Let go out at sea, the orb has no last square to return to, and has to find its way back
	// over the land all the same.
	orb->PlayerDroppedFromDrag();
	journey.Run(1);
	EXPECT_TRUE(orb->Idle());
	EXPECT_TRUE(Board::Instance()->InBounds_WorldSpace(orb->Position2D(), true));
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST(Chest, OrbsWithoutAFreeSquareOutlastARestart) {
	// How much each orb holds.
	auto packed = [] {
		std::string orbs;
		// Things that hold nothing are left out. The GUID tells whether it is the same orb after a
		// restart.
		for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
			if (int count = thing->CustomLootBundle()->Count())
				orbs += thing->GUID_String() + " holds " + std::to_string(count) + ", ";
		return orbs;
	};
	std::string before = Live([&] {
		Journey journey(CAMP);
		ClearBoard();
		Ref<DrawnObject> chest = PutAtRest("Treasure_Chest_Royal");
		FillEverySquare();
		chest->ConfirmedTap();
		journey.Run(3);
		// There must be at least three orbs, or the order in which they are listed would hardly be
		// tested.
		EXPECT_THAT(packed(), testing::ContainsRegex("holds.*holds.*holds"));
		// The pause stores the camp, and the list is taken in the same state, so both lives
		// describe one moment.
		engine::Engine::Pause(true);
		Tell(packed());
	});
	// Comparing from the start of the text asks for the same orbs, with the same contents, in the
	// same order. Orbs that are new in this life may follow after them.
	Journey journey(CAMP);
	// The plinth and the ship come anew, and push more into orbs.
	EXPECT_THAT(packed(), testing::StartsWith(before));
}

TEST(Chest, ALockCostsGemsOnceAndOnlyInTheCamp) {
	Live([] {
		Journey journey({.place = "Level_Grasslands_1", .tips = false});
		ClearBoard();
		Currencies::SetPremium(100);
		Ref<DrawnObject> chest = PutAtRest("Egg_Chest");
		TapThing(chest);
		// A reference turns empty once its object is gone, so this waits for the chest to open. In
		// a level that takes one tap and no gems.
		EXPECT_TRUE(journey.Wait([&] { return !chest; }, 3));
		EXPECT_EQ(Currencies::Premium(), 100);

		journey.Enter("Level_Home");
		ClearBoard();
		chest = PutAtRest("Egg_Chest");
		// In the camp the first tap just asks. Confirm pays 25 gems and takes the lock off, but
		// the chest stays closed until it is tapped again.
		TapThing(chest);
		journey.Run(1);
		TakePicture("chest-locked");
		Tap("Confirm");
		journey.Run(1);
		EXPECT_FALSE(chest->m_lock);
		// The state between paying and opening is stored, so the next life must find the chest
		// without a lock.
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	Ref<DrawnObject> chest = ThingsOf("Egg_Chest").at(0);
	EXPECT_FALSE(chest->m_lock);
	TapThing(chest);
	journey.Run(2);
	EXPECT_FALSE(chest);
	// A dragon may come out on its own or as a nest, so the two kinds are counted together.
	EXPECT_EQ(ThingsOf("Dragon_Crimson_0").size() + ThingsOf("Dragon_Crimson_Nest").size(), 3u);
	EXPECT_EQ(Currencies::Premium(), 75);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The last of two questions about the same chest may be answered when it is paid for already, or gone.
TEST(Chest, IsNotPaidForTwiceOrWhenItIsGone) {
	Journey journey(CAMP);
	ClearBoard();
	Currencies::SetPremium(100);
	Ref<DrawnObject> paid = PutAtRest("Egg_Chest"), dying = PutAtRest("Egg_Chest");
	// The first confirmation takes 25 of the 100 gems. The second one and the one for the dying
	// chest take nothing, which leaves 75.
	paid->TapPaymentConfirmed();
	paid->TapPaymentConfirmed();
	dying->TrySetToSetToDying(DeathReasonID::NoHPLeft);
	dying->TapPaymentConfirmed();
	EXPECT_EQ(Currencies::Premium(), 75);
}

TEST(Chest, AnOrbOfLifeHealsLand) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	ClearBoard();
	// Counts the squares that are still dead. The number falls as soon as the orb has healed one.
	auto sleeping = [] { return Board::Instance()->DeadCells.size(); };
	size_t before = sleeping();
	TapThing(PutAtRest("Life_Orb_2_Root"));
	EXPECT_TRUE(journey.Wait([&] { return sleeping() < before; }, 10));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

int ShownPlums(Ref<DrawnObject> hedge) {
	// The plums on the hedge are drawn objects themselves, placed below the visualizer, so they
	// can be counted there.
	return int(hedge->Object()->GetBelow<TapsLeft_Visualizer>()->Object()->GetAllBelow<DrawnObject>().size());
}

TEST(TapsLeft, AHedgeShowsItsPlumsAndGrowsThemBack) {
	Journey journey(CAMP);
	ClearBoard();
	Ref<DrawnObject> hedge = PutAtRest("Plum_Hedge_2");
	ASSERT_EQ(hedge->m_tapsLeft, 5);
	std::vector<int> shown;
	for (int tap = 0; tap < 5; tap++) {
		// A finger on a plum, or on the spot where one was, picks from the hedge.
		CameraManager::Instance->CenterOn(hedge);
		journey.Run(1.5f);
		// The finger goes to the same spot each time, also when its plum has been picked, and must
		// still reach the hedge.
		TapAt(OnScreen(hedge->m_tapVisualizer->Locators[2]));
		shown.push_back(ShownPlums(hedge));
		hedge->Deselect();
		journey.Run(0.1f);
		// The picked plums are cleared away so that they do not fill the squares around the hedge.
		for (Ref<DrawnObject> plum : ThingsOf("Plum"))
			plum->DestroyDrawnObject();
	}
	// The hedge has five taps but shows at most three plums. After each tap 4, 3, 2, 1 and 0 are
	// left, of which 3, 3, 2, 1 and 0 can be seen.
	EXPECT_THAT(shown, ElementsAre(3, 3, 2, 1, 0));
	// Moves the timer on, so that one plum grows back within the second that follows.
	hedge->m_tapRechargeTimer->TimeTravelTo(0.5f);
	journey.Run(1);
	EXPECT_EQ(ShownPlums(hedge), 1);

	// An icon bears them all, though nobody counts its taps.
	auto countPainted = [](Ref<DrawnObject> thing) {
		return std::ranges::count(thing->Object()->GetAllBelow<engine::SpriteRenderer>(), "Painted",
								  [](Ref<engine::SpriteRenderer> sprite) { return sprite->Object()->Name(); });
	};
	Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForInWorld("Plum_Hedge_2");
	journey.Run(0.1f);
	// The icon has its three plums painted on, while the hedge on the board bears real ones and no
	// painted one.
	EXPECT_EQ(countPainted(icon), 3);
	EXPECT_EQ(countPainted(hedge), 0);
	icon->DestroyDrawnObject_UI_Icon();

	// The list is copied while the visualizer still exists. When the hedge goes, the plums on it
	// must go too, or their references would not be empty.
	std::vector<Ref<DrawnObject>> icons = hedge->m_tapVisualizer->CurrentIcons;
	hedge->DestroyDrawnObject();
	journey.Run(0.1f);
	EXPECT_TRUE(std::ranges::none_of(icons, [](Ref<DrawnObject> icon) { return bool(icon); }));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(TapsLeft, TapsWorkWithoutSpotsOrAKindToShow) {
	DrawnBoard board(". . . . . .\n",
					 {.objects = "Prefab | On Tap: Create | On Tap: Creation Count | On Tap: Num Taps | On Tap: Die\n"
								 "H | X | 1 | 2 |\nE | | | 2 | x\nX\n"});
	// H gives something but its visualizer has no spots, and E has a spot but nothing to show on
	// it. Either fault is reported once and must not keep the tap from counting.
	for (auto [kind, hasSpots, report] : {std::tuple{"H", false, "has no children"}, {"E", true, "no DefaultLoot"}}) {
		Ref<DrawnObject> thing = board.Put(kind, hasSpots ? 0 : 5, 0);
		Ref<engine::SceneObject> spots = engine::SceneObject::Create("Spots");
		spots->SetParent(thing->Object());
		if (hasSpots)
			engine::SceneObject::Create("Spot")->SetParent(spots);
		// The visualizer is added last, when the spots it looks for are in place.
		spots->Add<TapsLeft_Visualizer>();
		board.Run(2);
		EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr(report)));
		thing->ConfirmedTap();
		board.Run(60);
		// One of the two taps is used up. The list of reports is empty again, as reading it above
		// has cleared it.
		EXPECT_EQ(thing->m_tapsLeft, 1);
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

int ShownEggs(Ref<DrawnObject> nest) {
	// Eggs are told by the names of their pictures, which begin with "Egg".
	return int(std::ranges::count_if(nest->Object()->GetAllBelow<engine::SpriteRenderer>(),
									 [](auto picture) { return picture->Name().starts_with("Egg"); }));
}

TEST(TapsLeft, ANestAndAHedgeShowThemAfterARestart) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		Ref<DrawnObject> nest = PutAtRest("Dragon_Crimson_Nest");
		// One tap takes one egg out of the nest and leaves two to be seen.
		TapThing(nest);
		EXPECT_EQ(ShownEggs(nest), 2);
		TapThing(PutAtRest("Plum_Hedge_1"));
		journey.Run(2);
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	// A short run lets the visualizers put out what was loaded before it is counted.
	journey.Run(0.1f);
	EXPECT_EQ(ShownEggs(ThingsOf("Dragon_Crimson_Nest").at(0)), 2);
	EXPECT_EQ(ShownPlums(ThingsOf("Plum_Hedge_1").at(0)), 2);
	// The egg that hatched before the restart is there as one dragon, neither lost nor hatched
	// again.
	EXPECT_THAT(ThingsOf("Dragon_Crimson_0"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
