// What is tapped on the board fills the purse, and stores make it larger.

#include "app/Game.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/goals/GameActionHandler.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "ui/GuiManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

namespace {

// Tips are off, so that none gets in the way of a tap; the one test that needs a tip switches them
// on itself.
const Departure CAMP{.place = "Level_Home", .tips = false};

// The cap of the purse as it stands now. Without stores it is 500; a GoldStorage_1 adds 100 and a
// GoldStorage_2 adds 400. The expected numbers in the tests of stores follow from this.
int CoinCap() {
	return Currencies::CurrencyCaps[CurrencyID::Emblems];
}

// Side by side in a row, without merging.
std::vector<Ref<DrawnObject>> PutThreeInARow(const std::string &kind) {
	Ref<Board> board = Board::Instance();
	// Tries each free square as the left end of a row. A neighbour beyond the edge or already
	// taken is not added, so a row with a gap has fewer than three squares and is passed over.
	for (Ref<Cell> left : board->EmptyLivingCells) {
		std::vector<MetaCell> row;
		for (int step = 0; step < 3; step++)
			if (Ref<Cell> cell = board->GetCell(left->m_xIndex + step, left->m_yIndex);
				cell && std::ranges::count(board->EmptyLivingCells, cell))
				row.push_back(board->GetMetaCell_CenteredOn(cell->Center().x, cell->Center().y, 1, 1, false));
		if (row.size() < 3)
			continue;
		std::vector<Ref<DrawnObject>> things;
		for (const MetaCell &square : row)
			things.push_back(MatchObjectDefinition::TryGetDef(kind)->CreateInMetaCell(square));
		// Lets the things come to rest, so that the caller can tap or merge them at once.
		Journey::Run(1);
		return things;
	}
	// The callers use the things by index, so an empty list would be no help to them.
	throw engine::Exception("The board has no three free squares in a row");
}

TEST(Purse, TakesWhatFitsAndLeavesTheRestOnTheBoard) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		// The coin is worth 75 and 30 fit below the cap of 500. The other 45 must remain on the
		// board, although the rising words name the whole 75.
		Currencies::SetEmblems(470);
		Ref<DrawnObject> coin = PutAtRest("Magic_Coin_4_Root");
		TapThing(coin);
		EXPECT_EQ(Currencies::Emblems(), 500);
		EXPECT_THAT(RisingWords(), Contains("+$75"));
		journey.Run(0.15f);
		TakePicture("coin-flies");
		engine::Vec2 last;
		// The condition notes the position on each check while the coin exists, and the wait ends
		// when it is gone. What remains is the last place of its flight, which must be less than 1
		// from the icon.
		ASSERT_TRUE(journey.Wait([&] { return !coin || (last = coin->DrawnObjectPosition2D(), false); }));
		EXPECT_LT((last - GuiManager::GetWorldPositionOfGUI(Shown("Coins/Icon")).XY()).Length(), 1);

		journey.Run(3);
		ASSERT_THAT(ThingsOf("Magic_Coin_Overflow"), SizeIs(1));
		PutAtRest("Event_MothLamp_2");
		for (const char *kind : {"Event_MothLamp_2", "Magic_Coin_Overflow"}) {
			TapThing(ThingsOf(kind).at(0));
			EXPECT_THAT(RisingWords(), Contains(ScriptLocalization::Script::Storage_CoinsFull()));
		}
		journey.Run(0.4f);
		TakePicture("purse-full");
		EXPECT_THAT(journey.Reports(), IsEmpty());
		// The pause makes the game save, as it does when a player leaves it; the next run starts
		// from that.
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	ASSERT_THAT(ThingsOf("Magic_Coin_Overflow"), SizeIs(1));
	Ref<DrawnObject> rest = ThingsOf("Magic_Coin_Overflow")[0];
	EXPECT_EQ(rest->ObjectLabel->Text(), "x45");
	Currencies::SetEmblems(100);
	TapThing(rest);
	// 100 + 45: the remainder kept its amount through the restart and now fits as a whole.
	EXPECT_EQ(Currencies::Emblems(), 145);
	TapThing(ThingsOf("Event_MothLamp_2").at(0));
	EXPECT_EQ(Currencies::Emblems(), 146);
}

