// Taps, sales and answers that come at the worst moment.

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Hand.h"
#include "support/Journey.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "ui/dialogs/DialogClosers.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const Departure CAMP{.place = "Level_Home", .tips = false};

// The things on the board that a chest of that kind can give.
size_t LootOf(const std::string &chest) {
	// The kinds are taken from the chest's own definition, so the count follows the game's tables.
	// Things of these kinds that came from elsewhere would count too, which is why the board is
	// cleared first.
	std::vector<std::string> kinds = MatchObjectDefinition::TryGetDef(chest)->TapBehavior->ScrapePrefabNames();
	return size_t(std::ranges::count_if(DrawnObject::GetAllDrawnObjects(), [&](Ref<DrawnObject> thing) {
		return std::ranges::count(kinds, thing->Definition->PrefabName) > 0;
	}));
}

TEST(SavedAtOnce, AChestIsGoneAndItsLootIsThere) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		// No frame runs between the tap and the pause, so the record is written before the loot
		// has had time to land. The next life must find the loot without the chest.
		PutAtRest("Treasure_Chest")->ConfirmedTap();
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	EXPECT_THAT(ThingsOf("Treasure_Chest"), IsEmpty());
	EXPECT_EQ(LootOf("Treasure_Chest"), 3u);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(BadMoment, AChestThatAMergeTakesFromUnderTheFingerIsNotOpenedAsWell) {
	// Row 0 is the last line of the drawing, so the three c lie at columns 0 to 2. One tap on a c
	// would give an X and use it up.
	DrawnBoard board(". . . . . .\n"
					 "c c c . . .\n",
					 {.objects = "Prefab | On Tap: Create | On Tap: Creation Count | On Tap: Num Taps | On Tap: Die\n"
								 "c | X | 1 | 1 | x\nX\n"});
	Hand hand(board);
	hand.Run(1);
	hand.Press(0, 0);
	// The merge starts from the third c while the finger is still down on the first. Lifting it
	// afterwards would otherwise count as a tap and leave an X.
	ASSERT_TRUE(board.Thing(2, 0)->TryFindAndTriggerAnyMerges());
	hand.Lift();
	hand.Run(3);
	EXPECT_THAT(ThingsOf("C"), SizeIs(1));
	EXPECT_THAT(ThingsOf("X"), IsEmpty());
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// Over two of its kind the finger would merge what it holds, if it lifted.
TEST(BadMoment, AThingThatIsHeldAsThePlayerLeavesKeepsAPlaceOfItsOwn) {
	Lawn journey;
	auto over = [](int x) {
		return CameraManager::Camera()->WorldToScreen(engine::Vec3(Lawn::At(x, 3)->Center())).XY();
	};
	// Each case names the column the finger moves to and the one where the seed must be found
	// later. Over two of its kind or over the plum it returns to column 2, and over free land it
	// stays in column 8.
	for (auto [what, finger, place] :
		 {std::tuple("two of its kind", 6, 2), {"another thing", 9, 2}, {"free land", 8, 8}}) {
		SCOPED_TRACE(what);
		ClearBoard();
		for (int x : {2, 5, 6})
			Lawn::PutAt("Wild_Seed", x, 3);
		Lawn::PutAt("Plum", 9, 3);
		journey.Run(1);
		engine::Input::FeedTouch(1, engine::TouchPhase::Began, over(2));
		journey.Run(0.1f);
		engine::Input::FeedTouch(1, engine::TouchPhase::Moved, over(finger));
		journey.Run(0.8f);
		// The board is left with the finger still down, and the lift comes when the map is already
		// open.
		journey.LeaveForMap();
		engine::Input::FeedTouch(1, engine::TouchPhase::Ended, {});
		ASSERT_EQ(journey.Place(), "map");

		journey.Enter(Lawn::LEVEL);
		journey.Run(1);
		// Three seeds and one plum: nothing has merged, been lost or been stored twice.
		EXPECT_THAT(DrawnObject::GetAllDrawnObjects(), SizeIs(4));
		EXPECT_THAT(ThingsOf("Wild_Seed"), SizeIs(3));
		EXPECT_TRUE(Lawn::At(place, 3)->Occupant());
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(BadMoment, AHalfEmptiedOrbSellsForWhatIsLeftInIt) {
	Journey journey(CAMP);
	ClearBoard();
	Ref<DrawnObject> orb = LootOrb::Create("Plum");
	// The orb gets five more plums than there are free squares, besides the one it was made with.
	// With 20 free squares it holds 26, so one tap cannot empty it.
	for (size_t more = Board::Instance()->EmptyLivingCells.size() + 5; more > 0; more--)
		orb->Get<LootOrb>()->AddTreasure("Plum");
	Globals::SwoopDropToFreeMetaCell(orb);
	journey.Run(2);
	int whole = orb->SellValue();
	orb->ConfirmedTap();
	// The tap must leave something in the orb, or there would be no rest to price.
	ASSERT_TRUE(orb->HasCustomLoot());
	EXPECT_LT(orb->SellValue(), whole);
	EXPECT_EQ(orb->SellValue(), orb->CustomLootBundle()->GetSellValueOfLoot());
}

TEST(BadMoment, NoOrbIsThrownAwayWithWhatMustStay) {
	Journey journey({.tips = false});
	// The info bar comes with the first win.
	LevelDataManager::Get("Level_Start_1")->TimesWon = 1;
	journey.Enter("Level_Home");
	ClearBoard();
	// Packs a thing into an orb, removes the original, lets the orb settle and selects it, so that
	// the info bar speaks of it. Given an orb, it puts that orb into another.
	auto wrap = [](Ref<DrawnObject> thing) {
		Ref<DrawnObject> orb = LootOrb::CreateFromInstance(thing);
		thing->DestroyDrawnObject();
		Journey::Run(2);
		orb->Select();
		Journey::Run(0.1f);
		return orb;
	};
	Ref<DrawnObject> key = PutAtRest("Brass_Latchkey");
	// The key itself must be unsellable, or the checks on its orb would show nothing.
	ASSERT_FALSE(key->Definition->GetIsSellable(false));
	Ref<DrawnObject> orb = wrap(key);
	TakePicture("orb-with-key");
	EXPECT_FALSE(IsShown("InfoBar/Sell"));
	Ref<DrawnObject> outer = wrap(orb);
	// With true as its first argument the sale goes ahead without a question, as it does for the
	// store below, so a refusal here comes from what the orb holds.
	outer->TrySell(true, false);
	EXPECT_FALSE(outer->IsDying()) << "however deep it lies";

	// The last store is asked for by its name, and may go once there is another.
	Ref<DrawnObject> store = wrap(PutAtRest("GoldStorage_1"));
	Tap("InfoBar/Sell");
	journey.Run(0.5f);
	TakePicture("orb-with-last-store");
	EXPECT_EQ(TextOf("Modals/Header"), "Your last " + MatchObjectDefinition::TryGetDef("GoldStorage_1")->Name());
	// Closes the question without selling, so the store is still there for the second attempt.
	PressBack();
	PutAtRest("GoldStorage_2");
	store->TrySell(true, false);
	EXPECT_TRUE(store->IsDying());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(BadMoment, WhatJoinsAnOrbUnderTheQuestionIsNotSoldWithIt) {
	Journey journey(CAMP);
	ClearBoard();
	Ref<DrawnObject> orb = LootOrb::Create("Plum");
	Globals::SwoopDropToFreeMetaCell(orb);
	journey.Run(2);
	// This opens the question. The chest joins the orb while it is open, so the player has agreed
	// to less than the orb now holds.
	orb->TrySell(false, false);
	journey.Run(1);
	orb->Get<LootOrb>()->AddTreasure("Treasure_Chest");
	// The first press of the green button must not sell, because the contents have changed. The
	// second one does.
	for (bool isSold : {false, true}) {
		Tap("Buttons/Green");
		journey.Run(0.2f);
		// A sold orb may be gone already, and then the reference is empty.
		EXPECT_EQ(!orb || orb->IsDying(), isSold);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(BadMoment, AQuestionAboutALockThatIsLeftOrHasLostItsChestCostsNothing) {
	Journey journey(CAMP);
	ClearBoard();
	Currencies::SetPremium(100);
	Ref<DrawnObject> chest = PutAtRest("Egg_Chest");
	engine::Vec2 place = chest->Position2D();
	// The last way destroys the chest, so it must stay at the end: the others need the chest to
	// tap on.
	std::pair<const char *, std::function<void()>> ways[] = {
		{"back key", PressBack},
		{"tap beside", [] { TapAt({200, 360}); }},
		{"chest gone",
		 [&] {
			 // The two ways before this one must have left the chest locked and in its place.
			 EXPECT_TRUE(chest->m_lock);
			 EXPECT_EQ(chest->Position2D(), place);
			 chest->DestroyDrawnObject();
			 journey.Run(0.1f);
			 Tap("Confirm");
		 }},
	};
	for (auto &[name, leave] : ways) {
		SCOPED_TRACE(name);
		TapThing(chest);
		journey.Run(1);
		// Without an open question the checks below would pass although nothing had been tried.
		ASSERT_TRUE(ModalDialogCounter::AreAnyPopupsShowing());
		leave();
		journey.Run(1);
		EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
		EXPECT_EQ(Currencies::Premium(), 100);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(BadMoment, TwoClicksOnRefillAskOnce) {
	Journey journey(CAMP);
	Currencies::SetEnergy(0);
	Currencies::SetPremium(1000);
	// The price is read while the energy is 0, the state in which it is paid.
	int cost = Currencies::CostToRefillEnergy();
	Tap("Purse/Energy");
	journey.Run(0.5f);
	Ref<engine::Button> refill = Shown("Refill")->Get<engine::Button>();
	// Both clicks go straight to the button with no frame in between. A second question would
	// still be open after the one Confirm, and a second payment would show in the gems.
	refill->Click();
	refill->Click();
	Tap("Confirm");
	journey.Run(1);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	EXPECT_EQ(Currencies::Premium(), 1000 - cost);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
