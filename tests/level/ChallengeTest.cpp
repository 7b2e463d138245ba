// A challenge from its intro to its reward: the clock, more time, the shop's tutorial and the victory.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/challenge/ChallengeDialogs.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "support/Challenges.h"
#include "support/DataFolder.h"
#include "support/DatabaseWrites.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/players/Merger.h"
#include "support/players/Reach.h"
#include "support/services/Arrivals.h"
#include "support/services/Spy.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/TomeTip.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;
using Controller = HwChallengeLevelController;
using Face = Component_Lumo_LevelTimer;

namespace {

constexpr const char *CHALLENGE = "Level_Grasslands_4_Challenge1";
const Departure WITHOUT_TIPS{.place = CHALLENGE, .tips = false};

Controller &Clock() {
	return *Controller::Instance();
}

// This is the live row and no copy, so what a test writes into it holds for the running game.
LevelData &Row() {
	return *LevelDataManager::Get(CHALLENGE);
}

// Puts the clock forward, and lets it show that.
void LeaveOnTheClock(float seconds) {
	// The frame that follows already takes its share, so a clock set to 81 shows 1m 20s.
	Clock().timeLeftInSeconds = seconds;
	Journey::Run(Journey::FRAME);
}

bool Comes(const char *name, float seconds = 3) {
	return Journey::Wait([=] { return IsShown(name); }, seconds);
}

// The first half second lets a closing dialog finish. A running clock loses about 0.7 s to this
// question.
bool ClockRuns() {
	Journey::Run(0.5f);
	float before = Clock().TimeLeftInSeconds();
	Journey::Run(0.2f);
	return Clock().TimeLeftInSeconds() < before;
}

void Look(const char *name) {
	Journey::Run(0.5f);
	TakePicture(name);
}

// The message that gems are lacking leads to the store, which the back key closes.
void LeaveTheGemStoreEmptyHanded() {
	Tap("Confirm");
	// The store may have to be loaded first, so it gets far longer than a dialog.
	ASSERT_TRUE(Comes("GemStore", 60));
	Journey::Run(0.5f);
	PressBack();
	Journey::Run(1);
	EXPECT_FALSE(IsShown("GemStore"));
}

void TapThroughTheWinScreen() {
	ASSERT_TRUE(Journey::Wait([] {
		// The state is asked before each tap, so that no tap falls through to the dialog that
		// follows the win screen.
		if (Journey::Current()->CompletedState() == LevelCompleteStateID::BringHomeMenu)
			return true;
		TapAt({640, 40});
		Journey::Run(0.3f, 0.1f);
		return false;
	}));
}

void Win() {
	// Sets the state directly, so the goals of the level needn't be played.
	Journey::Current()->SetState(LevelStateID::Complete);
	TapThroughTheWinScreen();
}

bool ReachesTheMap() {
	return Journey::Wait([] { return Journey::Place() == "map"; }, 10);
}

// How often the reward of that stage waits for the camp.
int Stored(int stage) {
	int count = 0;
	// Reads the stored camp and not the running game, and a missing store counts as 0. Rewards are
	// counted by prefab, so stages can be told apart only if their rewards differ.
	if (std::shared_ptr<SaveData_BringHome> store = HwSaveLoad::LoadBringHomeData())
		for (const auto &object : store->m_drawnObjectsData)
			count += object->m_prefabName == Row().GetChallengeReward(stage)->PrefabName;
	return count;
}

} // namespace

// ---- The clock ----

