// Points and prizes, the final mission, and the island from one round to the next.

#include "EventRules.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/GameActionHandler.h"
#include "level/goals/Goal.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"
#include "support/DatabaseWrites.h"
#include "support/Lawn.h"
#include "support/players/Moves.h"
#include "support/services/Payments.h"

using namespace testing;
using namespace TestEvent;

namespace {

int Points() {
	return HwEventManager::GetCurrentEventCurrency();
}

// Lays the kinds on free squares that touch, the second to the fifth around the first. Gives the first and the last.
std::pair<engine::Ref<Cell>, engine::Ref<DrawnObject>> LayOut(const Texts &kinds) {
	// Looks at the four direct neighbours, not the diagonals. The result of GetCell is tested
	// because a neighbour may not exist, so the list can hold fewer than four squares or none.
	auto freeAround = [](engine::Ref<Cell> cell) {
		Board::Cells around;
		for (auto [x, y] : {std::pair(1, 0), {0, 1}, {-1, 0}, {0, -1}})
			if (engine::Ref<Cell> next = Board::Instance()->GetCell(cell->XIndex() + x, cell->YIndex() + y))
				if (next->EmptyAndAlive() && !next->Fogged())
					around.push_back(next);
		return around;
	};
	// Starts from the empty living square with the most free neighbours, the first one on a tie.
	// The maximum of an empty range is undefined, so the land must have at least one empty living
	// square before this is called.
	Board::Cells cells{std::ranges::max(Board::Instance()->EmptyLivingCells, {},
										[&](engine::Ref<Cell> cell) { return freeAround(cell).size(); })};
	// Spreads outwards from the first square: each square already taken offers its free
	// neighbours, so every square added touches an earlier one. The last pass may add more squares
	// than there are kinds, and the extra ones stay empty. If the patch is too small, at() throws
	// once i runs past the end, so the loop can't spin forever.
	for (size_t i = 0; cells.size() < kinds.size(); i++)
		for (engine::Ref<Cell> next : freeAround(cells.at(i)))
			if (!std::ranges::count(cells, next))
				cells.push_back(next);
	engine::Ref<DrawnObject> last;
	for (size_t i = 0; i < kinds.size(); i++)
		last = Lawn::PutAt(kinds[i], cells[i]->XIndex(), cells[i]->YIndex());
	Journey::Run(1);
	return {cells[0], last};
}

// Carries the last thing laid onto the first, so both of these must be of the kind that is to
// merge. A fatal assertion in a helper leaves only the helper; the calling test runs on, and its
// own expectations then fail as well.
void LayOutAndMerge(const Texts &kinds) {
	auto [first, last] = LayOut(kinds);
	ASSERT_TRUE(Moves::Carry(last, first->Center()));
}

// The lamp has paid, and that frame has just ended, when this returns.
void TapLamp(const char *kind) {
	engine::Ref<DrawnObject> lamp = PutAtRest(kind);
	// Read before the tap, because the wait below looks for a change and not for an amount. That
	// makes it work for a lamp of any value, but not for one that is refused.
	int before = Points();
	TapThing(lamp);
	ASSERT_TRUE(Journey::Wait([&] { return Points() != before; }, 1));
}

} // namespace

