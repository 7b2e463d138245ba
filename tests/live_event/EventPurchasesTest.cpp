// What the gacha and the offer give, and for what.

#include "EventRules.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "engine/core/Clock.h"
#include "engine/random/Random.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "support/DatabaseWrites.h"
#include "support/Lawn.h"
#include "support/Shops.h"
#include "support/services/Payments.h"

using namespace testing;
using namespace TestEvent;
using Size = HwGachaManager::GachaLevel;

namespace {

constexpr const char *SMALL_CHEST = "Event_GachaChest_1";
// An offer item of 100 SoftCurrency is paid out as these three coins. The order matters, since
// whole lists are compared with it.
const Texts COINS_100 = {"Magic_Coin_4_Root", "Magic_Coin_3_Root", "Magic_Coin_2_Root"};

// What the last pull has answered; none while it is open, and after a cancel.
std::optional<bool> s_answer;

// Gives true or false when the manager answers during the call itself, as for a free or refused
// pull. It gives nothing when a question about the price has opened, and then Confirm has to
// follow.
std::optional<bool> Pull(Size size) {
	s_answer.reset();
	// The answer goes into a variable outside the function because the callback may run long after
	// Pull has returned.
	HwGachaManager::TryPurchaseGacha(size, [](bool isPulled) { s_answer = isPulled; });
	return s_answer;
}

// The frame of the answer has just ended when this returns.
bool Confirm() {
	// A refusal and an answer that does not come within the wait both give false, so a test that
	// must tell them apart has to look at s_answer.
	Tap("Confirm");
	return Journey::Wait([] { return s_answer.has_value(); }, 2) && *s_answer;
}

void BuyOffer() {
	Order("event_offer");
	PayInWindow();
}

Texts Joined(Texts first, const Texts &second) {
	first.insert(first.end(), second.begin(), second.end());
	return first;
}

} // namespace

// ---- The gacha ----