TEST(Challenge, TheClockRunsOnlyAfterIntroTipAndCountdown) {
	Journey journey({.language = "zh-CN"});
	Merger::ReadTips();
	journey.Enter(CHALLENGE);
	EXPECT_THAT(
		(std::array{Row().GetChallengeTimeLimit(0), Row().GetChallengeTimeLimit(1), Row().GetChallengeTimeLimit(2)}),
		ElementsAre(162, 138, 112));
	Look("challenge-intro");
	// The first stage gives 162 s, which are 2 * 60 + 42.
	EXPECT_EQ(TextOf("ModalChallengeIntro/Time/Value"), "2分 42秒");
	EXPECT_EQ(TextOf("ModalChallengeIntro/Count"), "x" + engine::ToText(Row().LevelCompletion_PrefabAmount));
	EXPECT_EQ(TextOf("ChallengeClock"), "暂停中");

	Tap("ModalChallengeIntro/Start");
	Look("challenge-tip");
	EXPECT_TRUE(TomeTip::AnyTutorialShowing());
	// The countdown must wait until the tip has been read.
	EXPECT_FALSE(IsShown("ModalChallengeCountdown"));
	Merger::ReadTips();
	for (const char *count : {"3!", "2!", "1!"}) {
		EXPECT_EQ(TextOf("ModalChallengeCountdown"), count);
		// The limit stays whole through all three counts. The clock starts after the last.
		EXPECT_EQ(Clock().TimeLeftInSeconds(), 162);
		TakePicture("challenge-countdown");
		journey.Run(1);
	}
	EXPECT_FALSE(IsShown("ModalChallengeCountdown"));
	// Parts of a second are cut off, so the first moment after 162 already reads 161.
	EXPECT_EQ(TextOf("ChallengeClock"), "2分 41秒");
	float left = Clock().TimeLeftInSeconds();
	journey.Run(2);
	EXPECT_NEAR(Clock().TimeLeftInSeconds(), left - 2, 0.05f);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Challenge, TheIntroLeadsToOneCountdownHoweverItIsClosed) {
	Journey journey(WITHOUT_TIPS);
	// The back key, a tap beside the dialog and its own button must all have the same effect.
	const std::function<void()> ways[] = {PressBack, [] { TapAt({30, 360}); },
										  [] { Tap("ModalChallengeIntro/Close"); }};
	for (const auto &close : ways) {
		ASSERT_TRUE(Comes("ModalChallengeIntro"));
		journey.Run(0.6f);
		close();
		EXPECT_TRUE(Comes("ModalChallengeCountdown"));
		// Exactly one dialog: closing the intro must not start a second countdown on top of the
		// first.
		EXPECT_THAT(PopupManager::ModalDialogs, SizeIs(1));
		// Three counts of a second each, with a little to spare.
		EXPECT_TRUE(journey.Wait([] { return PopupManager::ModalDialogs.empty(); }, 3.2f));
		journey.Run(0.2f);
		// The first time its letters are new.
		if (&close == ways)
			TakePicture("challenge-go");
		EXPECT_TRUE(ClockRuns());
		// Leaving and entering again brings the intro back for the next way of closing it.
		journey.LeaveForMap();
		journey.Enter(CHALLENGE);
	}
}

TEST(Challenge, TimesAreWrittenWithoutHours) {
	Journey journey({.language = "zh-CN"});
	// 3725 s are one hour, 2 minutes and 5 seconds, and the hour is dropped. 59.9 is cut down to
	// 59, not rounded up.
	const std::pair<float, const char *> cases[] = {
		{0, "0秒"}, {59.9f, "59秒"}, {60, "1分 0秒"}, {125, "2分 5秒"}, {3725, "2分 5秒"}};
	for (auto [seconds, text] : cases)
		EXPECT_EQ(Face::FormatTimeSpan(seconds), text);
}