TEST(Purse, EachPickupPaysOnceAndFliesOff) {
	Journey journey(CAMP);
	ClearBoard();
	// Well below the cap, so that the one from the cup fits.
	Currencies::SetEnergy(2);
	struct {
		const char *kind;
		int (*amount)();
		int gain;
		const char *words;
	} pickups[] = {
		{"Magic_Coin_2_Root", Currencies::Emblems, 5, "+$5"},
		{"Stone_3_Root", Currencies::Stone, 20, "+20"},
		{"Premium_2_Root", Currencies::Premium, 3, "+3!"},
		{"Energy_1", Currencies::Energy, 1, "+1"},
		{"Glint_2", [] { return Journey::Current()->Points; }, 100, "+100"},
		{"Event_MothLamp_2", Currencies::Emblems, 1, "+$1"},
	};
	for (const auto &pickup : pickups) {
		SCOPED_TRACE(pickup.kind);
		Ref<DrawnObject> thing = PutAtRest(pickup.kind);
		// Read again for each pickup, because two of them pay into the same purse.
		int before = pickup.amount();
		TapThing(thing);
		EXPECT_THAT(RisingWords(), Contains(pickup.words));
		// A button that still knows the thing may tap it in its flight.
		ASSERT_TRUE(thing->IsFlyingToUI());
		thing->ConfirmedTap();
		EXPECT_TRUE(journey.Wait([&] { return !thing; }, 3));
		// Checked only after the thing is gone, so that a second payment for the tap in its flight
		// would be noticed.
		EXPECT_EQ(pickup.amount(), before + pickup.gain);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Energy is refused as a whole when there is no room, while stone is split like coins and leaves a
// remainder.
TEST(Purse, LeavesOnTheBoardWhatDoesNotFit) {
	Journey journey(CAMP);
	ClearBoard();
	// A new player has more than the cap.
	int cap = Currencies::CurrencyCaps[CurrencyID::Energy];
	EXPECT_GT(Currencies::Energy(), cap);
	Ref<DrawnObject> cup = PutAtRest("Energy_1");
	TapThing(cup);
	EXPECT_THAT(RisingWords(), Contains(ScriptLocalization::Get("Purse/EnergyFull")));
	journey.Run(3);
	ASSERT_TRUE(cup);
	EXPECT_TRUE(cup->IsSellable()) << "a board full of cups could never be cleared";
	// Room for exactly one, which is what the cup gives.
	Currencies::SetEnergy(cap - 1);
	TapThing(cup);
	EXPECT_TRUE(journey.Wait([&] { return !cup; }, 3));
	EXPECT_EQ(Currencies::Energy(), cap);

	// 290 + 20 is 10 over a cap of 300, and these 10 are the strength of the remainder below.
	Currencies::SetStone(290);
	TapThing(PutAtRest("Stone_3_Root"));
	journey.Run(3);
	ASSERT_THAT(ThingsOf("Stone_Overflow"), SizeIs(1));
	// Switched on only here, since the journey starts without tips and only this tap is meant to
	// bring one.
	Game::TutorialOn = true;
	TapThing(ThingsOf("Stone_Overflow")[0]);
	EXPECT_THAT(RisingWords(), Contains(ScriptLocalization::Script::Storage_StoneFull()));
	journey.Run(1.5f);
	TakePicture("tip-stone-full");
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get("Tip/StoneFull")));
	// A refused tap takes nothing from the remainder.
	EXPECT_EQ(ThingsOf("Stone_Overflow").at(0)->Strength(), 10);
}

