// The dialogs of the purse, of an upgrade and of the rating, and the bubble that confirms a tap.

#include "support/Journey.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/MakeDef.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "platform/RatingPackage.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_ModalRateApp.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Gives closing dialogs half a second, then asks whether the counter still knows of one. A dialog
// that opened in the meantime makes it false as well.
bool AllDialogsGo() {
	Journey::Run(0.5f);
	return !ModalDialogCounter::AreAnyPopupsShowing();
}

// ---- The purse ----

TEST(PurseDialogs, TellTheAmountAgainstTheCap) {
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	struct Case {
		CurrencyID currency;
		// Part of three paths: the button in the purse, the dialog and the picture. It is not the
		// name of the currency: Emblems go by "Coins" there.
		std::string name;
		int amount, cap;
		const char *text;
		float share;
	};
	// The share is amount by cap: 1500 / 12000 = 0.125 and 30 / 40 = 0.75. A cap of 0 must give an
	// empty bar and not a division by zero. These shares are exact as floats, which allows
	// EXPECT_EQ below.
	for (const Case &c : {Case{CurrencyID::Emblems, "Coins", 1500, 12000, "1,500 / 12,000", 0.125f},
						  {CurrencyID::Stone, "Stone", 30, 40, "30 / 40", 0.75f},
						  {CurrencyID::Stone, "Stone", 3, 0, "3 / 0", 0}}) {
		SCOPED_TRACE(c.text);
		Currencies::CurrencyCaps.Set(c.currency, c.cap);
		// The amount is not cut down to the cap here: with a cap of 0 the dialog must still tell
		// 3.
		Currencies::SetCurrencyAmount(c.currency, c.amount, true);
		// The thin bar in the button must not swallow the tap.
		TapAt(OnScreen(Shown("Purse/" + c.name + "/Bar")) + engine::Vec2(10, 0));
		journey.Run(0.5f);
		TakePicture("purse-" + c.name + std::to_string(c.cap));
		EXPECT_EQ(TextOf("Modal" + c.name + "/Amount"), c.text);
		EXPECT_EQ(Shown("Amount/Bar")->Get<engine::Slider>()->Value(), c.share);
		Tap("Okay");
		EXPECT_TRUE(AllDialogsGo());
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(PurseDialogs, EnergyCountsDownUntilItIsFullAndOffersARefill) {
	Journey journey({.place = "Level_Home", .tips = false});
	int cap = Currencies::CurrencyCaps[CurrencyID::Energy];
	// One short of the cap, so that the countdown to the next point runs while the dialog is open.
	Currencies::SetEnergy(cap - 1);
	Currencies::s_nextEnergyTime = TimeStamp(100);
	Tap("Purse/Energy");
	journey.Run(0.5f);
	TakePicture("purse-energy");
	EXPECT_EQ(TextOf("ModalEnergy/Count"), std::to_string(cap - 1));
	// A hundred seconds less five are 95, or 1m 35s. The text shows for about a second, and the
	// wait of six leaves room to meet it.
	EXPECT_TRUE(journey.Wait([] { return TextOf("ModalEnergy/Countdown") == "1m 35s"; }, 6));
	// Filled while the dialog is open: a single frame later it must say so and must no longer sell
	// a refill.
	Currencies::SetEnergy(cap);
	journey.Run(Journey::FRAME);
	EXPECT_EQ(TextOf("ModalEnergy/Countdown"), "Full");
	EXPECT_FALSE(Shown("Refill")->Get<engine::Button>()->Enabled());
	Tap("Okay");
	EXPECT_TRUE(AllDialogsGo());

	// On the map the same button in the purse opens a dialog of another name, and this part goes
	// through with the purchase.
	journey.LeaveForMap();
	Currencies::SetEnergy(0);
	Currencies::SetPremium(1000);
	// Asked while the energy is at 0, the state in which the refill is bought. Afterwards the
	// price could be another.
	int cost = Currencies::CostToRefillEnergy();
	Tap("Purse/Energy");
	Tap("ModalEnergyWorldMap/Refill");
	Tap("Confirm");
	EXPECT_TRUE(AllDialogsGo());
	EXPECT_EQ(Currencies::Energy(), cap);
	EXPECT_EQ(Currencies::Premium(), 1000 - cost);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The upgrade ----

TEST(UpgradeDialog, GivesOneAnswerAndDoesNotComeBack) {
	Journey journey({.place = "Level_Home", .tips = false});
	auto &kinds = MatchObjectDefinition::Definitions;
	std::string answers;
	// Shows the dialog to a player with this many gems and returns the colour of the price. The
	// upgrade costs 45, and 20 is the number of seeds that come as a bonus.
	auto ask = [&](int gems) {
		Currencies::SetPremium(gems);
		auto record = std::make_shared<UpgradeConfirmationDefinition>(kinds["Wyrm_Statue_2"], kinds["Wyrm_Statue_3"],
																	  kinds["Wild_Seed"], 20, 45);
		// Opens another dialog from inside the answer, so the upgrade has to cope with a dialog
		// that comes up while it is being closed.
		auto confirm = [&] {
			answers += "yes ";
			Currencies::ShowNotEnoughPremiumCurrency(false);
		};
		PopupManager::Show(record->SetCallbacks(confirm, [&] { answers += "no "; }), PopupAdditionMode::STACK);
		journey.Run(0.5f);
		TakePicture("upgrade-" + std::to_string(gems));
		return Shown("Confirm/Label")->Get<engine::Label>()->Color_();
	};

	// 45 gems are just enough for a price of 45, so the price is white. With 44 it turns red
	// further down.
	EXPECT_EQ(ask(45), engine::Color(1, 1, 1, 1));
	EXPECT_EQ(TextOf("Confirm"), "45");
	EXPECT_EQ(TextOf("Bonus/Name"), kinds["Wild_Seed"]->Name() + " x20");
	EXPECT_EQ(TextOf("ToName"), kinds["Wyrm_Statue_3"]->Name() + "\n(Level 3)");
	PressBack();
	EXPECT_TRUE(AllDialogsGo());
	ask(45);
	Tap("Close");
	EXPECT_TRUE(AllDialogsGo());
	// The dialog was left twice, once by the back key and once by Close, and together that makes a
	// single "no ".
	EXPECT_EQ(answers, "no ");

	EXPECT_EQ(ask(44), engine::Color(1, 0, 0, 1));
	// The button is held on to and clicked directly, so the second click arrives before a frame
	// has passed. It must not give a second "yes ".
	Ref<engine::Button> confirm = Shown("Confirm")->Get<engine::Button>();
	confirm->Click();
	confirm->Click();
	// The way of a player who lacks gems: the answer leads to the message, the message to the
	// shop. When the shop closes, the upgrade must not turn up again.
	Tap("ModalDialogGeneric1Button/Confirm");
	Tap("GemStore/Close");
	EXPECT_TRUE(AllDialogsGo());
	EXPECT_EQ(answers, "no yes ");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The rating ----

TEST(RateDialog, PassesEachAnswerOnAndGivesNothing) {
	using Answer = RatingPackage::Answer;
	Journey journey({.place = "map", .tips = false});
	std::vector<std::string> opened;
	Links::SetOpener([&](const std::string &address) {
		opened.push_back(address);
		return true;
	});
	int gems = Currencies::Premium();
	// Closing the dialog counts as putting it off. Rate has to stay last, because its thanks
	// remain on the screen and would cover the next round.
	for (auto [button, answer] : {std::pair{"Rate/Later", Answer::RemindLater},
								  {"Rate/No", Answer::Decline},
								  {"Rate/Close", Answer::RemindLater},
								  {"Rate/Yes", Answer::Rate}}) {
		SCOPED_TRACE(button);
		// The answers outlast the dialog, so each round has to begin without the one before.
		RatingPackage::Reset();
		WorldMap_UIEventHandler::Instance()->Modal_RateApp->Show();
		journey.Run(0.5f);
		TakePicture("rate");
		EXPECT_EQ(TextOf("Rate/Reward"), "+55");
		Tap(button);
		// Only a player who rates gets a further dialog, the thanks that are looked for after the
		// loop.
		EXPECT_EQ(AllDialogsGo(), answer != Answer::Rate);
		EXPECT_EQ(RatingPackage::WasRemindLaterChosen(), answer == Answer::RemindLater);
		EXPECT_EQ(RatingPackage::HasDeclinedAnyVersion(), answer == Answer::Decline);
		EXPECT_EQ(RatingPackage::HasRatedThisVersion(), answer == Answer::Rate);
	}
	// One address from four rounds: the other answers must not open the store.
	EXPECT_THAT(opened, testing::ElementsAre(Deployment::Get().store_page));
	EXPECT_THAT(TextOnScreen(), HasSubstr("Thank you!"));
	// The dialog shows "+55", yet the gems are the same as before the first round.
	EXPECT_EQ(Currencies::Premium(), gems);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The bubble ----

class Bubble : public testing::Test {
protected:
	// Changes the seed before one is put on the board, so that the object starts with five taps.
	// It has to be confirmed both by its kind and by the player's setting. The tap at the end
	// brings up the bubble and must not use up a tap.
	Bubble() {
		auto kind = MatchObjectDefinition::Definitions["Wild_Seed"];
		kind->TapBehavior = MakeDef<OnTapBehaviorDefinition>();
		kind->InfiniteTaps = false;
		kind->NumTaps = {5, 5};
		kind->ConfirmOnTap = Game::TapConfirmSettingOn = true;
		thing = journey.Put("Wild_Seed");
		journey.Run(3);
		TapAt(OnScreen(thing->Object()));
		journey.Run(1.2f);
	}
	// Runs while the Journey still exists, since members go after the body of the destructor. So
	// each test of the bubble also checks the reports.
	~Bubble() override { EXPECT_THAT(journey.Reports(), IsEmpty()); }

	// Declared before the object, so the game is up when the constructor's body begins, and goes
	// after the reference to the object.
	Journey journey{{.place = "Level_Home", .tips = false}};
	Ref<DrawnObject> thing;
};

TEST_F(Bubble, ItsButtonTapsOnceAndTheBoardSeesNoTouch) {
	TakePicture("bubble");
	EXPECT_EQ(thing->m_tapsLeft, 5);
	EXPECT_NEAR(Shown("Lumo_InWorld_Confirmation")->Scale().x, 1 / 240.0f, 1e-6f);
	// Kept to prove that the tap stayed in the bubble: had the board seen it, the seed might have
	// been moved.
	engine::Vec2 place = thing->Position2D();
	Tap("Bubble");
	journey.Run(1);
	// Five less one: one press, one tap.
	EXPECT_EQ(thing->m_tapsLeft, 4);
	EXPECT_FALSE(IsShown("Bubble"));
	EXPECT_TRUE(thing->Selected());
	EXPECT_EQ(thing->Position2D(), place);
}

TEST_F(Bubble, ATapOnFreeLandOnlyRemovesIt) {
	ASSERT_TRUE(IsShown("Bubble"));
	engine::Vec2 place = thing->Position2D();
	// A pillar is put down just to learn where free land is. It is removed before the tap, so that
	// spot holds no object when the finger comes down.
	Ref<DrawnObject> marker = journey.Put("Old_Pillar");
	journey.Run(1);
	engine::Vec2 freeLand = OnScreen(marker->Object());
	marker->DestroyDrawnObject_Immediate();
	TapAt(freeLand);
	journey.Run(1);
	EXPECT_FALSE(IsShown("Bubble"));
	EXPECT_EQ(thing->m_tapsLeft, 5);
	EXPECT_EQ(thing->Position2D(), place);
}

TEST_F(Bubble, GoesWithItsObject) {
	// The bubble is clicked before a frame has passed, while it still stands over an object that
	// is already dying. That click must not count as a tap.
	thing->TrySetToSetToDying(DeathReasonID::Sold);
	Shown("Bubble")->Get<engine::Button>()->Click();
	EXPECT_EQ(thing->m_tapsLeft, 5);
	journey.Run(1);

	Ref<DrawnObject> other = journey.Put("Wild_Seed");
	journey.Run(1);
	// Opened without a tap this time. The object is then gone at once, without dying first, and
	// the bubble must follow it within a tenth of a second.
	other->ShowConfirmationPopup();
	EXPECT_TRUE(IsShown("Bubble"));
	other->DestroyDrawnObject_Immediate();
	journey.Run(0.1f);
	EXPECT_FALSE(IsShown("Bubble"));
}

} // namespace