TEST(EventPoints, MergesAndLampsEarnThemAndTheyWinPrizesForTheCamp) {
	DatabaseWrites::Watch();
	Spy &spy = Spy::Hire();
	EventJourney journey;
	ClearLivingLand();
	LayOutAndMerge(Texts(10, "Event_Reeds_2"));
	EXPECT_EQ(Points(), 24);
	EXPECT_THAT(Heard(spy, "modular_event_score", "event_name type item_id amount score"),
				ElementsAre("test_6944 Match5Groups Event_Reeds_2 24 24"));
	ClearLivingLand();
	// The lamp takes the points from 24 to 49 without winning a prize, and points alone must not
	// cost a write.
	EXPECT_EQ(DatabaseWrites::During([] { TapLamp(LAMP_25); }), 0);
	EXPECT_EQ(Points(), 49);

	// 80 + 220 = 300 passes two tiers in one call. Both prizes must come back in tier order, and
	// one write must cover the points and the two prizes together.
	Record()->m_eventProgress = 80;
	EXPECT_EQ(DatabaseWrites::During([] {
				  EXPECT_THAT(HwEventManager::RecieveEventCurrency(220, 0, 0), ElementsAre(PRIZES[0], PRIZES[1]));
				  Journey::Run(0.2f);
			  }),
			  1);
	EXPECT_THAT(Heard(spy, "event_reward", "event_name tier_id"), ElementsAre("test_6944 1", "test_6944 2"));

	// Setting the field skips the tiers in between without paying them, which is why only three
	// prizes lie in the orb at the end. 1900 + 150 = 2050 wins the last one. After that the count
	// stands still: neither the second 150 nor the action for the lamp moves it from 2050.
	Record()->m_eventProgress = 1900;
	EXPECT_THAT(HwEventManager::RecieveEventCurrency(150, 0, 0), ElementsAre(PRIZES[5]));
	EXPECT_THAT(HwEventManager::RecieveEventCurrency(150, 0, 0), IsEmpty());
	GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, journey.Put(LAMP_1), 1);
	EXPECT_EQ(Points(), 2050);

	// The last prize was won in the frame in which the player leaves.
	journey.Enter("Level_Home");
	journey.Run(2);
	// Prizes won on the island at different moments reach the camp together, in one orb and in the
	// order in which they were won.
	ASSERT_THAT(Orbs(), SizeIs(1));
	EXPECT_THAT(LootOf(Orbs()[0]), ElementsAre(PRIZES[0], PRIZES[1], PRIZES[5]));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventPoints, TheFirstRuleForAnActionMultipliesItsFactors) {
	Journey journey({.tips = false});
	// Factors whose conditions fit the thing are multiplied: 2 * 5 = 10 for Event_Reeds_1, but
	// only 2 for Event_Reeds_2, which the second factor doesn't name. A zero discards what came
	// before it, so 7, 0, 3 gives 3. The product is capped: 99999 * 99999 would not fit in 32 bits
	// and gives INT32_MAX.
	const struct {
		const char *factors, *kind;
		int points;
	} cases[] = {
		{R"({"CurrencyMultiplier": 2}, {"PrefabName": "Event_Reeds_1", "CurrencyMultiplier": 5})", "Event_Reeds_1", 10},
		{R"({"CurrencyMultiplier": 2}, {"PrefabName": "Event_Reeds_1", "CurrencyMultiplier": 5})", "Event_Reeds_2", 2},
		{R"({"PrefabName": "", "CurrencyMultiplier": 5})", "Event_Reeds_1", 0},
		{R"({"CurrencyMultiplier": 7}, {"CurrencyMultiplier": 0}, {"CurrencyMultiplier": 3})", "Event_Reeds_1", 3},
		{R"({"Category": "Eggs", "CurrencyMultiplier": 4})", EGG, 4},
		{R"({"Category": "Eggs", "CurrencyMultiplier": 4})", "Event_Reeds_1", 0},
		{R"({"BreedRarity": "Common", "CurrencyMultiplier": 4}, {"BreedRarity": "Rare", "CurrencyMultiplier": 9})", EGG,
		 4},
		{R"({"BreedRarity": "Common", "CurrencyMultiplier": 4})", "Event_Reeds_1", 0},
		{R"({"ActionStep": 3, "CurrencyMultiplier": 6})", "Event_Reeds_1", 6},
		{R"({"CurrencyMultiplier": 99999}, {"CurrencyMultiplier": 99999})", "Event_Reeds_1", INT32_MAX}};
	for (const auto &[factors, kind, points] : cases) {
		HwLiveEventResponse data = Data();
		// Only the custom parameters come from this text; the rest of the event stays as Data()
		// made it. The second rule for Match, with its 11, is there to be ignored: it must not
		// count even where the first rule gives 0.
		data.CustomParameters =
			HwLiveEventResponse::FromJson(
				R"({"CustomParameters": {"actionRewards": [{"Action": "Match", "Multipliers": [)" +
				std::string(factors) + R"(]}, {"Action": "Match", "Multipliers": [{"CurrencyMultiplier": 11}]}]}})")
				.CustomParameters;
		MakeCurrent(data);
		const MatchObjectDefinition &definition = *MatchObjectDefinition::Definitions[kind];
		EXPECT_EQ(HwEventManager::GetActionRewardValue(GameActionTypeID::Match, definition), points)
			<< factors << " " << kind;
		// No rule names Activate, so it is worth nothing, whatever the factors for Match say.
		EXPECT_EQ(HwEventManager::GetActionRewardValue(GameActionTypeID::Activate, definition), 0);
	}
}