TEST(Purse, WhatAFullOneRefusesCountsForNoGoal) {
	Journey journey(CAMP);
	ClearBoard();
	int counted = 0;
	// Adds 1 for an Activate and 0 for other actions.
	GameActionHandler::OnAction.Add(
		[&](GameActionTypeID id, Ref<DrawnObject>, int) { counted += id == GameActionTypeID::Activate; });
	Currencies::SetEmblems(CoinCap());
	Currencies::SetStone(Currencies::CurrencyCaps[CurrencyID::Stone]);
	// The cup is refused without setting energy first, because a new player starts above the cap.
	std::vector<Ref<DrawnObject>> things = {PutAtRest("Magic_Coin_1_Root"), PutAtRest("Stone_1_Root"),
											PutAtRest("Event_MothLamp_2"), PutAtRest("Energy_1")};
	for (Ref<DrawnObject> thing : things)
		TapThing(thing);
	EXPECT_EQ(counted, 0);
	Currencies::SetEmblems(0);
	Currencies::SetStone(0);
	Currencies::SetEnergy(0);
	// The same four things are tapped again. They must have survived the refusal, and now each
	// counts once.
	for (Ref<DrawnObject> thing : things)
		TapThing(thing);
	EXPECT_EQ(counted, 4);
}

TEST(Purse, ACoinThatIsSavedInItsFlightIsNotThereAgain) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		Currencies::SetEmblems(0);
		Ref<DrawnObject> coin = PutAtRest("Magic_Coin_3_Root");
		TapThing(coin);
		ASSERT_TRUE(coin->IsFlyingToUI());
		// The coins are paid at the tap, but the coin itself is still flying when this save is
		// made. Saved along with the rest, it could be collected a second time.
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	EXPECT_EQ(Currencies::Emblems(), 20);
	EXPECT_THAT(ThingsOf("Magic_Coin_3_Root"), IsEmpty());
}