TEST(Challenge, TheClockTurnsYellowThenRedAndOnlyThenSellsTime) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	// The values lie on either side of 81 and 40.5, a half and a quarter of the 162 s. The frame
	// in LeaveOnTheClock takes 81 and 40.5 just below these bounds, while 81.1 and 40.6 stay above
	// them.
	const struct {
		float left;
		const char *text;
		engine::Color color;
	} cases[] = {{81.1f, "1m 21s", Face::GREEN},
				 {81, "1m 20s", Face::YELLOW},
				 {40.6f, "40s", Face::YELLOW},
				 {40.5f, "40s", Face::RED}};
	for (const auto &[left, text, color] : cases) {
		Face &face = *InLevel_UIEventHandler::Instance()->LevelTimer;
		LeaveOnTheClock(left);
		EXPECT_EQ(TextOf("ChallengeClock"), text);
		EXPECT_EQ(face.sliderFill->Color_(), color) << left;
		EXPECT_EQ(IsShown("ChallengeClock/Plus"), color == Face::RED) << left;
		TakePicture("challenge-clock-" + engine::ToText(left));
		// Gives the clock 5 s of room while it isn't red, so that it can't pass into the next
		// colour before the tap is judged.
		Clock().timeLeftInSeconds += color == Face::RED ? 0 : 5;
		Tap("ChallengeClock/Touch");
		EXPECT_EQ(Comes("ModalBuyTime", 0.3f), color == Face::RED) << left;
	}
	// The last case was red, so its offer is still open and holds the clock.
	EXPECT_FALSE(ClockRuns());
	Tap("ModalBuyTime/Decline");
	EXPECT_TRUE(ClockRuns()) << "there was time left";
}