TEST(Gacha, TheSmallPullIsFreeAgainAMomentAfterThreeHours) {
	Spy &spy = Spy::Hire();
	EventJourney journey;
	ClearLivingLand();
	Currencies::SetPremium(25);
	EXPECT_EQ(HwGachaManager::GetGachaCountdownText(), "Free!");
	// Taken before the pull, so that the clock can later be set to exactly three hours after it.
	int64_t pulledAt = engine::Clock::UtcTicks();
	EXPECT_EQ(Pull(Size::Small), true);
	EXPECT_EQ(Currencies::Premium(), 25);
	EXPECT_THAT(RisingWords(), Contains("+" + MatchObjectDefinition::Definitions[SMALL_CHEST]->Name() + "!"));
	EXPECT_EQ(HwGachaManager::GetGachaCountdownText(), "Free in 3 hr, 0 min");

	journey.Run(1);
	engine::Ref<DrawnObject> chest = ThingsOf(SMALL_CHEST).at(0);
	Texts loot = LootOf(chest);
	// The lamps come first and do not depend on chance: 2 * 25 + 2 * 5 + 2 * 1 = 62 points.
	EXPECT_THAT(Texts(loot.begin(), loot.begin() + 6), ElementsAre(LAMP_25, LAMP_25, LAMP_5, LAMP_5, LAMP_1, LAMP_1));
	auto count = [&](const char *kind) { return size_t(std::ranges::count(loot, kind)); };
	// Behind the lamps come five draws. Reeds come in pairs, so their number is halved: two orbs,
	// four reeds and one egg make 2 + 2 + 1 = 5.
	EXPECT_EQ(count("Life_Orb_1_Root") + count("Event_Reeds_1") / 2 + count(EGG), 5u);
	TapThing(chest);
	journey.Run(1);
	EXPECT_THAT(LivingThingsOf(LAMP_25), SizeIs(2));
	// The reference turns false once the emptied chest has been destroyed.
	EXPECT_FALSE(chest);

	// The free pull is used up, so this one costs 10 gems and has to ask first.
	EXPECT_EQ(Pull(Size::Small), std::nullopt);
	EXPECT_TRUE(Confirm());
	EXPECT_EQ(Currencies::Premium(), 15);
	// The free pull is reported as spending too, with an amount of 0.
	EXPECT_THAT(Heard(spy, "econ_spend", "level amount"),
				ElementsAre("Level_Event_Glowmoth 0", "Level_Event_Glowmoth 10"));

	// At exactly three hours the pull still has its price; the small step after it makes it free.
	engine::Clock::SetUtcTicks(pulledAt + engine::TimeSpan::FromHours(3).Ticks());
	EXPECT_FALSE(HwGachaManager::IsGachaFree());
	journey.SkipTime(0.001);
	EXPECT_TRUE(HwGachaManager::IsGachaFree());

	// The period is applied to the time of the last pull, not fixed when that pull is made. Three
	// hours have passed, so a period of four takes the free pull away again.
	HwGachaManager::SetGachaUnlockPeriod(engine::TimeSpan::FromHours(4));
	EXPECT_FALSE(HwGachaManager::IsGachaFree());
	HwGachaManager::SetGachaDefinition(nullptr);
	EXPECT_FALSE(HwGachaManager::GetGachaDefinition() || HwGachaManager::FindTier(Size::Small));

	// A pull after the end has been the last free one.
	journey.SkipTo(END + 5);
	HwGachaManager::ResetGachaTimer();
	journey.SkipTime(86400);
	EXPECT_FALSE(HwGachaManager::IsGachaFree());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gacha, NothingIsChargedForAPullThatDoesNotCome) {
	HwLiveEventResponse data = Data();
	// Two tiers are spoilt in different ways: one is not there at all, the other names a chest
	// that has no definition.
	data.GachaData->GachaTierMap.Remove("large");
	data.GachaData->GachaTierMap.TryGetValue("extra_large")->PrefabName = "Unicorn";
	EventJourney journey({.data = data});
	Currencies::SetPremium(500);
	// The last two values belong to no tier. Each refusal leaves one report, and reading the
	// reports empties them, or the second round would find two.
	for (Size size : {Size::Large, Size::ExtraLarge, Size(4), Size(-1)}) {
		EXPECT_EQ(Pull(size), false);
		EXPECT_THAT(journey.Reports(), SizeIs(1));
	}

	Pull(Size::Medium);
	ASSERT_TRUE(journey.Wait([] { return IsShown("Confirm"); }));
	journey.Run(0.5f);
	PressBack();
	journey.Run(1);
	// Going back does not call the callback, so a cancelled pull is neither true nor false.
	EXPECT_EQ(s_answer, std::nullopt);
	EXPECT_EQ(Currencies::Premium(), 500);

	// The gems go while the question stands.
	Pull(Size::Medium);
	// One gem short of the price of 30. The price has to be checked again at the confirmation, not
	// just when the question opens.
	Currencies::SetPremium(29);
	EXPECT_FALSE(Confirm());
	// With too few gems from the start, the pull is refused at once and no question opens.
	EXPECT_EQ(Pull(Size::Medium), false);
	EXPECT_EQ(Currencies::Premium(), 29);

	journey.LeaveForMap();
	EXPECT_EQ(Pull(Size::Small), false);
	// A pull refused away from the island must not use up the free one.
	EXPECT_TRUE(HwGachaManager::IsGachaFree());
}

TEST(Gacha, APullIsLostNeitherBeforeNorAfterTheEnd) {
	EventJourney journey;
	ClearLivingLand();
	Currencies::SetPremium(100);
	// Nobody could open a chest any more, so its lamps count at once, and the rest waits for the camp.
	journey.SkipTo(END - 5);
	Pull(Size::Medium);
	EXPECT_TRUE(Confirm());
	EXPECT_EQ(Currencies::Premium(), 70);
	// The lamps of the medium chest are worth 100 points here, which is enough for the first
	// prize. That prize then waits for the camp beside the rest of the loot.
	EXPECT_EQ(Record()->m_eventProgress, 100);
	EXPECT_THAT(WaitingForCamp(), AllOf(Contains(PRIZES[0]), SizeIs(Ge(6))));
	EXPECT_THAT(ThingsOf("Event_GachaChest_2"), IsEmpty());

	// This question opens before the end and is answered after it. The pull must fail then, and
	// the 70 gems must stay.
	Pull(Size::Medium);
	journey.SkipTo(END + 1);
	EXPECT_FALSE(Confirm());
	EXPECT_EQ(Currencies::Premium(), 70);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gacha, EachEntryComesAsOftenAsItsWeightSays) {
	auto tally = [](const std::vector<LiveEventGachaEntryRO> &entries) {
		std::map<std::string, int> quantities;
		for (int i = 0; i < 100; i++) {
			// The draws are 0.005, 0.015 and so on up to 0.995, one in the middle of each
			// hundredth. They cover the range evenly, so the tallies are exact and need no
			// tolerance.
			engine::Random::SetNextDraws({(i + 0.5) / 100});
			// Both values must be overwritten even when there is nothing to draw. Otherwise "left
			// over" would turn up in the tally with 100 * 7 = 700.
			std::string kind = "left over";
			int quantity = 7;
			HwGachaManager::GetRewardsFromGachaEntries(entries, kind, quantity);
			quantities[kind] += quantity;
		}
		return quantities;
	};
	EXPECT_THAT(tally({{"a", 60, 1}, {"b", 39, 1}, {"c", 1, 1}}),
				ElementsAre(Pair("a", 60), Pair("b", 39), Pair("c", 1)));
	// Weights count relative to their sum, which need not be 100. Here b and c get 5 of 10 each,
	// so 50 draws; c gives three at a time and reaches 150. An entry of weight 0 is not drawn.
	EXPECT_THAT(tally({{"a", 0, 1}, {"b", 5, 1}, {"c", 5, 3}}), ElementsAre(Pair("b", 50), Pair("c", 150)));
	EXPECT_THAT(tally({{"a", 0, 1}}), ElementsAre(Pair("", 0)));
	EXPECT_THAT(tally({}), ElementsAre(Pair("", 0)));
}

