// The two last offers after an event's end.

#include "Screens.h"

#include "app/Game.h"
#include "engine/widgets/Button.h"
#include "liveops/event/ui/EventRewardPopupDefinition.h"
#include "liveops/event/ui/RewardDiscs.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_DrawnObject.h"
#include "support/DatabaseWrites.h"
#include "support/Lawn.h"

#include <set>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Slot = Component_Lumo_LiveEvent_RewardDisc_Slot;

namespace {

constexpr const char *UPSELL = "ModalDialog_LiveEvent_Upsell", *DOUBLE = "ModalDialog_LiveEvent_DoubleItems";
// AfterTheEnd gives the player this balance, and the restart checks subtract from it. A purchase
// of 60 and spins for 230 leave 1000 - 290 = 710.
constexpr int GEMS = 1000;
// The camp has none of these of its own.
const Texts PRIZES = {"Event_Reeds_1",    "Event_Reeds_2",    "Event_Reeds_3",
					  "Event_MothTree_1", "Event_MothTree_2", "Event_MothTree_3"};

SaveData_Event &EndedEvent() {
	return *HwEventManager::userEventData.at(0);
}

// The player stands in the camp, and the event has just ended with so many points.
class AfterTheEnd : public EventJourney {
public:
	// The base class runs first and brings the event, so its record exists when the body writes to
	// it. Points, prizes and gems are set before the clock passes the end, since the offers that
	// follow depend on them.
	explicit AfterTheEnd(int points, const std::string &place = "Level_Home") : EventJourney({.place = place}) {
		EndedEvent().m_eventProgress = points;
		EndedEvent().m_rewardIds = PRIZES;
		Currencies::SetPremium(GEMS);
		SkipTo(TestEvent::END + 1);
	}
};

// The prizes that lie on the board, in orbs too, or wait for the camp.
Texts PrizesGiven() {
	// Duplicates are kept, so two of one kind count twice. The result follows the order of PRIZES,
	// which makes it comparable with a list written in tier order.
	Texts given = TestEvent::WaitingForCamp();
	if (Journey::Current())
		for (const auto &object : DrawnObject::GetSaveDataForAllDrawnObjects()) {
			given.push_back(object->m_prefabName);
			std::ranges::copy(object->m_customLootData.m_lootPrefabNames, std::back_inserter(given));
			for (const auto &inside : object->m_customLootData.m_instanceLoot)
				given.push_back(inside->m_prefabName);
		}
	std::erase_if(given, [](const std::string &kind) { return !std::ranges::count(PRIZES, kind); });
	std::ranges::sort(given, {}, [](const std::string &kind) { return std::ranges::find(PRIZES, kind); });
	return given;
}

// The prizes whose wheels show the doubled face, and glow.
Texts Doubled() {
	Texts prizes;
	for (const Ref<Slot> &slot : Shown("Modals/Discs")->GetAllBelow<Slot>()) {
		// The face at offset 0 is the doubled one. Each call also checks that the glow agrees with
		// the wheel.
		bool isDoubled = slot->Object()->GetBelow<WheelFace>()->Offset() == 0;
		EXPECT_EQ(slot->Object()->Find("Wheel/Glow")->IsActive(), isDoubled);
		if (isDoubled)
			prizes.push_back(PRIZES.at(size_t(slot->tier)));
	}
	return prizes;
}

// Opens a second life on what the first one stored. No offer may come back, and gems and prizes
// must be exactly what the first life ended with, whether a prize lies on the board or still waits
// for the camp.
void ExpectNoOfferAfterARestart(int gems, size_t prizes) {
	EventJourney journey({.place = "Level_Home"});
	EXPECT_EQ(NextDialog(), "");
	EXPECT_EQ(Currencies::Premium(), gems);
	// What has waited for the camp counts twice until the camp is stored with it.
	HwSaveLoad::AutoSaveLevel();
	EXPECT_EQ(PrizesGiven().size(), prizes);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace

TEST(EventEnd, TheFifthPrizeIsSoldAndThenThreeOfFiveAreDoubled) {
	Live([] {
		Spy &spy = Spy::Hire();
		AfterTheEnd journey(1000);
		ASSERT_EQ(NextDialog(), UPSELL);
		TakePicture("event-upsell");
		EXPECT_EQ(TextOf("Modals/Buy"), "60");
		// The tiers end at 100, 250, 500, 900, 1400 and 2000 points. With 1000 points the player
		// is 1000 - 900 = 100 points into a fifth tier of 1400 - 900 = 500.
		EXPECT_EQ(TextOf("Modals/Progress"), "100/500");
		EXPECT_EQ(Shown("Modals/Preview")->Get<engine::Widget>()->Width(), 750);
		EXPECT_THAT(TextOf("Modals/Text"), HasSubstr(NameOf(PRIZES[4])));
		Tap("Modals/Buy");
		// The purchase lifts the points to one past the fifth threshold of 1400, so five prizes
		// take part in the doubling below.
		EXPECT_EQ(EndedEvent().m_eventProgress, 1401);
		EXPECT_THAT(AnnouncedPrizes(0.2f), ElementsAre(PRIZES[4]));
		EXPECT_THAT(Heard(spy, "event_over_popup", "taken fraction_of_tier_complete amount"), ElementsAre("True 0 60"));

		ASSERT_EQ(NextDialog(), DOUBLE);
		TakePicture("event-double");
		std::vector<Ref<Slot>> slots = Shown("Modals/Discs")->GetAllBelow<Slot>();
		ASSERT_EQ(slots.size(), 5u);
		EXPECT_NEAR(slots[1]->Object()->LocalPosition().x - slots[0]->Object()->LocalPosition().x, 147.5f, 0.01f);
		EXPECT_NEAR(OnScreen(slots[2]->Object()).x, OnScreen(Shown("Modals/Slots")).x, 1);
		EXPECT_FALSE(IsShown("Modals/Collect"));
		// The first spin costs 170. Respins start at 20 and double, so 80 is next after these
		// three.
		for (const char *price : {"170", "20", "40"}) {
			EXPECT_EQ(TextOf("Modals/Spin"), price);
			Tap("Modals/Spin");
			journey.Run(0.2f);
			TakePicture("event-double-spinning");
			// Neither button counts while the wheels turn.
			TapAt(OnScreen(Shown("Modals/Spin")));
			TapAt(OnScreen(Shown("Modals/Collect")));
			journey.Run(2.5f);
			EXPECT_EQ(Doubled().size(), 3u);
		}
		TakePicture("event-double-spun");
		Texts doubled = Doubled();
		Answer("Close");
		TakePicture("event-double-question");
		Answer("Red");
		EXPECT_EQ(Doubled(), doubled);
		EXPECT_EQ(TextOf("Modals/Spin"), "80");
		Answer("Collect");
		EXPECT_EQ(AnnouncedPrizes(0.2f), doubled);
		// Doubling gives one more of each chosen prize. The bought fifth prize was given on its
		// own, so if it is doubled too, it is in the list twice.
		doubled.push_back(PRIZES[4]);
		EXPECT_THAT(PrizesGiven(), testing::UnorderedElementsAreArray(doubled));
		EXPECT_THAT(Heard(spy, "event_double_popup", "step spin_number amount total_objects"),
					ElementsAre("spin 0 170 5", "respin 1 20 5", "respin 2 40 5", "collect 3 80 5"));
		EXPECT_EQ(NextDialog(), "");
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	ExpectNoOfferAfterARestart(GEMS - 60 - 230, 4);
}

TEST(EventEnd, ThreeTiersBringNoOffer) {
	// One point short of the fourth threshold of 900.
	AfterTheEnd journey(899);
	EXPECT_EQ(NextDialog(), "");
}

TEST(EventEnd, WhatIsDeclinedDoesNotReturn) {
	Live([] {
		Spy &spy = Spy::Hire();
		// With 37 points missing to the fifth threshold of 1400 the price is down to 6, one gem
		// more than the player will have.
		AfterTheEnd journey(1363);
		Currencies::SetPremium(5);
		ASSERT_EQ(NextDialog(), UPSELL);
		EXPECT_EQ(TextOf("Modals/Buy"), "6");
		Answer("Buy");
		EXPECT_EQ(OpenDialog(), MESSAGE);
		EXPECT_THAT(PrizesGiven(), IsEmpty());
		Answer("Confirm");
		ASSERT_TRUE(IsShown("GemStore"));
		PressBack();
		ASSERT_EQ(NextDialog(), UPSELL);
		PressBack();
		journey.Run(0.3f);
		EXPECT_THAT(Heard(spy, "event_over_popup", "taken amount"), ElementsAre("False 6"));

		// The declined fifth prize gets no slot, so four take part and the report says 4.
		ASSERT_EQ(NextDialog(), DOUBLE);
		Answer("Close");
		Answer("Green");
		EXPECT_EQ(OpenDialog(), "");
		EXPECT_THAT(Heard(spy, "event_double_popup", "step amount total_objects"), ElementsAre("reject 170 4"));
	});
	ExpectNoOfferAfterARestart(5, 0);
}

TEST(EventEnd, EverySlotCanComeUpPlainAndLaterSpinsCostTheMost) {
	AfterTheEnd journey(900);
	Currencies::SetPremium(100000);
	auto popup = std::make_shared<EventRewardPopupDefinition>(EventRewardPopupDefinition::Type::DOUBLE_REWARD,
															  HwEventManager::userEventData.at(0));
	std::set<std::vector<bool>> results;
	// Spin is called directly, without waiting for wheels. With one plain slot among four there
	// are four possible results. If all are equally likely, 50 spins miss one of them in about two
	// of a million runs.
	for (int spin = 0; spin < 50; spin++) {
		popup->Spin();
		results.insert(popup->doublingVector);
	}
	EXPECT_EQ(results.size(), 4u);
	// The 50 spins are the first at 170, four respins at 20, 40, 80 and 160, and 45 more at the
	// highest price of 320.
	EXPECT_EQ(Currencies::Premium(), 100000 - 170 - 20 - 40 - 80 - 160 - 45 * 320);
}

TEST(EventEnd, AnUpsellOutsideTheCampLeadsThere) {
	AfterTheEnd journey(1000, "map");
	// Marks the doubling as already offered, so that the upsell stands alone.
	EndedEvent().m_hasUserSeenDoubleOffer = true;
	PopupManager::Show(std::make_shared<EventRewardPopupDefinition>(EventRewardPopupDefinition::Type::UPSELL,
																	HwEventManager::userEventData.at(0)),
					   PopupAdditionMode::STACK);
	Tap("Modals/Buy");
	EXPECT_THAT(TestEvent::WaitingForCamp(), ElementsAre(PRIZES[4]));
	Tap("Modals/Confirm");
	EXPECT_TRUE(journey.Wait([&] { return journey.Place() == "Level_Home"; }));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventEnd, AFullCampGetsItsPrizesInOrbs) {
	AfterTheEnd journey(1000);
	// The upsell's orb takes the very last square.
	Board::Cells empty = Board::Instance()->EmptyLivingCells;
	empty.pop_back();
	for (Ref<Cell> cell : empty)
		Lawn::PutAt("Green_Tree_4", cell->XIndex(), cell->YIndex());
	ASSERT_EQ(NextDialog(), UPSELL);
	Tap("Modals/Buy");
	Answer("Confirm");
	ASSERT_EQ(NextDialog(), DOUBLE);
	Tap("Modals/Spin");
	// Leaving while the wheels turn still collects the paid spin. PrizesGiven looks into orbs and
	// the waiting list too, so it finds these three and the bought one.
	PressBack();
	EXPECT_EQ(AnnouncedPrizes(0.2f).size(), 3u);
	EXPECT_EQ(PrizesGiven().size(), 4u);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventEnd, AKillAfterTheUpsellKeepsPriceAndPrize) {
	Live([] {
		DatabaseWrites::Watch();
		AfterTheEnd journey(1000);
		EndedEvent().m_hasUserSeenDoubleOffer = true;
		ASSERT_EQ(NextDialog(), UPSELL);
		// The click goes straight to the button, and just its own writes are counted. One write
		// has to hold both payment and prize, as the life ends right after it. With two, a kill in
		// between could keep one without the other.
		EXPECT_EQ(DatabaseWrites::During([] { Shown("Modals/Buy")->Get<engine::Button>()->Click(); }), 1);
	});
	ExpectNoOfferAfterARestart(GEMS - 60, 1);
}

// Each of these ends the popup while its wheels turn, or soon after. The life is killed right then.
struct Ending {
	const char *name;
	void (*end)();
};
void PrintTo(const Ending &ending, std::ostream *out) {
	*out << ending.name;
}
class AnyEndOfASpin : public testing::TestWithParam<Ending> {};

TEST_P(AnyEndOfASpin, CollectsItOnce) {
	Live([] {
		DatabaseWrites::Watch();
		// 2000 points reach all six tiers, so nothing is left to sell and the doubling comes
		// first.
		AfterTheEnd journey(2000);
		ASSERT_EQ(NextDialog(), DOUBLE);
		Tap("Modals/Spin");
		GetParam().end();
	});
	ExpectNoOfferAfterARestart(GEMS - 170, 3);
}

INSTANTIATE_TEST_SUITE_P(EventEnd, AnyEndOfASpin,
						 testing::Values(Ending{"Collect",
												[] {
													Journey::Run(2.5f);
													auto collect = [] {
														Shown("Modals/Collect")->Get<engine::Button>()->Click();
													};
													EXPECT_EQ(DatabaseWrites::During(collect), 1);
													// A second click must not give the prizes again. The
													// restart still counts three.
													collect();
												}},
										 Ending{"Confirmation",
												[] {
													Answer("Close");
													Answer("Green");
													EXPECT_EQ(AnnouncedPrizes(0.2f).size(), 3u);
													EXPECT_EQ(NextDialog(), "");
												}},
										 Ending{"BackKey",
												[] {
													PressBack();
													EXPECT_EQ(AnnouncedPrizes(0.2f).size(), 3u);
												}},
										 Ending{"SceneChangeUnderTheQuestion",
												[] {
													Answer("Close");
													Game::Instance->Request_LoadWorldMap();
												}},
										 Ending{"Replaced",
												[] {
													// Another popup takes this one's place, and the
													// prizes must still be announced once that one is
													// closed.
													PopupManager::Show("ModalCoins", PopupAdditionMode::REPLACE);
													Answer("Close");
													EXPECT_EQ(NextDialog(), PRIZE);
												}},
										 Ending{"KilledWhileMinimised", [] { engine::Engine::Pause(true); }},
										 Ending{"Quit", [] { engine::Engine::Quit(); }}),
						 [](const auto &info) { return info.param.name; });