TEST(Challenge, TheExitOffersShopTimeAndLeavingAndTheTimeIsKept) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	LeaveOnTheClock(100);
	Tap("HUD/Exit");
	Look("challenge-exit");
	Tap("ModalChallengeExit/Shop");
	EXPECT_FALSE(ClockRuns());
	EXPECT_THAT(CardsShown(), testing::Not(IsEmpty()));
	CloseShop();
	Tap("HUD/Exit");
	Tap("ModalChallengeExit/Time");
	Tap("ModalBuyTime/Close");
	EXPECT_TRUE(ClockRuns()) << "neither dialog comes back";

	Tap("HUD/Exit");
	// The exit dialog has to be up and the clock standing before the time is read, since it is
	// compared exactly later.
	journey.Run(0.2f);
	float left = Clock().TimeLeftInSeconds();
	Tap("ModalChallengeExit/Leave");
	ASSERT_TRUE(Comes("LevelOptions"));
	journey.LeaveForMap();
	journey.Enter(CHALLENGE);
	journey.Run(1);
	// The intro of the new visit holds the clock, so the second that has passed costs nothing.
	EXPECT_EQ(Clock().TimeLeftInSeconds(), left);

	StartTheClock();
	LeaveOnTheClock(70);
	Win();
	Tap("ModalChallengeVictory/Okay");
	EXPECT_EQ(Stored(0), 1);
	std::vector<std::string> steps;
	// The seconds left are divided by 10 to hide the few that pass between the steps: 162 gives
	// 16, just under 100 gives 9 and just under 70 gives 6.
	for (const Report &report : ArrivedReports("level step cooldown optional"))
		steps.push_back(report.Values("level step optional") + " " +
						engine::ToText(std::stoi(report["cooldown"]) / 10));
	auto step = [](const char *rest) { return CHALLENGE + std::string(rest); };
	// The order in which the reports arrive isn't part of the check, but their number is, with one
	// "stuck" for each of the three exits.
	EXPECT_THAT(steps, UnorderedElementsAre(step(" start False 16"), step(" stuck False 9"), step(" stuck False 9"),
											step(" add_time False 9"), step(" stuck False 9"), step(" start False 9"),
											step(" victory False 6")));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Challenge, AWinTakesItsQuestionsAway) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	InLevel_UIEventHandler::Instance()->LevelOptionsButtonClicked();
	ASSERT_TRUE(Comes("ModalChallengeExit"));
	// Both questions are opened through the handler, so that two dialogs are waiting when the
	// level is won.
	InLevel_UIEventHandler::Instance()->ShowBuyTimePopup();
	ASSERT_TRUE(Comes("ModalBuyTime"));
	Game::Instance->LevelCompleted();
	journey.Run(0.5f);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty()) << "nobody buys time for a won level";
	TapThroughTheWinScreen();
	EXPECT_TRUE(Comes("ModalChallengeVictory"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Challenge, WithNoStageLeftItIsPlayedForTenMinutesAndGivesNothing) {
	Journey journey({.tips = false});
	// The three stages are numbered 0 to 2, so three wins leave none. It must be set before
	// entering, as the intro shows the time limit.
	Row().TimesWon = 3;
	journey.Enter(CHALLENGE);
	ASSERT_TRUE(Comes("ModalChallengeIntro"));
	EXPECT_EQ(TextOf("ModalChallengeIntro/Time/Value"), "10m 0s");
	StartTheClock();
	Win();
	EXPECT_FALSE(IsShown("ModalChallengeVictory/Okay"));
	// Without a reward there is nothing to confirm, and the way to the map needs no tap.
	EXPECT_TRUE(ReachesTheMap());
	EXPECT_EQ(Stored(0) + Stored(1) + Stored(2), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- More time ----

TEST(Challenge, TimeIsFreeOnceAndThenDearerWithinAnAttempt) {
	// Hired before the Journey, so that no report of the game escapes it.
	Spy &spy = Spy::Hire();
	Journey journey(WITHOUT_TIPS);
	Currencies::SetPremium(1000);
	StartTheClock();
	// The first purchase is free, then the price doubles from 50 up to 200 and stays there.
	for (int price : {0, 50, 100, 200, 200}) {
		// Ten seconds are well within the red part, where a touch on the clock opens the offer.
		LeaveOnTheClock(10);
		int gems = Currencies::Premium();
		Tap("ChallengeClock/Touch");
		Look(price ? "challenge-buy" : "challenge-buy-free");
		EXPECT_EQ(IsShown("Buy/Free"), price == 0);
		// The free offer still shows the usual price, struck through.
		EXPECT_EQ(Shown("Buy/Price")->Get<engine::Label>()->Text(), price ? engine::ToText(price) : "[s] 50 [/s]");
		float left = Clock().TimeLeftInSeconds();
		Tap("ModalBuyTime/Buy");
		EXPECT_EQ(gems - Currencies::Premium(), price);
		EXPECT_NEAR(Clock().TimeLeftInSeconds(), left + 60, 0.3f);
	}
	// The counter goes up with each purchase, although nobody has left the level.
	EXPECT_EQ(Row().TimesExitedWithoutEnd, 5);
	std::vector<std::string> spent;
	// The free purchase is reported as well, with an amount of 0.
	for (auto &[name, report] : spy.heard)
		if (name == "econ_spend" && report["level"] == CHALLENGE)
			spent.push_back(report["amount"]);
	EXPECT_THAT(spent, ElementsAre("0", "50", "100", "200", "200"));

	ASSERT_TRUE(ClockRuns());
	LeaveOnTheClock(0.01f);
	Look("challenge-time-up");
	EXPECT_TRUE(IsShown("TimeUp"));
	// Half a second has passed in Look. The offer stays away for another 0.4 s and comes within
	// the next 0.3, so the banner stands alone for about a second.
	EXPECT_FALSE(Comes("ModalBuyTime", 0.4f));
	EXPECT_TRUE(Comes("ModalBuyTime", 0.3f));
	Look("challenge-buy-at-zero");
	EXPECT_FALSE(IsShown("TimeUp"));
	// Declining with no time left ends the attempt, while with time left the level goes on.
	PressBack();
	ASSERT_TRUE(ReachesTheMap());
	journey.Arrive();
	journey.Enter(CHALLENGE);
	EXPECT_EQ(Clock().TimeLeftInSeconds(), 162);
	// A new attempt starts again at the lowest price, but the free purchase doesn't come back.
	EXPECT_EQ(Clock().GetTimeBoostCost(), 50);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Challenge, TheOfferSaysHowMuchTimeItGives) {
	Journey journey(WITHOUT_TIPS);
	const std::pair<float, const char *> cases[] = {
		{45.7f, "+45 seconds"}, {60, "+1 minute"}, {90, "+1 min 30 sec"}, {120, "+2 minutes"}};
	for (auto [seconds, text] : cases) {
		Row().ChallengeTimeLimitSecondsPurchase = seconds;
		InLevel_UIEventHandler::Instance()->ShowBuyTimePopup();
		ASSERT_TRUE(Comes("ModalBuyTime"));
		EXPECT_EQ(TextOf("ModalBuyTime/Amount"), text);
		// The clock hasn't started yet, so declining leads back to the intro and not into the
		// level.
		Tap("ModalBuyTime/Decline");
		ASSERT_TRUE(Comes("ModalChallengeIntro"));
	}
}

// Two fingers may hit the button in one frame.
TEST(Challenge, TwoPressesAtOnceBuyTimeOnce) {
	Journey journey(WITHOUT_TIPS);
	// The free purchase counts as used, so a second charge would show in the gems.
	Controller::hasReceivedFreeTimeBoost = true;
	Currencies::SetPremium(500);
	StartTheClock();
	LeaveOnTheClock(0.01f);
	ASSERT_TRUE(Comes("ModalBuyTime"));
	Ref<engine::Button> buy = Shown("ModalBuyTime/Buy")->Get<engine::Button>();
	// No frame passes between the two clicks, so the second must be refused before the dialog has
	// closed. One price of 50 leaves 450.
	buy->Click();
	buy->Click();
	EXPECT_TRUE(ClockRuns());
	EXPECT_EQ(Currencies::Premium(), 450);
	EXPECT_THAT(PopupManager::ModalDialogs, IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Challenge, ARefusedPurchaseChargesNothingAndTheOfferComesBack) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	LeaveOnTheClock(0.01f);
	// Even the free one is refused while the player may not buy.
	for (bool mayBuy : {false, true}) {
		// The first round has the free purchase at hand but forbids buying. The second allows
		// buying, with the free one used and 49 gems against a price of 50.
		Game::NoPurchaseModeOn = !mayBuy;
		Controller::hasReceivedFreeTimeBoost = mayBuy;
		Currencies::SetPremium(49);
		Tap("ModalBuyTime/Buy");
		journey.Run(0.5f);
		EXPECT_FALSE(IsShown("ModalBuyTime"));
		// Lacking gems lead on to the store, while a forbidden purchase ends with a message that
		// the back key closes.
		if (mayBuy)
			LeaveTheGemStoreEmptyHanded();
		else
			PressBack();
		EXPECT_TRUE(Comes("ModalBuyTime"));
		EXPECT_EQ(Currencies::Premium(), 49);
		// A refusal must not use up the free purchase either.
		EXPECT_EQ(Controller::hasReceivedFreeTimeBoost, mayBuy);
		EXPECT_EQ(Clock().TimeLeftInSeconds(), 0);
		EXPECT_EQ(Journey::Current()->State(), LevelStateID::Playing);
	}
}

TEST(Challenge, APlayerWhoTapsTheClockUnderTheBannerGetsOneOffer) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	LeaveOnTheClock(0.01f);
	TapAt(OnScreen(Shown("ChallengeClock")));
	EXPECT_TRUE(Comes("ModalBuyTime", 0.3f));
	// Waits past the moment at which the banner would have opened the offer by itself. A second
	// offer would keep the clock standing after the purchase.
	journey.Run(1.5f);
	Tap("ModalBuyTime/Buy");
	EXPECT_TRUE(ClockRuns());
}

TEST(Challenge, BoughtTimeAndItsPriceOutlastAKill) {
	Live([] {
		Journey journey(WITHOUT_TIPS);
		Currencies::SetPremium(80);
		StartTheClock();
		// The first purchase is free and the second costs 50, so 30 of the 80 gems are left and
		// the next price is 100.
		for (int purchase = 0; purchase < 2; purchase++) {
			LeaveOnTheClock(0.01f);
			Tap("ModalBuyTime/Buy");
			journey.Run(0.2f);
		}
	});
	Journey journey(WITHOUT_TIPS);
	EXPECT_EQ(Currencies::Premium(), 30);
	// Exactly the bought minute: the clock was saved with the purchase, not in the 0.2 s after it.
	EXPECT_EQ(Clock().TimeLeftInSeconds(), 60);
	EXPECT_EQ(Clock().GetTimeBoostCost(), 100);
	EXPECT_GE(Row().TimesExitedWithoutEnd, 2);
}

TEST(Challenge, ASaveWithNoTimeLeftStaysWithout) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	LeaveOnTheClock(0.01f);
	journey.LeaveForMap();
	journey.Enter(CHALLENGE);
	// A stored 0 is a real value and must not be taken for a missing one, which would give the
	// full time again.
	EXPECT_EQ(Clock().TimeLeftInSeconds(), 0);
	StartTheClock();
	EXPECT_TRUE(Comes("ModalBuyTime"));
}

// ---- The shop's tutorial ----

TEST(Challenge, TheShopIsTaughtOnceAndTheClockRunsAgain) {
	using State = Controller::TutorialState;
	Journey journey;
	Merger::ReadTips();
	journey.Enter(CHALLENGE);
	StartTheClock();
	const std::pair<bool, std::function<void()>> answers[] = {
		{true, [] { Tap("ModalChallengeLevelsShopTutorial/Shop"); }},
		{false, PressBack},
		{false, [] { Tap("ModalChallengeLevelsShopTutorial/Close"); }}};
	for (const auto &[opensShop, answer] : answers) {
		// The tip counts as read after the first round. It is forgotten here so that each answer
		// can be tried.
		std::erase(TomeTip::TipsShownBefore, "Tip_Challenge_Levels_Shop");
		LeaveOnTheClock(48.8f);
		EXPECT_FALSE(TomeTip::AnyTutorialShowing());
		ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 1));
		// The tutorial begins at 48.6 s, which is 0.3 of 162. The clock must stop in the first
		// frame that reaches it, hence the tolerance of one frame.
		EXPECT_NEAR(Clock().TimeLeftInSeconds(), 48.6f - Journey::FRAME / 2, Journey::FRAME);
		Look("challenge-shop-tip");
		Merger::ReadTips();
		Look("challenge-shop-dialog");
		EXPECT_EQ(Clock().ShopTutorialState, State::ShowShopButton);
		// More than a second of looking and reading lies in between, so a running clock would be
		// well below this.
		EXPECT_GT(Clock().TimeLeftInSeconds(), 48.5f);
		answer();
		if (opensShop) {
			EXPECT_FALSE(ClockRuns());
			TakePicture("challenge-shop");
			EXPECT_EQ(Clock().ShopTutorialState, State::ShopIsOpen);
			CloseShop();
		}
		EXPECT_TRUE(ClockRuns());
		EXPECT_EQ(Clock().ShopTutorialState, State::Disabled);
		EXPECT_FALSE(TomeTip::AnyTutorialShowing());
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The victory ----

TEST(Challenge, EachVictoryGivesItsRewardOnceOrDoubledAndLeadsToTheNextStage) {
	Journey journey(WITHOUT_TIPS);
	StartTheClock();
	LeaveOnTheClock(100.5f);
	Win();
	Look("challenge-victory");
	EXPECT_FALSE(IsShown("ChallengeClock"));
	// Of 162 s about 100.5 are left, so 61.5 were taken, and the half second is cut off.
	EXPECT_EQ(TextOf("ModalChallengeVictory/Time/Value"), "1m 1s");
	EXPECT_FALSE(IsShown("ModalChallengeVictory/Power"));
	Currencies::SetPremium(500);
	Tap("ModalChallengeVictory/Okay");
	// This tap on the other button comes after the choice is made, so it must neither double the
	// reward nor cost gems.
	TapAt(OnScreen(Shown("ModalChallengeVictory/Double")));
	ASSERT_TRUE(ReachesTheMap());
	EXPECT_EQ(Stored(0), 1);
	EXPECT_EQ(Currencies::Premium(), 500);

	journey.Arrive();
	journey.Enter(CHALLENGE);
	EXPECT_EQ(Clock().TimeLeftInSeconds(), 138);
	StartTheClock();
	Win();
	journey.Run(0.3f);
	// The back key takes the reward too, so a victory can't be closed without it.
	PressBack();
	ASSERT_TRUE(ReachesTheMap());
	EXPECT_EQ(Stored(1), 1);

	journey.Arrive();
	journey.Enter(CHALLENGE);
	StartTheClock();
	// The clock now stands near 172 s, above the 112 s of the third stage. The time shown as taken
	// must not suffer from that.
	Clock().AwardMoreTime(60);
	int price = Row().GetChallengeRewardDupeCost(2);
	// One gem short, so doubling leads to the store, and nothing may be given or charged before
	// the player has chosen.
	Currencies::SetPremium(price - 1);
	Win();
	Tap("ModalChallengeVictory/Double");
	LeaveTheGemStoreEmptyHanded();
	Look("challenge-victory-dragon");
	EXPECT_EQ(Stored(2), 0);
	EXPECT_EQ(Currencies::Premium(), price - 1);
	EXPECT_EQ(TextOf("ModalChallengeVictory/Time/Value"), "0s") << "bought time isn't time taken";
	EXPECT_EQ(TextOf("ModalChallengeVictory/Power"),
			  engine::ToText(Row().GetChallengeReward(2)->DragonPower) + " Dragon Power");
	// Enough for two doublings, so that a second charge could go through if the tap after it
	// counted.
	Currencies::SetPremium(2 * price);
	Tap("ModalChallengeVictory/Double");
	TapAt(OnScreen(Shown("ModalChallengeVictory/Double")));
	TakePicture("challenge-victory-doubled");
	// Another dialog takes the victory away, and it comes back.
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("", ""), PopupAdditionMode::STACK);
	Tap("Confirm");
	ASSERT_TRUE(ReachesTheMap());
	EXPECT_EQ(Stored(2), 2);
	EXPECT_EQ(Currencies::Premium(), price);
	EXPECT_EQ(Row().TimesWon, 3);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

namespace {

// Enters the challenge, and gives it the time to finish a win that it was saved with.
void LookInAgain() {
	Journey journey({.tips = false});
	Game::Instance->LoadLevel(CHALLENGE);
	// The result of the wait isn't used, as a level saved as won may already be on its way to the
	// map.
	Journey::Wait([] { return Journey::Place() == CHALLENGE; });
	journey.Run(0.2f);
}

void KillAfterWrites(int count) {
	// Arms itself anew before each write until the count is used up. With 2, two writes go through
	// and the game is killed before the third.
	DatabaseWrites::BeforeNext([count] { count == 0 ? Kill() : KillAfterWrites(count - 1); });
}

} // namespace

struct Ending {
	const char *name;
	// What happens between the win and the kill.
	void (*play)();
	// The wins and stored rewards that must be found after the next two starts.
	int wins;
	int rewards;

	// Lets a failing case be told by its name, since the suite below numbers its tests.
	friend void PrintTo(const Ending &ending, std::ostream *out) { *out << ending.name; }
};

class KilledAfterTheWin : public testing::TestWithParam<Ending> {};

TEST_P(KilledAfterTheWin, TheStageItsRewardAndThePriceGoTogether) {
	Live([] {
		Journey journey(WITHOUT_TIPS);
		Currencies::SetPremium(500);
		// The gems are saved before the level is won, so a kill afterwards can't be the reason for
		// a wrong balance.
		HwSaveLoad::SaveEssentials();
		StartTheClock();
		// Only the state is set here, because each ending decides for itself how far the win
		// screen is tapped through.
		Journey::Current()->SetState(LevelStateID::Complete);
		GetParam().play();
	});
	// One life finishes what the killed one left, and the next reads the result from a fresh
	// start.
	Live(LookInAgain);
	Journey journey({.tips = false});
	EXPECT_EQ(Row().TimesWon, GetParam().wins);
	EXPECT_EQ(Stored(0), GetParam().rewards);
	// Two rewards mean that the doubling was kept, and then its price must be gone as well. In the
	// other cases the 500 gems are untouched.
	EXPECT_EQ(Currencies::Premium(), GetParam().rewards == 2 ? 500 - Row().GetChallengeRewardDupeCost(0) : 500);
}

const Ending ENDINGS[] = {
	{"BeforeAnySave", TapThroughTheWinScreen, 0, 0},
	{"AfterAPause", [] { engine::Engine::Pause(true); }, 1, 1},
	{"AfterOkay", [] { TapThroughTheWinScreen(), Tap("ModalChallengeVictory/Okay"); }, 1, 1},
	{"AfterDoubling", [] { TapThroughTheWinScreen(), Tap("ModalChallengeVictory/Double"); }, 1, 2},
	{"OnTheWayToTheMap",
	 [] {
		 TapThroughTheWinScreen();
		 Tap("ModalChallengeVictory/Okay");
		 // Returns as soon as the scenes begin to change, so the life ends in the middle of the
		 // way.
		 Journey::Wait([] { return Game::IsChangingScenes; });
	 },
	 1, 1},
};
INSTANTIATE_TEST_SUITE_P(Challenge, KilledAfterTheWin, testing::ValuesIn(ENDINGS));

TEST(Challenge, NoWriteBetweenDoublingAndTheMapPartsThePriceFromItsRewards) {
	std::set<std::string> outcomes;
	bool hasArrived = false;
	// Each round lets one more write through before the kill. The last is the round in which the
	// game reaches the map before its writes run out.
	for (int writes = 0; !hasArrived; writes++) {
		// A new folder for each round, so that no save of an earlier one is found.
		DataFolder folder;
		hasArrived = Live([writes] {
						 DatabaseWrites::Watch();
						 Journey journey(WITHOUT_TIPS);
						 // A fixed price of 10 makes the expected balance 490.
						 Row().ChallengeData->front().RewardDupeCostGems = 10;
						 Currencies::SetPremium(500);
						 HwSaveLoad::SaveEssentials();
						 StartTheClock();
						 Win();
						 // The button must be within reach before the kill is armed, so that the
						 // writes leading up to it aren't counted.
						 ASSERT_TRUE(Journey::Wait([] { return bool(WithinReach("ModalChallengeVictory/Double")); }));
						 KillAfterWrites(writes);
						 Tap("ModalChallengeVictory/Double");
						 ASSERT_TRUE(ReachesTheMap());
						 Tell("arrived");
					 }) == "arrived";
		// Gives a saved but unfinished win the chance to complete before the outcome is read.
		Live(LookInAgain);
		outcomes.insert(Live([] {
			Journey journey({.tips = false});
			Tell(engine::Format("{0} won, {1} rewards, {2} gems", Row().TimesWon, Stored(0), Currencies::Premium()));
		}));
	}
	// A third text would mean that some kill parted the win, the rewards and the price. Both must
	// occur, so the kills have to fall on either side of the deciding write.
	EXPECT_THAT(outcomes, ElementsAre("0 won, 0 rewards, 500 gems", "1 won, 2 rewards, 490 gems"));
}

TEST(Challenge, TheWelcomeOfCompetitionsOnlyComplains) {
	Journey journey;
	// Adding the component is enough to bring the complaint, and it must be the one report.
	engine::SceneObject::Create("Welcome")->Add<Component_Lumo_ModalChallengeWelcome>();
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("Competition events are deprecated!")));
}