TEST(Gacha, OnAFullBoardTheChestComesInAnOrbAndKeepsItsLoot) {
	Live([] {
		EventJourney journey;
		journey.Run(0.2f);
		FillTheBoard();
		// This life ends right after the pull, without another frame, so the next one can find the
		// orb only through what was stored.
		EXPECT_EQ(Pull(Size::Small), true);
	});
	EventJourney journey;
	journey.Run(1);
	ASSERT_THAT(Orbs(), SizeIs(1));
	// The trees have to go before the tap, for the chest needs a free square to come out.
	for (engine::Ref<DrawnObject> tree : ThingsOf("Green_Tree_4"))
		tree->DestroyDrawnObject();
	TapThing(Orbs()[0]);
	journey.Run(1);
	ASSERT_THAT(ThingsOf(SMALL_CHEST), SizeIs(1));
	// Six lamps and five draws make at least 11 things, and more when a draw gives a pair of
	// reeds.
	EXPECT_THAT(LootOf(ThingsOf(SMALL_CHEST)[0]), AllOf(SizeIs(Ge(11)), Contains(LAMP_25).Times(2)));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Gacha, AKillAfterAPullLeavesPriceAndChest) {
	Live([] {
		DatabaseWrites::Watch();
		EventJourney journey;
		ClearLivingLand();
		Currencies::SetPremium(100);
		// One write has to hold both the chest and the used free pull. With two, a kill between
		// them could keep one and lose the other.
		EXPECT_EQ(DatabaseWrites::During([] { Pull(Size::Small); }), 1);
	});
	Live([] {
		DatabaseWrites::Watch();
		EventJourney journey;
		journey.Run(Journey::FRAME);
		EXPECT_EQ(Pull(Size::Small), std::nullopt) << "The free pull is used up.";
		EXPECT_EQ(DatabaseWrites::During(Confirm), 1);
	});
	EventJourney journey;
	journey.Run(0.2f);
	// Only the second pull had a price: 100 - 10 = 90.
	EXPECT_EQ(Currencies::Premium(), 90);
	ASSERT_THAT(ThingsOf(SMALL_CHEST), SizeIs(2));
	for (engine::Ref<DrawnObject> chest : ThingsOf(SMALL_CHEST))
		EXPECT_THAT(LootOf(chest), Contains(LAMP_25).Times(2));
}