TEST(EventPoints, ActionsCountOnlyInTheLiveEventsLevelWithAFreshTime) {
	HwLiveEventResponse data = Data();
	// Gives Activate the same factors as the first rule. A tap on a lamp then earns 3 for the
	// action on top of what the lamp itself pays.
	data.CustomParameters->actionRewards.push_back(
		{GameActionTypeID::Activate, data.CustomParameters->actionRewards[0].Multipliers});
	EventJourney journey({.place = "Level_Start_1", .data = data});
	// Reads the points straight after the action, with no frame in between, so an action has to be
	// credited within the call.
	auto earned = [&] {
		int before = Points();
		GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, journey.Put("Event_Reeds_1"), 1);
		return Points() - before;
	};
	EXPECT_EQ(earned(), 0);
	journey.Enter(LEVEL);
	// Calling Init in a running game must not make an action count twice: the next one earns 3,
	// not 6.
	HwEventManager::Init();
	EXPECT_EQ(earned(), 3);
	TapLamp(LAMP_25);
	EXPECT_EQ(Points(), 3 + 25 + 3) << "The tap is an action too.";

	// With the answer held back, the pause and return leave the game without a fresh time. Actions
	// then earn nothing, but a lamp still pays: 31 + 1 = 32, without the 3 for the tap.
	LoopbackServer::HoldAnswer("time", "");
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
	EXPECT_EQ(earned(), 0);
	TapLamp(LAMP_1);
	EXPECT_EQ(Points(), 32);
	LoopbackServer::ReleaseAnswers();
	journey.WaitForFetch();
	EXPECT_EQ(earned(), 3);

	journey.SkipTo(END + 5);
	EXPECT_EQ(earned(), 0);
	// With no record left to credit, a payment must give an empty list and not fail.
	HwEventManager::userEventData.clear();
	EXPECT_THAT(HwEventManager::RecieveEventCurrency(500, 0, 0), IsEmpty());
}

TEST(EventPoints, DragonPowerOpensThePopupsAndThenTheLevel) {
	EventJourney journey({.place = "Level_Home", .dragonPower = 6, .announcements = true});
	EXPECT_FALSE(HwEventManager::ShouldShowEventPromo());
	journey.RaiseCampPowerTo(7);
	// The first call that says yes also uses the promo up, so the same question straight
	// afterwards gets a no. The order of these two lines matters.
	EXPECT_TRUE(HwEventManager::ShouldShowEventPromo());
	EXPECT_FALSE(HwEventManager::ShouldShowEventPromo());
	journey.RaiseCampPowerTo(24);
	EXPECT_FALSE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(LEVEL));
	journey.RaiseCampPowerTo(25);
	journey.LeaveForMap();
	// Taken before the trip so that the comparison at the end shows that entering the event costs
	// no energy.
	int energy = Currencies::Energy();
	HwEventManager::EnterEvent();
	ASSERT_TRUE(journey.Wait([&] { return journey.Place() == LEVEL; }));
	journey.Arrive();
	EXPECT_TRUE(Record()->m_hasUserStartedEvent);
	EXPECT_EQ(Currencies::Energy(), energy);
}

