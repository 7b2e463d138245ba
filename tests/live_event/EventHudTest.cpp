// The live event on both HUDs: its button and announcements, its mode, its bars, and the ways out of its level.

#include "Screens.h"

#include "app/Game.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/GameActionTypeID.h"
#include "level/goals/Goal.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "platform/local/LoopbackServer.h"
#include "support/players/Moves.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"

using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Hud = InLevel_UIEventHandler;

namespace {

constexpr const char *BUTTON = "Place_Event/Button", *BUTTON_TEXT = "Place_Event/Timer";

// Heals squares that no fog covers, and lets the HUD look at them.
void HealTo(int livingSquares) {
	Ref<Board> board = Board::Instance();
	int missing = livingSquares - board->GetHealedCellCount();
	// Runs over a copy, since healing may change the board's own list. Fogged cells are passed
	// over without lowering the number still missing.
	for (const Ref<Cell> &cell : Board::Cells(board->DeadCells))
		if (!cell->Fogged() && missing-- > 0)
			cell->TryInstantHeal();
	// A number below what is healed already can't be reached, and the wait fails after five
	// seconds. In a helper ASSERT ends just the helper, so the test itself runs on.
	ASSERT_TRUE(Journey::Wait([&] { return board->GetHealedCellCount() == livingSquares; }, 5));
	Journey::Run(1.5f);
}

// The points are counted and reach the bar at once.
void Gain(int points) {
	const HwEventDefinition &event = *HwEventManager::eventDefinition;
	int before = HwEventManager::GetCurrentEventCurrency();
	HwEventManager::RecieveEventCurrency(points, 0, 0);
	Component_Lumo_EventBar::Instance()->AnimateIncrease(
		event.GetEventProgress(before), event.GetEventProgress(before + points), event.GetRewardTiers());
}

void SetPoints(int points) {
	// Writes the points straight into the record and redraws, so tiers that are skipped this way
	// announce no prize.
	TestEvent::Record()->m_eventProgress = points;
	HwEventManager::RefreshEventUI();
}

// The bar's label, and a sign for each mark.
std::string Bar() {
	// 300 points give "50/250 oo....", which is 50 of the 250 points between the marks at 250 and
	// 500, with two of six marks filled. The star is the full sign of the last mark.
	std::string text = TextOf("EventBar/Bar") + " ";
	for (const Ref<engine::UISprite> &mark : Shown("EventBar/Marks")->GetAllBelow<engine::UISprite>())
		if (mark->Name() != "Plate")
			text += mark->SpriteName() == "UI_Event_Dot_Full"    ? 'o'
					: mark->SpriteName() == "UI_Event_Star_Full" ? '*'
																 : '.';
	return text;
}

void MinimiseAndRestore() {
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
}

void CompleteGoals(size_t count) {
	// Goes through the chains in order and completes the first open goals it meets. The count is
	// checked before it is lowered, since as an unsigned number it would wrap around below 0. If
	// fewer goals are open than asked for, just those are completed.
	for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
		for (const engine::Def<Goal> &goal : Journey::Current()->Data->GoalChain(chain))
			if (!goal->Complete() && count > 0) {
				goal->ForceComplete();
				count--;
			}
}

} // namespace

