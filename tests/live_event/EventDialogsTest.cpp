// The dialogs of a running event: its track, its gacha and its offer.

#include "Screens.h"

#include "app/Game.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Clock.h"
#include "engine/widgets/UISprite.h"
#include "foundation/MakeDef.h"
#include "level/goals/GameActionTypeID.h"
#include "liveops/event/ui/Component_Lumo_Gacha.h"
#include "liveops/event/ui/RewardDiscs.h"
#include "support/services/Payments.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Disc = Component_Lumo_LiveEvent_RewardDisc;

namespace {

// Works only while the dialog is open. The tests use the index of a disc as the index of its tier,
// so the order of this list matters.
std::vector<Ref<Disc>> Discs() {
	return Shown("Modals/Discs")->GetAllBelow<Disc>();
}

// Opens the event's dialog with so many points. A disc reads 'x' with a tick and '!' with the highlight.
std::string TrackAt(int points) {
	// The points are written to the record while no dialog stands, so each call reads a freshly
	// opened one.
	if (!OpenDialog().empty())
		Answer("Close");
	TestEvent::Record()->m_eventProgress = points;
	Tap("EventBar/Info");
	EXPECT_EQ(NextDialog(), LIVE_EVENT);
	std::string track;
	for (const Ref<Disc> &disc : Discs())
		track += disc->Object()->Find("Tick")->IsActive()        ? 'x'
				 : disc->Object()->Find("Highlight")->IsActive() ? '!'
																 : '.';
	// Once all prizes are won, a closing line takes the place of the points, and there is no fill
	// to measure.
	if (!IsShown("Modals/Progress"))
		return track + " " + TextOf("Modals/Collected");
	float fill = engine::Scenes::FindFirst<ModalDialogCounter>()
					 ->Object()
					 ->Find("Track/Progress/Fill")
					 ->Get<engine::Widget>()
					 ->Width();
	// The cast cuts the width down, so a fill of 112.5 reads as 112.
	return track + " " + TextOf("Modals/Progress") + " " + std::to_string(int(fill));
}

// The holder must be on screen and have an icon below it. The result is the prefab name, not the
// name shown to the player.
std::string KindIn(const std::string &holder) {
	return Shown(holder)->GetBelow<Component_Lumo_DrawnObjectIcon>()->PrefabNameOfDrawnObject();
}

// The threshold has to be lowered in the data that the journey starts with, so the tests pass the
// result to its constructor.
HwLiveEventResponse WithOpenGacha() {
	HwLiveEventResponse data = TestEvent::Data();
	data.CustomParameters->gachaUnlockThreshold = 1;
	return data;
}

// Returns void because the fatal assertion needs it. A failure there leaves only this helper, and
// the calling test runs on.
void OpenGacha() {
	Tap("Place_Gacha/Gacha");
	ASSERT_EQ(NextDialog(), GACHA);
}

} // namespace

