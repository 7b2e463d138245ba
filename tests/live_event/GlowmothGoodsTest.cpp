// All that the listed event sells is bought by touches, and hasty fingers try its screens.

#include "Screens.h"

#include "economy/bundles/HwProgressionDupeController.h"
#include "engine/widgets/Button.h"
#include "foundation/ConsoleCommandsNew.h"
#include "support/Shops.h"
#include "support/players/Moves.h"
#include "support/services/Payments.h"

#include <random>

using namespace testing;

namespace {

// NextDialog waits a while for a dialog that is still on its way, so a pause between two of them
// does not end the loop early. A dialog that cannot be closed fails the test after 20 presses;
// that failure leaves only this function, and a caller that must stop has to check for it.
void CloseDialogs() {
	for (int tries = 0; tries < 20 && !NextDialog(1.2f).empty(); tries++)
		PressBack(), Journey::Run(0.4f, 0.1f);
	ASSERT_FALSE(ModalDialogCounter::AreAnyPopupsShowing()) << TextOnScreen();
}

// Shop, gacha and offer are open, and the land is empty.
void HealTheIsland() {
	// The loop runs over a copy, because healing changes the board's list of dead cells. Fogged
	// cells stay as they are.
	for (engine::Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
		if (!cell->Fogged())
			cell->TryInstantHeal();
	// Healing may bring up dialogs, so they get time to appear and are closed before the land is
	// cleared.
	Journey::Run(3, 0.1f);
	CloseDialogs();
	ClearLivingLand();
}

// The points of all lamps that can be tapped.
int PointsLyingAbout() {
	int points = 0;
	// Lamps on dead or fogged land are left out, since ClearLivingLand does not remove those on
	// dead land and they would spoil each count.
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->Definition->PrefabName.starts_with("Event_MothLamp") && IsOnLivingLand(thing))
			points += int(thing->Strength());
	return points;
}

// Taps it until it has nothing left.
void Empty(engine::Ref<DrawnObject> holder) {
	Journey::Run(1.2f, 0.1f);
	// The reference turns false when the holder is gone, which ends the loop. The limit keeps a
	// holder that never empties from hanging the test.
	for (int taps = 0; holder && taps < 20; taps++)
		Moves::Tap(holder), Journey::Run(0.3f, 0.1f);
	EXPECT_FALSE(holder);
}

} // namespace

