// The daily pass, and the small dialogs around purchases.

#include "economy/billing/DailyPass.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/GemStoreDoors.h"
#include "engine/core/Engine.h"
#include "engine/text/Format.h"
#include "level/Level.h"
#include "support/Journey.h"
#include "support/services/Payments.h"
#include "support/services/Spy.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/motion/Component_BaseAnimTween.h"

#include <gmock/gmock.h>

using namespace testing;

namespace {

// Buys the daily pass, moves the clock on and checks which days are paid, missed and left; a last
// test has the purchase dialogs answer. The pass tests order dailypass1 and pay in the local
// window, which gives the first day's gems at once. Time then passes by later between sessions, or
// by SkipTime and Run within one, and the counts are read from the dialog or from
// DailyPass::Instance. A block under Live is a session of its own, and the Journey after it goes
// on from what was saved, so the order of the blocks matters.
constexpr double HOUR = 3600, DAY = 24 * HOUR;

// What the dialog says of the days, once it has come; then it is closed.
std::string DaysInDialog() {
	Journey::Run(0.5f);
	TakePicture("pass-collect");
	std::string days = TextOf("PassCollect/Plus") + " " + TextOf("PassCollect/View/Text");
	Tap("PassCollect/Okay");
	Journey::Run(0.3f);
	return days;
}

TEST(DailyPass, PaysOnceForEachDateAndLosesTheDaysWithoutAVisit) {
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false, .later = 8 * HOUR});
		Currencies::SetPremium(0);
		OpenGemStore();
		Tap("dailypass1/Buy");
		Tap("PassConfirm/Close");
		journey.Run(0.3f);
		// Closing the confirmation must end the matter before an order goes out. The second try
		// below takes the same way and says yes.
		EXPECT_THAT(OrderRequests(), IsEmpty());

		OpenGemStore();
		Tap("dailypass1/Buy");
		journey.Run(0.5f);
		TakePicture("pass-confirm");
		EXPECT_THAT(TextOf("PassConfirm/View/Text"), HasSubstr("25 gems a day for 30 days"));
		Tap("PassConfirm/Okay");
		PayInWindow();
		// The payment itself collects the first day: 30 days less that one leaves 29.
		EXPECT_EQ(DaysInDialog(), "+25 Days collected: 1\nDays missed: 0\nDays left: 29");
		EXPECT_EQ(Currencies::Premium(), 25);
		EXPECT_FALSE(IsShown("DailyGems"));
		OpenGemStore();
		EXPECT_THAT(PacksInStore(), Not(Contains("dailypass1")));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Live([] {
		// Two and a half hours are enough here because they cross midnight. The date decides, not
		// a span of 24 hours.
		Journey journey({.place = "map", .tips = false, .later = 2.5 * HOUR});
		journey.Run(1);
		TakePicture("pass-button");
		Tap("DailyGems");
		EXPECT_EQ(DaysInDialog(), "+25 Days collected: 2\nDays missed: 0\nDays left: 28");
		EXPECT_FALSE(IsShown("DailyGems"));
	});
	// 73 hours lead to the third date after the last visit. Two dates went by without one and the
	// third is collected: 28 - 2 - 1 = 25 days left, and 3 + 2 + 25 is 30 again.
	Journey journey({.place = "Level_Home", .tips = false, .later = 73 * HOUR});
	Tap("DailyGems");
	EXPECT_EQ(DaysInDialog(), "+25 Days collected: 3\nDays missed: 2\nDays left: 25");
	EXPECT_EQ(Currencies::Premium(), 75);

	// The console's way to the last day. A pass that is used up still keeps a new one away in this run.
	DailyPass::Debug_SetDaysLeft(1);
	DailyPass::Debug_SetTodayAsNotCollected();
	// No midnight passes here, so the HUD is asked outright to look at the pass again before its
	// button is tapped.
	HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
	Tap("DailyGems");
	journey.Run(0.5f);
	// After the last day no gems come tomorrow, so the dialog must say that the pass is complete
	// instead.
	EXPECT_TRUE(IsShown("PassCollect/Complete") && !IsShown("PassCollect/Tomorrow"));
	Tap("PassCollect/Okay");
	OpenGemStore();
	EXPECT_THAT(PacksInStore(), Not(Contains("dailypass1")));
	DailyPass::Debug_ClearDailyPass();
	journey.LeaveForMap();
	OpenGemStore();
	Tap("dailypass1/Buy");
	Tap("PassConfirm/Okay");
	PayInWindow();
	EXPECT_EQ(DaysInDialog(), "+25 Days collected: 1\nDays missed: 0\nDays left: 29");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The game stays open in one place. The window is minimised in the second night, the third passes frame by frame, and