TEST(Purse, ACoinIsEitherCollectedOrMerged) {
	Journey journey(CAMP);
	ClearBoard();
	Currencies::SetEmblems(0);
	std::vector<Ref<DrawnObject>> coins = PutThreeInARow("Magic_Coin_2_Root");
	// The tap comes while the three have been brought together as partners. It must take the
	// middle one alone and set the others at rest again.
	coins[1]->CheckForMatchPartners();
	coins[1]->ConfirmedTap();
	journey.Run(3);
	EXPECT_EQ(Currencies::Emblems(), 5);
	EXPECT_THAT(ThingsOf("Magic_Coin_2_Root"), SizeIs(2));
	EXPECT_TRUE(coins[0]->Idle());

	coins = PutThreeInARow("Magic_Coin_3_Root");
	ASSERT_TRUE(coins[1]->TryFindAndTriggerAnyMerges());
	// Now the merge comes first. The tap on a coin that is already part of it must pay nothing, so
	// the purse stays at 5 and three coins become one.
	coins[0]->ConfirmedTap();
	journey.Run(3);
	EXPECT_EQ(Currencies::Emblems(), 5);
	EXPECT_THAT(ThingsOf("Magic_Coin_4_Root"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Stores, KeepTheCoinsThroughAMergeAndLoseThemInASale) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		std::vector<Ref<DrawnObject>> jars = PutThreeInARow("GoldStorage_1");
		EXPECT_EQ(CoinCap(), 800);
		// Above the 500 that the purse holds without stores. If the room of the jars went before
		// that of the barrel came, coins would be cut off during the merge.
		Currencies::SetEmblems(790);
		ASSERT_TRUE(jars[1]->TryFindAndTriggerAnyMerges());
		ASSERT_TRUE(journey.Wait([] { return !ThingsOf("GoldStorage_2").empty(); }));
		EXPECT_EQ(CoinCap(), 900);
		EXPECT_EQ(Currencies::Emblems(), 790);
		EXPECT_THAT(RisingWords(), Contains(ScriptLocalization::Get("Room/GoldStorage_2")));
		journey.Run(0.5f);
		TakePicture("store-merged");
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	EXPECT_EQ(CoinCap(), 900);
	EXPECT_EQ(Currencies::Emblems(), 790);

	Ref<DrawnObject> barrel = ThingsOf("GoldStorage_2").at(0);
	// The barrel is the last store of its category, so this attempt does not sell it, and the key
	// closes what has come up.
	barrel->TrySell(true, false);
	journey.Run(1);
	ASSERT_TRUE(barrel);
	PressBack();
	journey.Run(1);

	barrel->Definition->PreventSellIfLastInThisCategory = CategoryID::NONE;
	barrel->TrySell(true, false);
	ASSERT_TRUE(journey.Wait([&] { return !barrel; }));
	EXPECT_EQ(CoinCap(), 500);
	EXPECT_EQ(Currencies::Emblems(), 500);
	// The words tell the room that is lost, 900 - 500, and not the 290 coins that went with it.
	EXPECT_THAT(RisingWords(), Contains(StartsWith("- 400")));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Stores, CountOnlyWhileTheyStandOnTheBoard) {
	Journey journey(CAMP);
	ClearBoard();
	PutAtRest("GoldStorage_2");
	Ref<DrawnObject> jar = PutAtRest("GoldStorage_1");
	ASSERT_EQ(CoinCap(), 1000);

	// An icon and an object that was never put on a square have the same kind as a jar, but
	// neither their making nor their end may move the cap.
	Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForInWorld("GoldStorage_1");
	journey.Run(0.1f);
	icon->DestroyDrawnObject_Immediate();
	DrawnObject::Create("GoldStorage_1")->DestroyDrawnObject_Immediate();
	EXPECT_EQ(CoinCap(), 1000);

	// In an orb the jar is off the board and its 100 are missing; opening the orb brings them
	// back.
	ASSERT_TRUE(jar->GoIntoLootOrb());
	journey.Run(2);
	EXPECT_EQ(CoinCap(), 900);
	TapThing(ThingsOf("Loot_Orb_1_Root").at(0));
	journey.Run(2);
	EXPECT_EQ(CoinCap(), 1000);

	// Rewards are made for their records on the map too, where no board is.
	journey.LeaveForMap();
	DrawnObject::Create_SaveData(MatchObjectDefinition::TryGetDef("GoldStorage_1"));
	EXPECT_EQ(CoinCap(), 1000);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Stores, TakeTheirRoomAlongWhenTheyAreSoldInTheFrameOfASave) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		PutAtRest("GoldStorage_1");
		Ref<DrawnObject> barrel = PutAtRest("GoldStorage_2");
		Currencies::SetEmblems(900);
		// The save follows in the same frame, before the sale has had time to play out. It must
		// hold neither the barrel nor its 400, so the cap falls from 1000 to 600 and the coins
		// with it.
		barrel->TrySell(true, false);
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	EXPECT_THAT(ThingsOf("GoldStorage_2"), IsEmpty());
	EXPECT_EQ(CoinCap(), 600);
	EXPECT_EQ(Currencies::Emblems(), 600);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Stores, AddTheirRoomInTheFrameInWhichTheyCome) {
	Live([] {
		Journey journey(CAMP);
		ClearBoard();
		// Put down without a run afterwards, so the save comes before the barrel has spent a frame
		// on the board.
		journey.Put("GoldStorage_2");
		engine::Engine::Pause(true);
	});
	Journey journey(CAMP);
	EXPECT_THAT(ThingsOf("GoldStorage_2"), SizeIs(1));
	EXPECT_EQ(CoinCap(), 900);
}

TEST(Stores, WhatTheyHoldIsTheLeastThatThePurseHasRoomFor) {
	Journey journey(CAMP);
	ClearBoard();
	PutAtRest("GoldStorage_1");
	// A jar on the board asks for at least 500 + 100. A cap of 500 is therefore raised to 600,
	// while 700 is more than that and stays.
	for (auto [before, after] : {std::pair(500, 600), {700, 700}}) {
		Currencies::DEBUG_CheatCapTo(CurrencyID::Emblems, before);
		journey.Run(310, 1);
		EXPECT_EQ(CoinCap(), after);
	}
}

} // namespace