TEST(EventHud, TheTeaserAndThePromoComeOnceFromSevenDragonPower) {
	Spy &spy = Spy::Hire();
	EventJourney journey(
		{.place = "Level_Home", .dragonPower = 6, .time = TestEvent::COUNTDOWN, .announcements = true});
	EXPECT_EQ(NextDialog(), "");
	EXPECT_FALSE(IsShown(BUTTON));

	journey.RaiseCampPowerTo(7);
	ASSERT_EQ(NextDialog(), TEASER);
	TakePicture("event-teaser");
	EXPECT_THAT(TextOnScreen(), testing::AllOf(HasSubstr("Event: Lantern Night"), HasSubstr("25 Dragon Power"),
											   HasSubstr("Starts in\n14 min")));
	TapAt({20, 360});
	EXPECT_EQ(NextDialog(), TEASER) << "a tap beside it";
	Answer("Confirm");
	EXPECT_EQ(NextDialog(), "");
	EXPECT_THAT(TextOf(BUTTON_TEXT), HasSubstr("Next in \n14 min"));
	TakePicture("event-camp-countdown");
	Tap(BUTTON);
	EXPECT_EQ(NextDialog(), TEASER);
	Answer("Close");
	EXPECT_THAT(Heard(spy, "event_funnel", "step"),
				testing::UnorderedElementsAre("visible", "pre_event", "click", "pre_event"));

	journey.SkipTo(TestEvent::START);
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	TakePicture("event-promo");
	// Seven Dragon Power is enough to hear about the event, but playing takes 25. So the button
	// says Okay and only closes the dialog, and the player stays in the camp.
	EXPECT_EQ(TextOf("Modals/Requirement"), "You need 25 Dragon Power to take part.");
	EXPECT_EQ(TextOf("Modals/Confirm"), "Okay");
	Answer("Confirm");
	EXPECT_EQ(NextDialog(), "");
	EXPECT_EQ(journey.Place(), "Level_Home");
	// The map must not repeat the promo that was seen in the camp.
	journey.LeaveForMap();
	EXPECT_EQ(NextDialog(), "");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventHud, TheMapAnnouncesItAndItsButtonLeadsIn) {
	Spy &spy = Spy::Hire();
	EventJourney journey({.place = "map", .time = TestEvent::COUNTDOWN, .announcements = true});
	EXPECT_EQ(NextDialog(), TEASER);
	journey.SkipTo(TestEvent::NOW);
	journey.Enter("Level_Start_1");
	journey.LeaveForMap();
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	// Called for its side effect: it takes away what has been heard, so the steps checked below
	// begin with the closing of this dialog.
	Heard(spy, "event_funnel", "step");
	Answer("Close");

	// The device's clock runs two days ahead of the server's.
	journey.SkipTime(2 * 86400);
	// The two shifts cancel out, so the end is still a little under 40 hours away, which reads as
	// 1 d, 15 hr. Coming back from the background makes the game take up the server's time again.
	LoopbackServer::SetClockOffset(-2 * 86400);
	MinimiseAndRestore();
	journey.WaitForFetch();
	journey.Run(1.1f);
	EXPECT_EQ(TextOf(BUTTON_TEXT), "1 d, 15 hr");
	TakePicture("event-map");
	Tap(BUTTON);
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	EXPECT_EQ(TextOf("Modals/TimeLeft/Time"), "1 d, 15 hr");
	EXPECT_FALSE(IsShown("Modals/Requirement"));
	EXPECT_EQ(TextOf("Modals/Confirm"), "Play");
	Tap("Modals/Confirm");
	journey.Arrive();
	EXPECT_EQ(journey.Place(), TestEvent::LEVEL);
	Texts steps = Heard(spy, "event_funnel", "step");
	std::erase(steps, "visible");
	EXPECT_THAT(steps, ElementsAre("confirm_cancel", "click", "confirm_okay", "success"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventHud, WithoutItsPicturesThereIsNoButtonUntilItStarts) {
	HwLiveEventResponse data = TestEvent::Data();
	// Changes each picture's path so that none can be loaded. During the countdown this keeps
	// teaser and button away, but a started event can be played without pictures, so then both the
	// dialog and the button must come.
	for (auto &[key, path] : data.ExternalResources)
		path = "/pictures/Lost_" + key + ".png";
	EventJourney journey({.place = "Level_Home", .data = data, .time = TestEvent::COUNTDOWN, .announcements = true});
	EXPECT_EQ(NextDialog(), "");
	EXPECT_FALSE(IsShown(BUTTON));
	journey.SkipTo(TestEvent::START);
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	EXPECT_TRUE(IsShown(BUTTON));
	Tap("Modals/Confirm");
	journey.Arrive();
	journey.Run(1.5f);
	EXPECT_TRUE(IsShown("EventCountdown/StandIn"));
}

TEST(EventHud, HealedLandOpensOfferGachaAndShopInTurn) {
	EventJourney journey;
	Ref<Hud> hud = Hud::Instance();
	EXPECT_FALSE(IsShown("Place_Gacha/Gacha")) << "also in the first second";
	journey.Run(4);
	TakePicture("event-level");
	for (const char *part : {"EventBar", "EventCountdown/Clock", "EventCountdown/Mission", "EventOffer/Button"})
		EXPECT_TRUE(IsShown(part)) << part;
	for (const char *part : {"Purse/Energy", "HUD/Points", "Place_Gacha/Gacha", "Place_Shop/Shop", BUTTON, "EggBank"})
		EXPECT_FALSE(IsShown(part)) << part;
	EXPECT_EQ(TextOf("EventCountdown/Clock"), "1 d, 15 hr");
	EXPECT_EQ(hud->backgroundRenderer->sprite, engine::Resources::Get<engine::Sprite>("Event_Backdrop_Night"));

	int atFirst = Board::Instance()->GetHealedCellCount();
	// One square short of what opens the offer, then exactly enough. Gacha and shop are tried in
	// the same way, at 40 and 41 and at 70 and 71 healed squares.
	HealTo(atFirst + 4);
	EXPECT_EQ(OpenDialog(), "");
	HealTo(atFirst + 5);
	ASSERT_EQ(OpenDialog(), OFFER);
	Answer("Close");
	HealTo(40);
	EXPECT_EQ(OpenDialog(), "");
	HealTo(41);
	ASSERT_EQ(OpenDialog(), GACHA);
	Answer("Close");

	// A new visit to the level must keep what was unlocked, without opening the dialogs that have
	// been seen.
	journey.LeaveForMap();
	journey.Enter(TestEvent::LEVEL);
	HealTo(70);
	EXPECT_FALSE(IsShown("Place_Shop/Shop"));
	HealTo(71);
	EXPECT_TRUE(IsShown("Place_Shop/Shop"));
	TakePicture("event-level-unlocked");
	EXPECT_EQ(NextDialog(), "");
	EXPECT_TRUE(IsShown("Place_Gacha/Gacha"));
	Tap("Exit");
	journey.Run(0.5f);
	EXPECT_FALSE(Shown("LevelOptions/Reset")->Get<engine::Button>()->Enabled());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventHud, AGachaWithoutSquaresOpensByPointsOrNever) {
	HwLiveEventResponse data = TestEvent::Data();
	data.CustomParameters->gachaUnlockThreshold = 0;
	data.CustomParameters->gachaProgressUnlockThreshold = 50;
	EventJourney journey({.data = data});
	// Zero squares switches that way of opening off, so the points decide. They must go beyond the
	// threshold: 50 isn't enough, 51 is.
	SetPoints(50);
	EXPECT_EQ(NextDialog(), "");
	SetPoints(51);
	EXPECT_EQ(NextDialog(), GACHA);

	data.CustomParameters->gachaProgressUnlockThreshold = 0;
	// The ID is kept, so the new definition belongs to the same record with its 51 points. With
	// both thresholds at 0 the gacha must stay shut, and 51 > 0 must not count as reached.
	data.ID = HwEventManager::eventDefinition->GetID();
	HwEventManager::eventDefinition = std::make_shared<HwEventDefinition>(data);
	EXPECT_FALSE(Hud::Instance()->IsGachaUnlocked());
}

TEST(EventHud, TheBarStopsOnceAtEveryPrize) {
	EventJourney journey;
	Ref<DrawnObject> lamp = journey.Put(TestEvent::LAMP_25);
	journey.Run(1);
	ASSERT_TRUE(Moves::Tap(lamp));
	ASSERT_TRUE(journey.Wait([&] { return !lamp; }, 5));
	journey.Run(0.4f);
	EXPECT_EQ(Bar(), "25/100 ......");

	SetPoints(80);
	// 80 + 220 = 300 crosses the tiers at 100 and 250. The bar waits at each while its prize is
	// shown, reading 0/150 and then 0/250, and at last runs on to 300 - 250 = 50.
	Gain(220);
	float running = 0;
	for (const char *stop : {"0/150 o.....", "0/250 oo....", "50/250 oo...."}) {
		// Steps until a prize opens or the bar is at its goal. Only this time counts as running,
		// not the second spent in front of each dialog.
		for (int frame = 0; frame < 100 && OpenDialog().empty() && Bar() != "50/250 oo...."; frame++) {
			engine::Engine::Step(0.01f);
			running += 0.01f;
		}
		journey.Run(1);
		EXPECT_EQ(Bar(), stop);
		if (OpenDialog().empty())
			break;
		TakePicture("event-prize");
		PressBack();
	}
	EXPECT_LE(running, 0.6f);
	EXPECT_GT(running, 0.2f);

	// One frame crosses two tiers, and two gains overlap.
	Gain(700);
	engine::Engine::Step(0.33f);
	Gain(450);
	// 300 + 700 = 1000 passes 500 and 900, and 1000 + 450 = 1450 passes 1400. All three prizes
	// must come in order, though the second gain begins before the first has run out.
	EXPECT_THAT(AnnouncedPrizes(), ElementsAre(TestEvent::PRIZES[2], TestEvent::PRIZES[3], TestEvent::PRIZES[4]));
	EXPECT_EQ(Bar(), "50/600 ooooo.");

	SetPoints(1900);
	// 1900 + 150 = 2050 goes past the last threshold of 2000. From here the bar stays full at
	// 600/600, and further points bring no prize.
	Gain(150);
	EXPECT_THAT(AnnouncedPrizes(), ElementsAre(TestEvent::PRIZES[5]));
	Gain(10);
	EXPECT_THAT(AnnouncedPrizes(), IsEmpty());
	EXPECT_EQ(Bar(), "600/600 ooooo*");
	EXPECT_EQ(Shown("EventBar/Bar")->Get<engine::Slider>()->Value(), 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventHud, TheBarCatchesUpWithLateGainsAndLongFrames) {
	EventJourney journey;
	const HwEventDefinition &event = *HwEventManager::eventDefinition;
	// Moves only the bar and leaves the counted points alone, so a test can let gains reach it in
	// an order of its own.
	auto arrive = [&](int from, int to) {
		Component_Lumo_EventBar::Instance()->AnimateIncrease(event.GetEventProgress(from), event.GetEventProgress(to),
															 event.GetRewardTiers());
	};
	// The later gain arrives first. The prize at 100 belongs to the earlier one, from 80 to 105,
	// and must be announced once, while the bar must not fall back from 130 to 105.
	arrive(105, 130);
	journey.Run(1);
	arrive(80, 105);
	EXPECT_THAT(AnnouncedPrizes(), ElementsAre(TestEvent::PRIZES[0]));
	EXPECT_EQ(Bar(), "30/150 o.....");

	// Fifty times the speed makes a single frame long enough to cross 250, 500 and 900 together.
	// The scale is put back before the dialogs are dealt with.
	engine::Clock::SetTimeScale(50);
	arrive(130, 900);
	journey.Run(Journey::FRAME);
	engine::Clock::SetTimeScale(1);
	EXPECT_THAT(AnnouncedPrizes(), ElementsAre(TestEvent::PRIZES[1], TestEvent::PRIZES[2], TestEvent::PRIZES[3]));
	EXPECT_EQ(Bar(), "0/500 oooo..");
}

TEST(EventHud, TheMissionShowsItselfAtTheSecondGoalAndPaysOnceAtTheLast) {
	Live([] {
		EventJourney journey;
		journey.Run(1.5f);
		CompleteGoals(1);
		EXPECT_EQ(NextDialog(), "");
		EXPECT_EQ(TextOf("EventCountdown/Mission"), "1/12");
		CompleteGoals(1);
		ASSERT_EQ(NextDialog(), MISSION);
		TakePicture("event-mission");
		EXPECT_EQ(TextOf("Modals/Progress/Bar"), "Your progress: 2/12");
		EXPECT_EQ(TextOf("Modals/Item1/Amount") + TextOf("Modals/Item2/Amount") + TextOf("Modals/Item3/Amount"),
				  "+3+25+40");
		EXPECT_EQ(TextOf("Modals/Item1/Level"), "(Level 2)");
		EXPECT_FALSE(IsShown("Modals/Item4"));
		Answer("Okay");
		// The third goal must not open the dialog again. It takes a tap on the mission.
		CompleteGoals(1);
		EXPECT_EQ(NextDialog(), "");
		Tap("EventCountdown/Mission");
		EXPECT_EQ(NextDialog(), MISSION);
		Answer("Close");
		EXPECT_THAT(TestEvent::WaitingForCamp(), IsEmpty());

		// These nine complete the twelve. The life ends with the dialog still open, so the next
		// one shows that the rewards don't wait for it to be closed, and that a second start
		// doesn't pay them again.
		CompleteGoals(9);
		ASSERT_EQ(NextDialog(), MISSION);
		TakePicture("event-mission-done");
		EXPECT_TRUE(IsShown("Modals/Collected"));
		EXPECT_TRUE(IsShown("EventCountdown/Complete"));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	EventJourney journey;
	EXPECT_EQ(NextDialog(), "");
	EXPECT_EQ(TextOf("EventCountdown/Mission"), "12/12");
	EXPECT_THAT(TestEvent::WaitingForCamp(), Contains("Dreamflower_2").Times(3));
	EXPECT_EQ(HwEventManager::GetCurrentEventCurrency(), 40);
}

TEST(EventHud, AResumeWaitsForTheServersTimeAndLeavesWithoutIt) {
	Spy &spy = Spy::Hire();
	EventJourney journey;
	Ref<DrawnObject> reeds = journey.Put("Event_Reeds_1");
	// Nothing is merged on the board: the action is reported as if it had been, and the result is
	// the difference in points. The same action brings 3 when the server's time is known and 0
	// while it is awaited.
	auto pointsOfAMerge = [&] {
		int before = HwEventManager::GetCurrentEventCurrency();
		HwEventManager::OnGameAction(GameActionTypeID::Match5Groups, reeds, 1);
		return HwEventManager::GetCurrentEventCurrency() - before;
	};
	LoopbackServer::SetMode("time", "slow");
	MinimiseAndRestore();
	// Long frames keep the two seconds far from the real three after which the request is given up.
	journey.Run(2, 0.3f);
	EXPECT_EQ(OpenDialog(), "");
	EXPECT_TRUE(IsShown("EventBar/Offline"));
	EXPECT_EQ(pointsOfAMerge(), 0);
	LoopbackServer::SetMode("time", "");
	journey.WaitForFetch();
	EXPECT_EQ(NextDialog(), "");
	EXPECT_FALSE(IsShown("EventBar/Offline"));
	EXPECT_EQ(pointsOfAMerge(), 3);

	LoopbackServer::SetMode("time", "offline");
	MinimiseAndRestore();
	ArrivedAt("time");
	ASSERT_EQ(NextDialog(), MESSAGE);
	EXPECT_THAT(TextOnScreen(), HasSubstr("You need to be online"));
	journey.Run(3);
	EXPECT_THAT(Heard(spy, "event_funnel", "step"), Contains("offline").Times(1));
	Tap("Modals/Confirm");
	ASSERT_TRUE(journey.Wait([] { return IsShown(BUTTON); }));
	EXPECT_EQ(journey.Place(), "map");
	EXPECT_EQ(TextOf(BUTTON_TEXT), "Offline");
	Tap(BUTTON);
	EXPECT_EQ(NextDialog(), MESSAGE);
	EXPECT_THAT(Heard(spy, "event_funnel", "step"), Not(Contains("click")));
}

TEST(EventHud, TheEndLeadsToTheMapWhereTheNextRoundCountsDown) {
	Spy &spy = Spy::Hire();
	EventJourney journey;
	journey.SkipTo(TestEvent::END);
	ASSERT_EQ(NextDialog(), MESSAGE);
	// Leaves time for the end to be noticed again. There must still be one dialog and one report.
	journey.Run(3);
	EXPECT_THAT(TextOnScreen(), HasSubstr("This event has ended"));
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);
	EXPECT_THAT(Heard(spy, "event_funnel", "step"), Contains("over").Times(1));
	EXPECT_FALSE(IsShown("EventBar"));
	EXPECT_TRUE(IsShown("Purse/Energy"));
	Tap("Modals/Confirm");
	ASSERT_TRUE(journey.Wait([&] { return journey.Place() == "map"; }));
	journey.WaitForFetch();
	ASSERT_TRUE(journey.Wait([] { return IsShown(BUTTON); }));
	EXPECT_THAT(TextOf(BUTTON_TEXT), HasSubstr("Next in \n14 min"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventHud, TheEndIsToldAlsoWhenTheNextEventHasComeFirst) {
	EventJourney journey;
	journey.SkipTo(TestEvent::NOW + TestEvent::ROUND_SECONDS);
	// The next event is the old one with another ID and a later end. Its start lies in the past,
	// so it is live at once, yet the player still stands in the level of the ended one and has to
	// be told and led out.
	HwLiveEventResponse next = HwEventManager::eventDefinition->liveEventResponse;
	next.ID = "next";
	next.EndDateTimestamp += TestEvent::ROUND_SECONDS;
	HwEventManager::OnEventSuccess(next);
	ASSERT_EQ(NextDialog(), MESSAGE);
	EXPECT_THAT(TextOnScreen(), HasSubstr("This event has ended"));
	journey.Run(2);
	EXPECT_FALSE(IsShown("EventBar") || IsShown("EventOffer/Button"));
	// The record is now that of the new event, which must not count as started by a visit that
	// belonged to the old one.
	EXPECT_FALSE(TestEvent::Record()->m_hasUserStartedEvent);
	Tap("Modals/Confirm");
	EXPECT_TRUE(journey.Wait([&] { return journey.Place() == "map"; }));
}

TEST(EventHud, AResumeLooksForANewEventEveryHalfHour) {
	EventJourney journey({.place = "map"});
	auto idAfterAResume = [&](int64_t time) {
		journey.SkipTo(time);
		MinimiseAndRestore();
		journey.Run(1.1f);
		journey.WaitForFetch();
		return HwEventManager::eventDefinition->GetID();
	};
	std::string first = HwEventManager::eventDefinition->GetID();
	EXPECT_EQ(idAfterAResume(TestEvent::END + 10), first);
	// The half hour is counted in running time. These 1800 seconds allow the next fetch, whereas
	// the jump of almost a whole round further down brings none. Frames of 0.3 seconds keep their
	// number at 6000.
	journey.Run(1800, 0.3f);
	std::string second = idAfterAResume(TestEvent::END + 2000);
	EXPECT_NE(second, first);
	EXPECT_EQ(idAfterAResume(TestEvent::END + TestEvent::ROUND_SECONDS + 10), second);
}

TEST(EventHud, AnEventInTheCampLeavesItsHudWhole) {
	EventJourney journey({.place = "Level_Home", .data = TestEvent::DataForCamp()});
	journey.Run(4);
	TakePicture("event-in-camp");
	EXPECT_TRUE(IsShown("Place_Shop/Shop"));
	for (const char *part : {"EventBar/Currency", "EventCountdown/Mission", "Place_Gacha/Gacha", "EventOffer/Button"})
		EXPECT_FALSE(IsShown(part)) << part;

	// Five points short of the first mark, so that one combo brings the first prize.
	SetPoints(95);
	HwEventManager::OnGameAction(GameActionTypeID::MatchCombo, journey.Put("Dreamflower_1"), 3);
	auto sparkles = [] {
		return std::ranges::any_of(engine::Scenes::FindAll<engine::ParticleSystem>(), [](const auto &system) {
			// The parent's name is searched too, so a system below the named effect is found as
			// well. One without a parent counts with its own name.
			Ref<engine::SceneObject> parent = system->Object()->Parent();
			return (system->Name() + (parent ? parent->Name() : "")).find("ShopBuyImpact") != std::string::npos;
		});
	};
	ASSERT_EQ(NextDialog(6), PRIZE);
	EXPECT_FALSE(sparkles());
	Tap("Modals/Confirm");
	EXPECT_TRUE(journey.Wait(sparkles, 1));

	Tap("EventCountdown/Clock");
	ASSERT_EQ(NextDialog(), TEASER);
	EXPECT_EQ(TextOf("Modals/Header"), "Camp Event: Lantern Night");
	EXPECT_THAT(TextOnScreen(), HasSubstr("Ends in\n1 d, 15 hr\nPlay"));
	Answer("Confirm");
	Tap("EventBar/Info");
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	EXPECT_THAT(TextOf("Modals/HowToPlay"), HasSubstr("combos"));
	Answer("Confirm");

	// The camp isn't left when the server is away, nor when the event ends.
	LoopbackServer::SetMode("time", "offline");
	MinimiseAndRestore();
	ArrivedAt("time");
	// In the event's own level the missing server raises the message by itself. In the camp it
	// comes only when the player asks through Info.
	EXPECT_EQ(NextDialog(), "");
	Tap("EventBar/Info");
	EXPECT_EQ(NextDialog(), MESSAGE);
	Answer("Confirm");
	// Hidden by hand, so the check after the end proves that the game shows the button again, and
	// not just that nothing has hidden it.
	SetShown(Hud::Instance()->UberShopButton, false);
	journey.SkipTo(TestEvent::END);
	ASSERT_EQ(NextDialog(), MESSAGE);
	Answer("Confirm");
	journey.Run(1);
	EXPECT_EQ(journey.Place(), "Level_Home");
	for (const char *part : {"Place_Shop/Shop", "Purse/Energy", "HUD/Points"})
		EXPECT_TRUE(IsShown(part)) << part;
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