TEST(EventPoints, OnlyRisingDragonPowerInTheCampAsksForAnOffer) {
	EventJourney journey({.place = "Level_Home", .dragonPower = 6});
	// Runs before forgetting as well as after the change: requests still on their way from an
	// earlier step would otherwise be taken for an answer to this one.
	auto asks = [&](const std::function<void()> &change) {
		journey.Run(3);
		ForgetArrivals();
		change();
		journey.Run(3);
		return Value(ArrivedAt("parent_firm"), Contains(HasSubstr("qd_dragon_power_offer")));
	};
	EXPECT_TRUE(asks([&] { journey.RaiseCampPowerTo(7); }));
	EXPECT_FALSE(asks([] { HwEventManager::OnDragonPowerChanged(7, 6); }));
	journey.Enter("Level_Start_1");
	EXPECT_FALSE(asks([] { HwEventManager::OnDragonPowerChanged(6, 7); }));
}

TEST(EventPoints, AKillAfterATierLeavesPointsAndPrizeButNotTheLamp) {
	Live([] {
		EventJourney journey;
		ClearLivingLand();
		Record()->m_eventProgress = 80;
		// 80 + 25 = 105 wins the first prize. TapLamp returns at the end of the paying frame and
		// this life stops there, so points, prize and the used lamp must all have been saved by
		// then. A lamp that came back could be tapped for its points again.
		TapLamp(LAMP_25);
	});
	EventJourney journey;
	journey.Run(0.2f);
	EXPECT_EQ(Points(), 105);
	EXPECT_THAT(WaitingForCamp(), ElementsAre(PRIZES[0]));
	EXPECT_THAT(LivingThingsOf(LAMP_25), IsEmpty());
}

TEST(EventPoints, AKillAfterATierLeavesTheMergeThatWonItFinished) {
	Live([] {
		EventJourney journey;
		ClearLivingLand();
		// One point short of the first tier, so the 3 points of this merge make 102 and win the
		// prize. Only one frame follows, yet the next life must find the five things gone and
		// their two results in place, not a merge half done.
		Record()->m_eventProgress = 99;
		auto [first, last] = LayOut(Texts(5, "Event_MothTree_1"));
		ASSERT_TRUE(last->TryFindAndTriggerAnyMerges());
		journey.Run(Journey::FRAME);
	});
	EventJourney journey;
	journey.Run(0.2f);
	EXPECT_EQ(Points(), 102);
	EXPECT_THAT(WaitingForCamp(), ElementsAre(PRIZES[0]));
	EXPECT_THAT(ThingsOf("Event_MothTree_1"), IsEmpty());
	EXPECT_THAT(ThingsOf("Event_MothTree_2"), SizeIs(2));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventPoints, TheFinalMissionPaysWhatItsRowsShowOnce) {
	const Texts paid = {"Dreamflower_2",     "Dreamflower_2",     "Dreamflower_2",
						"Magic_Coin_3_Root", "Magic_Coin_2_Root", PRIZES[0]};
	Live([] {
		DatabaseWrites::Watch();
		EventJourney journey;
		journey.Run(0.2f);
		// The mission adds 40 points, 70 to 110, and so passes the first tier on the way. That is
		// why a tier prize closes the list of what was paid. Mission, points and prize must share
		// a single write.
		Record()->m_eventProgress = 70;
		EXPECT_EQ(DatabaseWrites::During([] {
					  EXPECT_TRUE(HwEventManager::TryGiveEndMissionReward());
					  Journey::Run(Journey::FRAME);
				  }),
				  1);
	});
	EventJourney journey;
	// The next life reads the mission as paid, so a second try is refused and the list and points
	// below stay as they were.
	EXPECT_FALSE(HwEventManager::TryGiveEndMissionReward());
	EXPECT_EQ(WaitingForCamp(), paid);
	EXPECT_EQ(Points(), 110);
}