TEST(Gacha, AnEventWithoutOneSellsTheDummy) {
	HwLiveEventResponse data = Data();
	data.GachaData = nullptr;
	EventJourney journey({.data = data});
	ClearLivingLand();
	Currencies::SetPremium(5);
	EXPECT_EQ(Pull(Size::ExtraLarge), false);
	// Reading the reports here drops what the refusal has left, so the check at the end sees only
	// what comes later.
	journey.Reports();
	for (const LiveEventGachaEntryRO &entry : HwGachaManager::FindTier(Size::Large)->Items)
		EXPECT_TRUE(entry.Weight >= 5 && entry.Weight <= 19 && entry.Quantity >= 1 && entry.Quantity <= 3);

	Pull(Size::Large);
	ASSERT_TRUE(Confirm());
	journey.Run(0.2f);
	EXPECT_EQ(Currencies::Premium(), 0);
	// Three lamps are certain and 2 to 9 other things join them, so the chest holds 5 to 12.
	EXPECT_THAT(LootOf(ThingsOf("Event_Space_Chest_1").at(0)),
				AllOf(Contains(LAMP_5).Times(3), SizeIs(AllOf(Ge(3 + 2), Le(3 + 9)))));
	TapThing(ThingsOf("Event_Space_Chest_1").at(0));
	journey.Run(1);
	EXPECT_THAT(LivingThingsOf(LAMP_5), SizeIs(3));
	for (const char *kind :
		 {"Dreamflower_2", "Magic_Coin_1_Root", "Dragon_Tribal_0", "Life_Orb_3_Root", "RainbowFlower_Seeds"})
		EXPECT_TRUE(MatchObjectDefinition::Definitions.ContainsKey(kind)) << kind;
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The offer ----

TEST(EventOffer, PaidOnTheIslandItFallsInOneOrbAndOutlastsAKill) {
	Live([] {
		DatabaseWrites::Watch();
		Spy &spy = Spy::Hire();
		EventJourney journey;
		// The arrival is stored first.
		journey.Run(0.5f);
		Order("event_offer");
		// The whole purchase is stored in one write, so the kill that follows cannot split it.
		EXPECT_EQ(DatabaseWrites::During(PayInWindow), 1);
		EXPECT_THAT(Heard(spy, "store_funnel", "store_type type screen"), Contains("event_offer success event"));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	EventJourney journey;
	journey.Run(2);
	ASSERT_THAT(Orbs(), SizeIs(1));
	// The lamps in the orb are worth 5 * 25 + 5 = 130 points. They count only when they are
	// tapped, so the progress below is still 0.
	EXPECT_EQ(LootOf(Orbs()[0]), Joined(Texts(5, LAMP_25), {LAMP_5, EGG, EGG}));
	EXPECT_TRUE(IsOnLivingLand(Orbs()[0]) && Orbs()[0]->HasLabel());
	EXPECT_EQ(WaitingForCamp(), Joined({EGG, EGG}, COINS_100));
	EXPECT_EQ(Record()->m_eventProgress, 0);
	TakePicture("offer-orb");

	// Goes straight to the billing, so the refusal does not depend on what the screen offers.
	Billing::Instance->TryMakePurchase(PackOf("event_offer"));
	EXPECT_FALSE(Billing::Instance->PackBeingPaid()) << "It is sold once in a round.";
}

TEST(EventOffer, OnAFullBoardItsOrbCanStillBeOpened) {
	EventJourney journey;
	journey.Run(0.2f);
	FillTheBoard();
	// Any squares still free are filled as well. The loop runs over a copy, because each new tree
	// changes the board's own list.
	for (engine::Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		Lawn::PutAt("Green_Tree_4", cell->XIndex(), cell->YIndex());
	BuyOffer();
	journey.Run(2);
	ASSERT_THAT(Orbs(), SizeIs(1));
	EXPECT_TRUE(IsOnLivingLand(Orbs()[0]));
	for (engine::Ref<DrawnObject> tree : ThingsOf("Green_Tree_4"))
		tree->DestroyDrawnObject();
	TapThing(Orbs()[0]);
	journey.Run(1);
	EXPECT_THAT(LivingThingsOf(LAMP_25), Not(IsEmpty()));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventOffer, WhereOrbsHaveTakenTheLastSquaresItJoinsOneAndSoDoPulls) {
	constexpr int PULLS = 8;
	Live([] {
		EventJourney journey;
		journey.Run(0.2f);
		FillTheBoard();
		for (int i = 0; i < PULLS; i++) {
			// Makes the next pull free again, so that all eight answer at once without gems or a
			// question.
			Record()->m_timeOfLastFreeGacha = 0;
			EXPECT_EQ(Pull(Size::Small), true);
			journey.Run(0.5f, 0.1f);
		}
		// The test means something only if the orbs of the pulls have used up the last squares
		// before the offer is paid.
		ASSERT_THAT(Board::Instance()->EmptyLivingCells, IsEmpty());
		BuyOffer();
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	EventJourney journey;
	journey.Run(1);
	Texts waiting;
	// Which orb took what does not matter, so the loot of all is added up. A chest counts as one
	// thing and its own lamps are not listed, so the five LAMP_25 are those of the offer.
	for (engine::Ref<DrawnObject> orb : Orbs())
		waiting = Joined(waiting, LootOf(orb));
	EXPECT_THAT(waiting, AllOf(Contains(SMALL_CHEST).Times(PULLS), Contains(LAMP_25).Times(5)));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventOffer, IsNotSoldWithoutALiveEventThatHasOne) {
	EventJourney journey({.place = "map", .dragonPower = 0, .time = COUNTDOWN});
	auto isSold = [&] {
		Billing::Instance->TryMakePurchase(PackOf("event_offer"));
		// The reports are read only when a pack is being paid. After a refusal they stay, which is
		// why they are emptied before the last check.
		return Billing::Instance->PackBeingPaid() && journey.Reports().empty();
	};
	EXPECT_FALSE(isSold());
	journey.SkipTo(END + 5);
	EXPECT_FALSE(isSold());
	HwLiveEventResponse data = Data();
	// Now an event is live, but its offer has no items.
	data.CustomParameters->offerItems->clear();
	List(data);
	FetchOnMapAt(journey, NOW + ROUND_SECONDS);
	EXPECT_FALSE(isSold());

	journey.Reports();
	// Both are called directly, past the billing, and have to end in a report each.
	HwTimedEventOfferManager::OnPurchaseEventOffer(HwEventManager::eventDefinition);
	HwTimedEventOfferManager::LoadTimedOffer(nullptr);
	EXPECT_THAT(journey.Reports(), ElementsAre(StartsWith("NullPurchaseEventOffer"), StartsWith("TimedEventOffer")));
}

TEST(EventOffer, WhatIsForTheIslandWaitsForTheCampOnceThePlayerHasLeft) {
	HwLiveEventResponse data = Data();
	data.CustomParameters->offerItems->push_back({.PrefabName = "Unicorn", .isInCamp = true});
	data.CustomParameters->offerItems->push_back({.PrefabName = "Event_Reeds_4", .isInEventLevel = true});
	EventJourney journey({.data = data});
	Order("event_offer");
	journey.LeaveForMap();
	PayInWindow();
	// On the map there is no board to drop an orb on, so the offer's lamps count at once: 5 * 25 +
	// 5 = 130.
	EXPECT_EQ(Record()->m_eventProgress, 130);
	// Two of the eggs were meant for the island and two for the camp. The unknown Unicorn is left
	// out with a report and does not hold up the reeds listed after it.
	EXPECT_EQ(WaitingForCamp(), Joined(Joined({PRIZES[0], EGG, EGG, EGG, EGG}, COINS_100), {"Event_Reeds_4"}));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("Prefab name: Unicorn doesnt have a MatchObjectDefinition")));
}

TEST(EventOffer, InTheCampItsPointsCountAtOnceAndTheirPrizesComeOnceWithinReach) {
	for (HwLiveEventResponse data : {Data(), DataForCamp()})
		Live([&] {
			data.CustomParameters->offerItems = {
				{{.PrefabName = "EventCurrency", .Amount = 250, .isInEventLevel = true},
				 {.PrefabName = "SoftCurrency", .Amount = 100, .isInCamp = true}}};
			// The event for the camp has no gacha, which tells the two apart here; it is played
			// one round later.
			EventJourney journey(
				{.place = "Level_Home", .data = data, .time = NOW + (data.GachaData ? 0 : ROUND_SECONDS)});
			ClearLivingLand();
			BuyOffer();
			journey.Run(1);
			// The orbs wait until the prize for the camp has been announced.
			if (IsShown("Modals/Confirm"))
				Tap("Modals/Confirm");
			journey.Run(2);
			EXPECT_EQ(Record()->m_eventProgress, 250);
			std::vector<Texts> loot;
			for (engine::Ref<DrawnObject> orb : Orbs()) {
				loot.push_back(LootOf(orb));
				EXPECT_TRUE(IsOnLivingLand(orb));
				engine::Vec2 fromMiddle = OnScreen(orb->Object()) - engine::Vec2(640, 360);
				// Each orb must land within easy reach of the middle of the screen: x between 240
				// and 1040, y between 110 and 610.
				EXPECT_TRUE(std::abs(fromMiddle.x) < 400 && std::abs(fromMiddle.y) < 250);
				orb->DestroyDrawnObject();
			}
			// 250 points reach the first two prizes. Each prize has its own orb and the coins
			// share a third.
			EXPECT_THAT(loot, UnorderedElementsAre(Texts{PRIZES[0]}, Texts{PRIZES[1]}, COINS_100));
			EXPECT_THAT(WaitingForCamp(), IsEmpty());
			EXPECT_THAT(journey.Reports(), IsEmpty());
			journey.LeaveForMap();
		});
}