TEST(Glowmoth, EveryPullTheOfferAndEveryShopRowCanBeBought) {
	EventJourney journey({.listed = {"glowmoth"}});
	HealTheIsland();
	Currencies::SetPremium(1000);
	// The small pull costs 0 because it is the first and therefore free. The points are ranges,
	// since part of the loot is drawn by chance.
	const struct {
		std::string size, chest;
		int price, leastPoints, mostPoints;
	} pulls[] = {{"Small", "Event_GachaChest_1", 0, 60, 120},
				 {"Medium", "Event_GachaChest_2", 30, 300, 400},
				 {"Large", "Event_GachaChest_3", 70, 800, 1000},
				 {"ExtraLarge", "Event_GachaChest_4", 150, 2000, 2400}};
	for (const auto &[size, chest, price, leastPoints, mostPoints] : pulls) {
		SCOPED_TRACE(size);
		// Read anew for each size, so that the difference is the price of this pull alone.
		int gems = Currencies::Premium();
		Tap("Place_Gacha/Gacha");
		Answer(size + "/Pull");
		TakePicture("glowmoth-pull-" + size);
		// A free pull opens no question, and waiting for one would fail.
		if (price > 0)
			Answer("Confirm");
		EXPECT_EQ(gems - Currencies::Premium(), price);
		Empty(ThingsOf(chest).at(0));
		EXPECT_THAT(PointsLyingAbout(), AllOf(Ge(leastPoints), Le(mostPoints)));
		// Lamps left lying would be counted again with the next chest.
		ClearLivingLand();
	}

	Tap("EventOffer/Button");
	Tap("Modals/Buy");
	MallRequests();
	PayInWindow();
	journey.Run(0.2f);
	Empty(Orbs().at(0));
	TakePicture("glowmoth-offer-opened");
	EXPECT_EQ(PointsLyingAbout(), 1280);
	EXPECT_THAT(TestEvent::WaitingForCamp(), Contains("Dragon_Moon_0").Times(3));
	ClearLivingLand();

	// Exactly what the rows cost in emblems, so 0 must be left at the end. The gems for them come
	// to 12 + 20 = 32.
	Currencies::SetEmblems(160);
	int gems = Currencies::Premium();
	for (const char *kind : {"Event_Reeds_1", "Dragon_Grass_0", "Life_Orb_4_Root", "Event_Reeds_3"}) {
		// Some of the kind may lie on the board already, from an earlier row or the island itself,
		// so only the increase by one is checked.
		size_t before = ThingsOf(kind).size();
		OpenShop("Chests");
		Buy(kind);
		journey.Run(1, 0.1f);
		EXPECT_EQ(ThingsOf(kind).size(), before + 1) << kind;
	}
	EXPECT_EQ(Currencies::Emblems(), 0);
	EXPECT_EQ(gems - Currencies::Premium(), 12 + 20);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Glowmoth, InTheLastSecondsOnlyTheCampStillSells) {
	ConsoleCommandsNew::TEST_ALWAYS_PROGRESSION_DUPE = true;
	EventJourney journey({.listed = {"glowmoth"}});
	HealTheIsland();
	// Leaves about 19 seconds, which is too few for anything to be sold on the island.
	journey.SkipTime(HwEventManager::eventDefinition->GetTimeUntilEventEnds().TotalSeconds() - 19);
	journey.Run(0.1f);
	HwProgressionDupeController::Instance()->CreateCase(journey.Put("Dreamflower_4"));
	journey.Run(1);
	engine::Ref<DrawnObject> glassCase = ThingsOf("ProgressionDupe_Case_1x1").at(0);
	Currencies::SetPremium(100);
	Currencies::SetEmblems(100);
	// The text is read before the tap, because the tap closes the dialog that shows it. A refusal
	// counts only if the player was told the reason and neither currency has changed.
	auto isRefused = [] {
		Journey::Run(0.5f);
		bool isTold = TextOnScreen().find("would be lost with the island") != std::string::npos;
		TakePicture("glowmoth-sells-no-more");
		Tap("Modals/Confirm");
		return isTold && Currencies::Premium() == 100 && Currencies::Emblems() == 100;
	};
	TapThing(glassCase);
	Tap("DupeOffer/Buy");
	EXPECT_TRUE(isRefused());
	// The refused purchase must leave the glass case standing.
	EXPECT_TRUE(glassCase);
	OpenShop("Chests");
	for (const char *card : {"Card_Event_Reeds_1", "Card_Life_Orb_4_Root"}) {
		Tap(card);
		EXPECT_TRUE(isRefused()) << card;
	}

	// What is bought in the camp outlasts the event, so the same player can still buy there: 100 -
	// 50 = 50 gems.
	journey.Enter("Level_Home");
	SetShopRows(R"(
		Save ID | Prefab        | Currency | Cost | Show in: Egg Button | Tag
		egg     | Dragon_Moon_0 | Premium  | 50   | x                   | camp)");
	OpenShop("Eggs");
	Buy("Dragon_Moon_0");
	EXPECT_EQ(Currencies::Premium(), 50);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The variables TOUCHES and SEED make a longer or another run of it.
TEST(Glowmoth, HastyFingersMeetNoFaultAndLeaveNoDialogStuck) {
	EventJourney journey({.listed = {"glowmoth"}});
	HealTheIsland();
	const char *count = std::getenv("TOUCHES"), *seed = std::getenv("SEED");
	// Without SEED the run is the same each time, so a failure at a given touch can be repeated.
	std::mt19937 random(seed ? uint32_t(std::atoi(seed)) : 1);
	auto touch = [&] {
		std::vector<engine::Ref<engine::SceneObject>> buttons;
		for (engine::Ref<engine::Button> button : engine::Scenes::FindAll<engine::Button>())
			for (engine::Ref<engine::SceneObject> part = button->Object(); part && part->IsActive();
				 part = part->Parent())
				if (Value(part->Name(), AnyOf(HasSubstr("Event"), HasSubstr("Gacha"), HasSubstr("ModalDialog"))))
					buttons.push_back(button->Object());
		// Of 16 whims, 0 to 3 are special: back, pause, 400 points, and a tap anywhere. The others
		// touch a button, and so do 0 without a dialog and 2 away from the island.
		uint32_t whim = random() % 16;
		if (whim == 0 && ModalDialogCounter::AreAnyPopupsShowing())
			PressBack();
		else if (whim == 1)
			engine::Engine::Pause(true), engine::Engine::Pause(false);
		else if (whim == 2 && journey.Place() == TestEvent::LEVEL)
			HwEventManager::GrantEventCurrency(*HwEventManager::eventDefinition, 400);
		else if (whim == 3)
			TapAt({float(100 + random() % 1080), float(200 + random() % 320)});
		else if (!buttons.empty())
			TapAt(OnScreen(buttons[random() % buttons.size()]));
		// Waits 0 to 0.4 seconds. With 0 the next touch comes before the game has run on, as with
		// two fingers at once.
		journey.Run(0.1f * float(random() % 5), 0.1f);
	};
	auto play = [&] {
		// Enough gems that purchases are not held back by their price.
		Currencies::SetPremium(100000);
		for (int i = 0; i < (count ? std::atoi(count) : 100); i++) {
			touch();
			ASSERT_THAT(journey.Reports(), IsEmpty()) << "touch " << i;
		}
		EventJourney::WaitForFetch();
		CloseDialogs();
	};
	// A failed ASSERT inside play leaves only that lambda, so the test itself has to be stopped
	// here.
	ASSERT_NO_FATAL_FAILURE(play());

	// The record is kept from before the end, so the last check looks at this event whatever comes
	// after it.
	std::shared_ptr<SaveData_Event> ended = TestEvent::Record();
	ended->m_eventProgress = 5000;
	journey.SkipTo(TestEvent::END + 1);
	journey.Enter("Level_Home");
	ASSERT_NO_FATAL_FAILURE(play());
	// Shows that the touches in the camp did bring up both dialogs about the ended event.
	EXPECT_TRUE(ended->m_hasUserSeenEventUpSellPopup && ended->m_hasUserSeenDoubleOffer);
}

TEST(Glowmoth, AQuestionThatStandsIntoTheLastSecondsSellsNothing) {
	EventJourney journey({.listed = {"glowmoth"}});
	HealTheIsland();
	Currencies::SetPremium(100);
	// With 40 seconds left the shop still asks for a confirmation. The skip of 25 below leaves
	// about 15, so the sale must be refused when the answer is given, not just when the card is
	// tapped.
	journey.SkipTime(HwEventManager::eventDefinition->GetTimeUntilEventEnds().TotalSeconds() - 40);
	journey.Run(0.1f);
	OpenShop("Chests");
	Tap("Card_Life_Orb_4_Root");
	ASSERT_TRUE(journey.Wait([] { return IsShown("Modals/Confirm"); }));
	journey.SkipTime(25);
	Tap("Modals/Confirm");
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("would be lost with the island"));
	EXPECT_EQ(Currencies::Premium(), 100);
}