// in the others the machine sleeps.
TEST(DailyPass, PaysOnEachDayThatThePlayerCollectsItInTheOpenCamp) {
	Journey journey({.place = "Level_Home", .tips = false});
	Currencies::SetPremium(0);
	Order("dailypass1");
	PayInWindow();
	// Each turn reads the dialog that the payment or the tap at the end of the turn before has
	// opened. So the first turn needs no tap, and the last one leaves before it.
	for (int day = 1; day <= 5; day++) {
		EXPECT_EQ(DaysInDialog(),
				  engine::Format("+25 Days collected: {0}\nDays missed: 0\nDays left: {1}", day, 30 - day));
		EXPECT_EQ(Currencies::Premium(), 25 * day);
		EXPECT_FALSE(IsShown("DailyGems"));
		if (day == 5)
			break;
		if (day == 2)
			engine::Engine::Pause(true);
		// Run takes the day in steps of 600 seconds, 144 of them, while SkipTime jumps over it at
		// once. Both must end in the same count.
		day == 3 ? journey.Run(DAY, 600) : journey.SkipTime(DAY);
		if (day == 2)
			engine::Engine::Pause(false);
		journey.Run(0.1f);
		Tap("DailyGems");
	}

	// Nobody comes for ten days. Those are counted once, and not with each midnight.
	for (int day = 0; day < 10; day++) {
		journey.SkipTime(DAY);
		journey.Run(0.1f);
	}
	Tap("DailyGems");
	// 25 days were left after the fifth. Of the ten that follow, nine are missed and the tenth is
	// collected, which leaves 15.
	EXPECT_EQ(DaysInDialog(), "+25 Days collected: 6\nDays missed: 9\nDays left: 15");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(DailyPass, LeavesTheScreenToAWin) {
	auto expectNoButton = [] {
		ASSERT_EQ(Journey::Current()->State(), LevelStateID::Complete);
		// Gems must be waiting, or the missing button would prove nothing about the win.
		EXPECT_TRUE(DailyPass::AreGemsWaiting());
		EXPECT_FALSE(IsShown("DailyGems"));
	};
	Live([&] {
		Journey journey({.place = "Level_Grasslands_3", .tips = false});
		Order("dailypass1");
		PayInWindow();
		DaysInDialog();
		Journey::Current()->SetState(LevelStateID::Complete);
		// The day may turn only after the HUD has given way to the win, as that is the state in
		// which the button must stay away.
		ASSERT_TRUE(journey.Wait([] { return !IsShown("Purse/Coins"); }));
		journey.SkipTime(DAY);
		journey.Run(0.1f);
		expectNoButton();
		engine::Engine::Quit();
	});
	// The next start goes on with the win.
	Journey journey({.tips = false});
	journey.Run(0.1f);
	expectNoButton();
}

TEST(DailyPass, ClaimsNoGemsWhenItsLastDayHasGoneBy) {
	Journey journey({.place = "Level_Home", .tips = false});
	Order("dailypass1");
	PayInWindow();
	DaysInDialog();
	int gems = Currencies::Premium();
	DailyPass::Debug_SetDaysLeft(1);
	journey.SkipTime(DAY);
	journey.Run(0.1f);
	ASSERT_TRUE(IsShown("DailyGems"));
	// The button still stands from the run before, but the one day left goes by in this jump. So
	// the tap meets a pass that has run out, and the dialog must come without gems.
	journey.SkipTime(3 * DAY);
	Tap("DailyGems");
	journey.Run(0.5f);
	TakePicture("pass-over");
	EXPECT_EQ(Currencies::Premium(), gems);
	EXPECT_FALSE(IsShown("PassCollect/Plus"));
	EXPECT_EQ(TextOf("PassCollect/Header"), "Daily Gem Pass");
	EXPECT_THAT(TextOf("PassCollect/View/Text"), EndsWith("Days left: 0"));
	EXPECT_FALSE(IsShown("DailyGems"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(DailyPass, OffersNothingOnceAllItsDaysWereMissed) {
	Journey journey({.place = "Level_Home", .tips = false});
	Order("dailypass1");
	PayInWindow();
	DaysInDialog();
	DailyPass::Debug_SetDaysLeft(1);
	// The one day left is used up by the first date without a visit, so nothing is waiting on the
	// third.
	journey.SkipTime(3 * DAY);
	journey.Run(0.1f);
	EXPECT_FALSE(IsShown("DailyGems"));
}

TEST(DailyPass, LosesNoDayToAClockThatWasBehindForOne) {
	constexpr double MONTHS = 60 * 24 * HOUR;
	Journey journey({.tips = false});
	Order("dailypass1");
	PayInWindow();
	// The clock goes back 60 days and then forward 61, which is one day after the purchase in all.
	// Each jump allows one collection, so 29 days become 27, and the 61 days must not count as
	// missed.
	for (double jump : {-MONTHS, MONTHS + 24 * HOUR}) {
		journey.SkipTime(jump);
		ASSERT_TRUE(DailyPass::HasGemsToCollectToday());
		DailyPass::Instance->TryGiveTodaysGems();
		EXPECT_FALSE(DailyPass::HasGemsToCollectToday());
	}
	EXPECT_EQ(DailyPass::Instance->DaysLeftToCollect, 27);
}

TEST(DailyPass, GiftsLengthenItUpToSixtyDaysAndAPaidOneAlways) {
	Journey journey({.tips = false});
	auto days = [] {
		return std::pair(DailyPass::Instance->TotalDaysStartedWith, DailyPass::Instance->DaysLeftToCollect);
	};
	Currencies::SetPremium(0);
	Order("dailypass1");
	// The gift comes between the order and its payment. So the gift starts the pass, and the
	// payment lengthens it.
	DailyPass::CRM_CreditDailyGemPack();
	EXPECT_EQ(days(), std::pair(30, 29));
	PayInWindow();
	// 30 + 30 days in all and 29 + 30 left. Today's gems came with the gift, so the purse stays at
	// 25.
	EXPECT_EQ(days(), std::pair(60, 59));
	EXPECT_EQ(Currencies::Premium(), 25);

	DailyPass::Instance->TotalDaysStartedWith = 20;
	DailyPass::Instance->DaysLeftToCollect = 5;
	DailyPass::CRM_CreditDailyGemPack();
	// 20 + 30 is within sixty, so both numbers just grow by 30.
	EXPECT_EQ(days(), std::pair(50, 35));
	// A pass that begins anew gives today's gems once more.
	DailyPass::Instance->TotalDaysStartedWith = 40;
	DailyPass::CRM_CreditDailyGemPack();
	// 40 + 30 would pass sixty, so the pass starts over at 60. Today's gems are taken from it
	// again, which leaves 59 days and makes 50 gems.
	EXPECT_EQ(days(), std::pair(60, 59));
	EXPECT_EQ(Currencies::Premium(), 50);
}

TEST(PurchaseDialogs, EachAnswersOnce) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = "map", .tips = false});
	std::string answers;
	// The answers are emptied first because one record is shown several times. A callback that ran
	// twice would show as a repeated word.
	auto answerTo = [&](std::shared_ptr<ModalDialogDefinition> record, const std::string &button) {
		answers.clear();
		PopupManager::Show(record, PopupAdditionMode::STACK);
		journey.Run(0.5f);
		TakePicture(record->PrefabName);
		Tap(record->PrefabName + "/" + button);
		journey.Run(0.5f);
		EXPECT_FALSE(IsShown(record->PrefabName));
		return answers;
	};
	auto yes = [&] { answers += "yes "; };
	auto closed = [&] { answers += "closed"; };
	auto starter = ModalDialogDefinition::Presets::StarterPackPurchaseConfirmation(
		"Starter Pack", "Open the vault?", "￥12", true, MatchObjectDefinition::Definitions["Gold_Vault_1"], true, yes,
		closed);
	// A confirm calls both callbacks, yes before closed.
	EXPECT_EQ(answerTo(starter, "Confirm"), "yes closed");
	EXPECT_EQ(answerTo(starter, "Close"), "closed");

	auto video = ModalDialogDefinition::Create("ModalEarnChaliceWithVideo")->SetCallbacks(yes, nullptr);
	EXPECT_EQ(answerTo(video, "Confirm"), "yes ");
	spy.heard.clear();
	// The second callback is null here, so Cancel has nobody to call but must still close the
	// dialog and report itself.
	EXPECT_EQ(answerTo(video, "Cancel"), "");
	ASSERT_THAT(spy.heard, SizeIs(1));
	EXPECT_EQ(spy.heard[0].second.Values("rewarded_type step"), "chalice cancel");

	// A thing floats over the question, a creature doesn't.
	for (auto [kind, floats] : {std::pair("Treasure_Chest", true), {"Dragon_Crimson_1_Root", false}}) {
		// REPLACE puts the second question in the place of the first, so a single PressBack clears
		// the screen afterwards.
		PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
							   "Buy", "This one?", CurrencyID::Emblems, 12500, true,
							   MatchObjectDefinition::Definitions[kind], true, yes, nullptr),
						   PopupAdditionMode::REPLACE);
		journey.Run(0.5f);
		TakePicture("confirm-purchase");
		EXPECT_EQ(Shown("Object/Picture")->Get<Component_GameObjBaseAnimTween>()->IsActiveAndEnabled(), floats);
	}
	PressBack();

	Currencies::SetCurrencyAmount(CurrencyID::Energy, 0, false);
	Component_Lumo_PremiumPurchaseButton::Instance()->Event_RefillEnergyTapped();
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Refill your energy?"));
	// Nothing may answer this call: the callback fails the test whatever it is told.
	Billing::Instance->RestorePurchases([](bool) { ADD_FAILURE(); });
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