TEST(EventPoints, TheLastGoalPaysTheFinalMissionWhoeverLeavesAtOnce) {
	const std::pair<const char *, void (*)()> WAYS_OUT[] = {
		{"to the map, and killed on the way",
		 [] {
			 Game::Instance->Request_LoadWorldMap();
			 Journey::Run(Journey::FRAME);
		 }},
		{"another window, and killed there", [] { engine::Engine::Pause(true); }},
		{"a closed window", [] { engine::Engine::Quit(); }},
	};
	for (const auto &[name, leave] : WAYS_OUT) {
		SCOPED_TRACE(name);
		// Made anew for each way out, while both lives of one pass share it: the second must find
		// what the first one saved.
		DataFolder folder;
		// The copy in the capture is deliberate: some compilers refuse to capture a structured
		// binding by its plain name.
		Live([leave = leave] {
			EventJourney journey;
			journey.Run(0.2f);
			for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
				for (engine::Def<Goal> goal : Journey::Current()->Data->GoalChain(chain))
					goal->ForceComplete();
			// With all three chains complete, one goal is reopened and skipped, so that this skip
			// is what finishes the set. The player then leaves with no frame run in between.
			engine::Def<Goal> last = Journey::Current()->Data->ActiveStarGoals.at(0);
			last->Reset();
			last->Skip();
			leave();
		});
		Live([] {
			EventJourney journey({.place = "Level_Home", .time = END + 5});
			EXPECT_TRUE(HwEventManager::userEventData.at(0)->m_userReceivedFinalMissionReward);
			journey.Run(1);
			// The flowers may still be in the orb or already lie in the camp, so both places are
			// counted. At least three are asked for, the number the mission pays, since the camp
			// may hold others.
			EXPECT_THAT(ThingsOf("Dreamflower_2").size() +
							size_t(std::ranges::count(LootOf(Orbs().at(0)), "Dreamflower_2")),
						Ge(3u));
		});
	}
}

TEST(EventPoints, ALampIsRefusedAfterTheEndAndWhileTheCampsPurseIsFullAndCanBeTappedAgain) {
	EventJourney journey;
	ClearLivingLand();
	engine::Ref<DrawnObject> lamp = PutAtRest(LAMP_25);
	journey.SkipTo(END);
	TapThing(lamp);
	journey.Run(0.3f);
	EXPECT_EQ(Points(), 0);
	// A refused tap must not use the lamp up, or its points would be lost to the player.
	EXPECT_TRUE(lamp && lamp->HasTapsAvailable());

	journey.Enter("Level_Home");
	journey.Run(1);
	PressBack();
	ClearLivingLand();
	lamp = PutAtRest(LAMP_25);
	Currencies::Fill(CurrencyID::Emblems);
	int full = Currencies::Emblems();
	TapThing(lamp);
	journey.Run(0.5f);
	// Makes room for the second tap. In the camp this lamp adds 1, so full - 10 becomes full - 9,
	// and the lamp disappears. Had the refused tap been paid later, the sum would be different.
	Currencies::SetEmblems(full - 10);
	TapThing(lamp);
	EXPECT_TRUE(journey.Wait([&] { return !lamp; }, 5));
	EXPECT_EQ(Currencies::Emblems(), full - 9);
}