TEST(EventDialog, ShowsThePointsOnItsTrackAndThePrizeOfATappedDisc) {
	Spy &spy = Spy::Hire();
	EventJourney journey;
	EXPECT_EQ(TrackAt(0), "!..... 0/100 0");
	EXPECT_EQ(TrackAt(2050), "xxxxxx You've won every prize. Well done!");
	TakePicture("event-dialog-won");
	// Each of the six discs owns an equal 150 of the 900 wide track, whatever its threshold. With
	// two tiers won and 50 of 250 points in the third, the fill is 2 * 150 + 30 = 330.
	EXPECT_EQ(TrackAt(300), "xx!... 50/250 330");
	TakePicture("event-dialog");
	EXPECT_EQ(Shown("Modals/Progress")->Get<engine::Widget>()->Width(), 926);
	EXPECT_EQ(Shown("Modals/Currency")->Get<engine::UISprite>()->SpriteName(), "UI_Event_MothLamp");
	// One event for each of the three openings above.
	EXPECT_THAT(Heard(spy, "ui", "screen type"), Contains("event event_info").Times(3));

	// Tier 2 comes first and isn't tapped: with 300 points it is the next to win, and the dialog
	// selects that one by itself. Tier 0 shows that a prize already won can still be looked at.
	for (size_t tier : {2u, 3u, 0u}) {
		if (tier != 2)
			Tap(Discs()[tier]->Object());
		journey.Run(0.2f);
		EXPECT_EQ(KindIn("Modals/Prize"), TestEvent::PRIZES[tier]);
		EXPECT_THAT(TextOf("Modals/Prize/Name"), HasSubstr(NameOf(TestEvent::PRIZES[tier])));
		EXPECT_NEAR(OnScreen(Shown("Modals/Arrow")).x, OnScreen(Discs()[tier]->Object()).x, 1);
		if (tier == 3)
			EXPECT_EQ(TextOf("Modals/Description"),
					  MatchObjectDefinition::Definitions[TestEvent::EGG]->DescriptionShort_Base());
	}
	// Inside the level there is nowhere to go, so the button just closes the dialog, and no funnel
	// step is told for it. On the map it reads "Play".
	EXPECT_EQ(TextOf("Modals/Confirm"), "Okay");
	Answer("Confirm");
	EXPECT_THAT(Heard(spy, "event_funnel", "step"), testing::Not(Contains("confirm_okay")));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventDialog, SaysWhenItsEventHasEndedAndLeadsToNoOther) {
	EventJourney journey({.place = "map"});
	Tap("Place_Event/Button");
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	EXPECT_EQ(TextOf("Modals/Confirm"), "Play");
	// The end passes while the dialog is open, so its text and button have to change without a new
	// opening.
	journey.SkipTo(TestEvent::END + 5);
	journey.Run(0.3f);
	TakePicture("event-dialog-over");
	EXPECT_THAT(TextOf("Modals/HowToPlay"), HasSubstr("has ended"));
	EXPECT_EQ(TextOf("Modals/Confirm"), "Okay");
	Answer("Confirm");
	EXPECT_EQ(journey.Place(), "map");

	// The next event comes while the dialog of the last one stands, and isn't open yet.
	FetchOnMapAt(journey, TestEvent::START + TestEvent::ROUND_SECONDS);
	ASSERT_EQ(NextDialog(), LIVE_EVENT);
	EXPECT_EQ(TextOf("Modals/Confirm"), "Play");
	journey.SkipTo(TestEvent::END + TestEvent::ROUND_SECONDS + 5);
	// Loading now puts the following round into the manager, still in its countdown. The open
	// dialog must go on speaking of the event it was opened for, not of the manager's current one.
	HwEventManager::LoadEvent();
	journey.WaitForFetch();
	ASSERT_EQ(HwEventManager::eventDefinition->GetEventState(), HwEventDefinition::EventState::Countdown);
	journey.Run(0.3f);
	EXPECT_THAT(TextOf("Modals/HowToPlay"), HasSubstr("has ended"));
	Answer("Confirm");
	// Entering during the countdown does nothing, so the journey stays on the map.
	HwEventManager::EnterEvent();
	journey.Run(1);
	EXPECT_EQ(journey.Place(), "map");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventDialog, WhoArrivesAfterTheEndIsSentBackToTheMap) {
	EventJourney journey({.place = "map"});
	HwEventManager::EnterEvent();
	// The trip begins while the event is live and the end falls before the arrival. The level is
	// therefore still reached, and only there does the message send the player back.
	journey.SkipTo(TestEvent::END);
	journey.Arrive();
	EXPECT_EQ(journey.Place(), TestEvent::LEVEL);
	ASSERT_EQ(NextDialog(), MESSAGE);
	EXPECT_THAT(TextOnScreen(), HasSubstr("has ended"));
	Tap("Modals/Confirm");
	EXPECT_TRUE(journey.Wait([&] { return journey.Place() == "map"; }));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventDialog, AShortTrackHasItsDiscsAtTheEndsOfItsSegments) {
	EventJourney journey;
	// Segments share the 900 wide track equally, and x runs from -450 to 450. A single disc thus
	// stands at 450, and two stand at 0 and 450. With {100, 100} and 25 points the fill is a
	// quarter of 450. A threshold of 0 is won without any points.
	const struct {
		std::vector<int> thresholds;
		int points;
		const char *track;
		std::vector<float> discs;
	} cases[] = {{{100}, 50, "! 50/100 450", {450}},
				 {{0, 100}, 0, "x! 0/100 450", {0, 450}},
				 {{100, 100}, 25, "!. 25/100 112", {0, 450}},
				 {{0}, 0, "x You've won every prize. Well done!", {450}}};
	for (const auto &[thresholds, points, track, discs] : cases) {
		HwLiveEventResponse data = HwEventManager::eventDefinition->liveEventResponse;
		data.RewardData->Tiers.clear();
		for (int threshold : thresholds)
			data.RewardData->Tiers.push_back({threshold, "Dragon_Crimson_1_Root"});
		// The definition is replaced as a whole, and TrackAt then closes the old dialog and opens
		// one that reads the new tiers.
		HwEventManager::eventDefinition = std::make_shared<HwEventDefinition>(data);
		EXPECT_EQ(TrackAt(points), track);
		for (size_t i = 0; i < discs.size(); i++)
			EXPECT_NEAR(Discs().at(i)->Object()->LocalPosition().x, discs[i], 0.1f) << track;
	}
	EXPECT_EQ(TextOf("Modals/Description"), "Dragon Power: 1");
	HwEventManager::RefreshEventUI();
	// The last case leaves a single tier of 0, so the bar has to cope with 0/0 as well.
	EXPECT_EQ(TextOf("EventBar/Bar"), "0/0");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GachaDialog, TheSmallPullIsFreeEveryThreeHours) {
	EventJourney journey({.data = WithOpenGacha()});
	Currencies::SetPremium(40);
	journey.Run(1.5f);
	EXPECT_TRUE(IsShown("Place_Gacha/Free"));
	OpenGacha();
	TakePicture("event-gacha");
	Texts cards;
	for (std::string size : {"Small", "Medium", "Large", "ExtraLarge"})
		cards.push_back(KindIn(size + "/Chest") + " " + TextOf(size + "/Points") + " " + TextOf(size + "/Pull"));
	// The free pull shows a price of 0 on its button. The points are either a least number with a
	// plus or a range.
	EXPECT_THAT(cards, ElementsAre("Event_GachaChest_1 62+ 0", "Event_GachaChest_2 100+ 30",
								   "Event_GachaChest_3 200-300 60", "Event_GachaChest_4 400-600 120"));
	EXPECT_EQ(KindIn("Large/First") + " " + KindIn("Large/Second"), "Life_Orb_1_Root Event_Reeds_1");
	EXPECT_THAT(TextOf("Modals/Chances"), HasSubstr("5 chances"));
	EXPECT_TRUE(IsShown("Small/Free"));
	Answer("Small/Pull");
	EXPECT_EQ(OpenDialog(), "");
	// The free pull takes no gems and asks for no confirmation. The sign on the button outside
	// goes away at once.
	EXPECT_EQ(Currencies::Premium(), 40);
	EXPECT_FALSE(IsShown("Place_Gacha/Free"));

	OpenGacha();
	TakePicture("event-gacha-paid");
	EXPECT_EQ(TextOf("Small/Pull"), "10");
	// A few moments have passed since the free pull, so the three hours already read as 2 hr, 59
	// min.
	EXPECT_THAT(TextOf("Small/Countdown"), HasSubstr("2 hr, 59 min"));
	// A paid pull asks back before it takes the gems: 40 - 30 = 10.
	Answer("Medium/Pull");
	Answer("Confirm");
	EXPECT_EQ(Currencies::Premium(), 10);
	EXPECT_EQ(OpenDialog(), "");

	OpenGacha();
	engine::Clock::SetUtcTicks((HwGachaManager::GetTimeOfLastFreeGacha() + engine::TimeSpan::FromHours(3)).Ticks());
	// A step of zero seconds lets the dialog see the new clock without moving time on, so the
	// price is read right at the boundary.
	engine::Engine::Step(0);
	EXPECT_EQ(TextOf("Small/Pull"), "10");
	// The server tells whole seconds, so its time may lie one behind.
	journey.Run(1.1f);
	EXPECT_EQ(TextOf("Small/Pull"), "0");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GachaDialog, HidesWhatCannotBePulledAndEstimatesWhatIsNotTold) {
	HwLiveEventResponse data = WithOpenGacha();
	// Two ways to lose a card: the small tier is missing from the map, and the medium one names a
	// chest that doesn't exist.
	data.GachaData->GachaTierMap.Remove("small");
	data.GachaData->GachaTierMap.Set("medium", {{}, "No_Such_Chest", 30, 1, 1, 0, 0});
	// The zeros at the end tell no points, so the dialog must work them out from what the chest
	// gives.
	data.GachaData->GachaTierMap.Set("extra_large", {{}, "Event_GachaChest_4", 120, 0, 0, 0, 0});
	HweventActionRewardMultiplier lampPays;
	lampPays.PrefabName = TestEvent::LAMP_5;
	lampPays.CurrencyMultiplier = 7;
	data.CustomParameters->actionRewards = {{GameActionTypeID::Activate, {lampPays}}};
	EventJourney journey({.data = data});

	// A tap gives two or three lamps and a fixed list. Each lamp takes one or two taps.
	MatchObjectDefinition::Definitions[TestEvent::LAMP_5]->NumTaps = {1, 2};
	auto tap = MatchObjectDefinition::Definitions["Event_GachaChest_4"]->TapBehavior =
		MakeDef<OnTapBehaviorDefinition>();
	tap->_createOnTapRef = LootTableRef(TestEvent::LAMP_5);
	tap->CreationCount_Range = {2, 3};
	tap->BonusLootList = MakeDef<LootListDefinition>();
	tap->BonusLootList->Items = {
		{"Dreamflower_1", 1}, {TestEvent::EGG, 1}, {TestEvent::LAMP_5, 4}, {"Dragon_Crimson_1_Root", 1}};

	OpenGacha();
	EXPECT_FALSE(IsShown("Modals/Small") || IsShown("Modals/Medium") || IsShown("Modals/Chances"));
	// The estimate counts the lamps from the tap and the four from the fixed list, times the taps
	// each lamp takes, times 7 points: (2 + 4) * 1 * 7 = 42 at least and (3 + 4) * 2 * 7 = 98 at
	// most.
	EXPECT_EQ(TextOf("ExtraLarge/Points"), "42-98");
	// The two prizes don't follow the order of the list: its last entry is shown first.
	EXPECT_EQ(KindIn("ExtraLarge/First") + " " + KindIn("ExtraLarge/Second"), "Dragon_Crimson_1_Root Dragon_Crimson_0");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(OfferDialog, SellsTheOfferOnceInARound) {
	Spy &spy = Spy::Hire();
	EventJourney journey;
	Tap("EventOffer/Button");
	ASSERT_EQ(NextDialog(), OFFER);
	TakePicture("event-offer");
	EXPECT_THAT(Heard(spy, "store_funnel", "store_type type screen"), Contains("event_offer storeOpen event"));
	EXPECT_THAT(TextOnScreen(),
				testing::ContainsRegex("\\+130\n.*\nFor the event\n\\+2\n.*\nCamp \\+ Event\n\\+100\n.*\nFor "
									   "camp\nEnds in\n39h 59m\n"));
	// The mall names another price.
	PackOf("event_offer")->SetCost(31);
	// The dialog stays open, so its price has to follow the mall within about a second.
	journey.Run(1.1f);
	EXPECT_EQ(TextOf("Modals/Buy"), "￥31");
	// The old price is put back before the purchase, so the rest of the test runs with 30.
	PackOf("event_offer")->SetCost(30);
	EXPECT_EQ(TextOf("Modals/Stamp"), "45% off");
	Tap("Modals/Buy");
	MallRequests();
	PayInWindow();
	journey.Run(1.5f);
	// Both eggs of the offer wait for the camp, although the purchase was made in the event's
	// level.
	EXPECT_THAT(TestEvent::WaitingForCamp(), Contains(TestEvent::EGG).Times(2));
	EXPECT_FALSE(IsShown("EventOffer/Button"));

	// One round later the offer is for sale again. The new event is fetched on the map, so the
	// journey leaves the level and comes back.
	journey.SkipTo(TestEvent::NOW + TestEvent::ROUND_SECONDS);
	journey.LeaveForMap();
	journey.WaitForFetch();
	journey.Enter(TestEvent::LEVEL);
	Tap("EventOffer/Button");
	ASSERT_EQ(NextDialog(), OFFER);
	journey.SkipTo(TestEvent::END + TestEvent::ROUND_SECONDS);
	journey.Run(1.5f);
	EXPECT_FALSE(IsShown(OFFER)) << "after the event's end";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(OfferDialog, HasAButtonInTheCampOnlyWithoutObjectsForTheLevel) {
	HwLiveEventResponse data = TestEvent::Data();
	// Without this change the second item would belong to the level. It is made before the journey
	// starts, so the first check already sees an offer meant for the camp alone.
	data.CustomParameters->offerItems->at(1).isInEventLevel = false;
	EventJourney journey({.place = "Level_Home", .data = data});
	// Runs for more than a second before looking, which gives the button time to appear or go
	// after a change.
	auto hasButton = [&] {
		journey.Run(1.1f);
		return IsShown("EventOffer/Button");
	};
	EXPECT_FALSE(hasButton()) << "before the event was started";
	TestEvent::Record()->m_hasUserStartedEvent = true;
	EXPECT_TRUE(hasButton());
	Game::NoPurchaseModeOn = true;
	EXPECT_FALSE(hasButton());
	// The flag is static and would carry over into later tests. Left on, it would also hide the
	// button in the last check, whatever the offer held.
	Game::NoPurchaseModeOn = false;

	HwLiveEventResponse withEggs = HwEventManager::eventDefinition->liveEventResponse;
	withEggs.CustomParameters->offerItems->at(1).isInEventLevel = true;
	// The same event arrives again, now with one item for the level, and that alone must take the
	// button out of the camp.
	HwEventManager::OnEventSuccess(withEggs);
	journey.WaitForFetch();
	EXPECT_FALSE(hasButton());
}