TEST(EventPoints, InTheCampCombosEarnThemAndAPrizeFallsAsAnOrb) {
	EventJourney journey({.place = "Level_Home", .listed = {"combos"}});
	ClearLivingLand();
	PutAtRest("Event_MothTree_1");
	Record()->m_eventProgress = 25;
	// The last thing joins the first and one more Event_Reeds_1. Their merge makes an
	// Event_Reeds_2 next to the two already lying there, which sets off the combo. It earns 10,
	// from 25 to 35, and that wins the first prize.
	LayOutAndMerge({"Event_Reeds_1", "Event_Reeds_2", "Event_Reeds_2", "Event_Reeds_1", "Event_Reeds_1"});
	ASSERT_TRUE(journey.Wait([] { return Points() == 35; }, 3));
	ASSERT_THAT(Orbs(), SizeIs(1));
	engine::Ref<DrawnObject> orb = Orbs()[0];
	const std::string prize = HwEventManager::eventDefinition->GetRewardsIds()[0];
	EXPECT_THAT(LootOf(orb), ElementsAre(prize));
	EXPECT_TRUE(orb->HasLabel() && orb->CustomLootBundle()->IsLevelReward && IsOnLivingLand(orb));
	EXPECT_THAT(WaitingForCamp(), IsEmpty());
	// The number is the step of the combo, and the value need not grow with it: step 3 is worth
	// 40, step 4 only 10.
	EXPECT_EQ(HwEventManager::GetActionRewardValue(GameActionTypeID::MatchCombo, 3), 40);
	EXPECT_EQ(HwEventManager::GetActionRewardValue(GameActionTypeID::MatchCombo, 4), 10);
	journey.Run(1.5f);
	TakePicture("prize-in-camp");
	Tap("Modals/Confirm");
	journey.Run(1);
	// A dragon that flies by may take a tap.
	for (int taps = 0; taps < 5 && LivingThingsOf(prize).empty(); taps++) {
		ASSERT_TRUE(orb && Moves::Tap(orb));
		journey.Run(2);
	}
	EXPECT_THAT(LivingThingsOf(prize), SizeIs(1));

	// A camp is never cleared for a new event.
	FetchOnMapAt(journey, NOW + ROUND_SECONDS);
	journey.Enter("Level_Home");
	journey.Run(0.2f);
	EXPECT_EQ(Points(), 0);
	EXPECT_THAT(ThingsOf("Event_MothTree_1"), SizeIs(1));
	EXPECT_TRUE(IsShown("Place_Shop/Shop"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventPoints, TheLastOffersAreDueFromFourTiersOn) {
	Journey journey({.tips = false});
	// The loop sets and clears the timer's dirty mark itself, so the first real time has to be in
	// before it starts.
	ASSERT_TRUE(journey.Wait([] { return !HwServices::GetTimerService()->isDirty(); }));
	const struct {
		int points;
		const char *lastPrize;
		bool upsell, doubling;
	} cases[] = {
		{899, EGG, false, false}, {900, EGG, true, true}, {2000, EGG, false, true}, {900, "Unicorn", false, false}};
	for (const auto &[points, lastPrize, upsell, doubling] : cases) {
		HwEventManager::userEventData.clear();
		MakeCurrent(Data(), HwEventDefinition::EventState::Finished);
		Record()->m_eventProgress = points;
		Record()->m_rewardIds.back() = lastPrize;
		// Without a fresh time the question must be answered with no and must not be marked as
		// seen, or the offer would be lost before it could be judged.
		HwServices::GetTimerService()->MarkRemoteTimeDirty();
		EXPECT_FALSE(HwEventManager::ShouldShowUpSellPopup() || Record()->m_hasUserSeenEventUpSellPopup);
		HwServices::GetTimerService()->MarkRemoteTimeClear();
		EXPECT_EQ(HwEventManager::ShouldShowUpSellPopup() == Record(), upsell) << points;
		EXPECT_EQ(HwEventManager::ShouldShowEventDoublePopup() == Record(), doubling) << points;
		// Deciding against an offer marks it as seen, so it isn't weighed again. When the offer is
		// due, the question alone leaves the mark unset. At 2000 points, for example, the upsell
		// is marked and the doubling is not.
		EXPECT_EQ(Record()->m_hasUserSeenEventUpSellPopup, !upsell);
		EXPECT_EQ(Record()->m_hasUserSeenDoubleOffer, !doubling);
		EXPECT_EQ(journey.Reports().empty(), lastPrize == EGG);
	}
}

// ---- From round to round ----

namespace {

// Everything is used up that an event gives once.
void PlayTheIslandOut() {
	Order("event_offer");
	PayInWindow();
	HwTimedEventOfferManager::SetCurrentOfferShown(true);
	ClearLivingLand();
	HwGachaManager::TryPurchaseGacha(HwGachaManager::GachaLevel::Small, nullptr);
	// Serves as a marker: later checks look for this tree to tell the old island from a fresh one.
	Journey::Put("Event_MothTree_3");
	for (auto &[id, goal] : Journey::Current()->Data->AllGoalsIDMap)
		goal->Debug_ForceComplete();
	// Has to succeed, so completing the goals by the debug call above must not have paid the
	// mission already.
	ASSERT_TRUE(HwEventManager::TryGiveEndMissionReward());
}

// Checks the opposite of each thing that PlayTheIslandOut used up, so the two have to be changed
// together. It expects the player to be on the island of the next event already.
void ExpectAFreshIsland() {
	Journey::Run(0.2f);
	EXPECT_EQ(HwEventManager::eventDefinition->GetID(), "test_6945");
	EXPECT_TRUE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(Journey::Place()));
	EXPECT_THAT(ThingsOf("Event_MothTree_3"), IsEmpty());
	EXPECT_THAT(ThingsOf("Event_Reeds_1"), Not(IsEmpty()));
	EXPECT_EQ(Points(), 0);
	for (auto &[id, goal] : Journey::Current()->Data->AllGoalsIDMap)
		EXPECT_FALSE(goal->Complete()) << id;
	EXPECT_THAT(Journey::Current()->Data->ActiveStarGoals, SizeIs(3));
	EXPECT_TRUE(HwGachaManager::IsGachaFree());
	EXPECT_TRUE(HwTimedEventOfferManager::IsOfferForSale());
	EXPECT_FALSE(HwTimedEventOfferManager::CurrentOfferShown());
}

} // namespace

TEST(EventRounds, TheIslandIsKeptThroughARoundAndFreshInTheNext) {
	Live([] {
		EventJourney journey;
		PlayTheIslandOut();
		engine::Engine::Quit();
	});
	Live([] {
		// A start without an answer about the event leaves the player on the map. It must not wipe
		// the island either, which the next journey proves by finding the tree and the 12 goals.
		LoopbackServer::SetMode("parent_firm", "offline");
		EventJourney journey({.place = ""});
		EXPECT_EQ(journey.Place(), "map");
	});
	EventJourney journey;
	journey.Run(0.2f);
	EXPECT_THAT(ThingsOf("Event_MothTree_3"), SizeIs(1));
	EXPECT_EQ(journey.Current()->Data->GoalsCompleteInAllChains(), 12);
	EXPECT_FALSE(HwGachaManager::IsGachaFree() || HwTimedEventOfferManager::IsOfferForSale());
	EXPECT_TRUE(HwTimedEventOfferManager::CurrentOfferShown());

	FetchOnMapAt(journey, NOW + ROUND_SECONDS);
	journey.Enter(LEVEL);
	ExpectAFreshIsland();
	// The record of the finished round is kept beside the new one.
	EXPECT_THAT(HwEventManager::userEventData, SizeIs(2));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventRounds, AnEventThatArrivesOnTheOldIslandWaitsForTheNextVisit) {
	EventJourney journey;
	PlayTheIslandOut();
	engine::Ref<DrawnObject> lamp = PutAtRest(LAMP_25);
	// Delivers the next event while the player stands on the old island. It differs from the
	// current one only in ID and name, so the new ID alone must be enough to start a new round.
	HwEventManager::OnEventSuccess([] {
		HwLiveEventResponse next = HwEventManager::eventDefinition->liveEventResponse;
		next.ID = next.Name = "test_6945";
		return next;
	}());
	journey.Run(2);
	// The old island's goals are all complete and its lamp is still there, so without a check the
	// new event would get points and a paid mission at once. Until the island is entered again,
	// none of this may count for it.
	GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, lamp, 1);
	lamp->Tapped();
	EXPECT_EQ(Points(), 0);
	EXPECT_FALSE(Record()->m_hasUserStartedEvent);
	EXPECT_FALSE(HwEventManager::TryGiveEndMissionReward());

	// Entering the same level again is what clears the old island and lets the new event begin.
	journey.Enter(LEVEL);
	ExpectAFreshIsland();
}
