// The pay window stands open while an event ends, the scene changes and the next event comes. Whatever happens
// meanwhile, each payment gives what was ordered, once, and where the player can use it.
//
// `./test` makes a few payments. At length, with a line of counts at the end:
//	PAYMENTS=1000 SEED=7 build/test_live_event --gtest_filter='LatePayments.*'

#include "EventRules.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Engine.h"
#include "engine/text/Json.h"
#include "foundation/values/HwDate.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "save/HwSaveLoad.h"
#include "social/WechatPlugin.h"
#include "support/Owned.h"
#include "support/services/Payments.h"

#include <nlohmann/json.hpp>

#include <cstdlib>
#include <random>

using namespace TestEvent;
using engine::Json;

namespace {

constexpr int PAYMENTS_OF_A_LIFE = 25;
// Neither the island nor the camp has any of these by itself.
constexpr const char *FOR_CAMP = "Sun_Lantern_3", *FOR_ISLAND = "Event_Reeds_4", *FOR_BOTH = "Treasure_Chest_Royal",
					 *OF_MAKERS = "Sun_Lantern_2";
constexpr const char *GOODS[] = {FOR_CAMP, FOR_ISLAND, FOR_BOTH, OF_MAKERS};
constexpr int GEMS_OF_SMALL = 220;

int Setting(const char *name, int usual) {
	return std::getenv(name) ? std::atoi(std::getenv(name)) : usual;
}

int64_t Now() {
	return int64_t(HwDate::UtcNow().UnixSeconds());
}

// No two rounds in a row offer the same.
HwLiveEventResponse DataOf(int64_t round) {
	HwLiveEventResponse data = Data();
	int more = int(round % 3);
	data.CustomParameters->offerItems = {{{.PrefabName = "EventCurrency", .Amount = 31 + more, .isInEventLevel = true},
										  {.PrefabName = FOR_CAMP, .Amount = 1 + more, .isInCamp = true},
										  {.PrefabName = FOR_ISLAND, .Amount = 3 - more, .isInEventLevel = true},
										  {.PrefabName = FOR_BOTH, .isInCamp = true, .isInEventLevel = true}}};
	return data;
}

// What the player has of all that a payment could give, on the board that is open and on its way to the camp.
struct Wealth {
	std::map<std::string, int> onBoard, waiting;
	int gems = Currencies::Premium();
	// What the lamps in the island's orbs are worth. The dragons there may bring others at any time.
	int lamps = 0;
	int points = 0;

	explicit Wealth(const HwEventDefinition &event) {
		const Texts rewards = WaitingForCamp();
		for (const char *kind : GOODS) {
			onBoard[kind] = Journey::Current() ? Owned(kind) : 0;
			waiting[kind] = int(std::ranges::count(rewards, kind));
		}
		if (Journey::Place() == LEVEL)
			for (engine::Ref<DrawnObject> orb : Orbs())
				for (const std::string &kind : LootOf(orb))
					lamps += kind == LAMP_1 ? 1 : kind == LAMP_5 ? 5 : kind == LAMP_25 ? 25 : 0;
		points = HwEventManager::GetEventSaveData(event)->m_eventProgress;
	}
};

class Payer {
public:
	explicit Payer(unsigned seed) : m_chance(seed) {}

	void PayOnce(EventJourney &journey) {
		// The event may end on the way.
		do {
			FindEventWithOffer(journey);
			GoSomewhere(journey);
		} while (!HwTimedEventOfferManager::IsOfferForSale());
		std::shared_ptr<HwEventDefinition> ordered = HwEventManager::eventDefinition;
		std::string what = AnyOf({"event_offer", "event_offer", "event_offer", "small", "crm_offer_small"});
		std::string trace = "From " + journey.Place() + ", " + what + " of " + ordered->GetID() + ":";
		if (what == "crm_offer_small") {
			auto offer = std::make_shared<QDCRMOffer>();
			offer->Id = "late", offer->BundleId = what;
			offer->OfferedItems = {{.ItemId = OF_MAKERS, .Amount = 2}};
			HwServices::GetCRMOfferService()->SetPendingPurchaseOffer(offer);
		}
		Order(what);
		for (int moves = Roll(0, 4); moves > 0; moves--)
			trace += " " + Move(journey);
		SCOPED_TRACE(trace);

		const Wealth before(*ordered);
		bool isPaid = Roll(1, 6) > 1;
		if (isPaid)
			PayInWindow();
		else
			CancelInWindow();
		// The platform may say it twice.
		WechatPlugin::Instance->OnPayResult("0");
		Check(what, *ordered, before, isPaid);
		counts[isPaid ? what : "cancelled"]++;
		if (isPaid && what == "event_offer") {
			counts[ordered->GetEventState() == HwEventDefinition::EventState::Live ? "while live" : "after the end"]++;
			counts["paid on " + journey.Place()]++;
			if (ordered->GetID() != HwEventManager::eventDefinition->GetID())
				counts["during a later event"]++;
		}
		EXPECT_THAT(journey.Reports(), testing::IsEmpty());
	}

	std::map<std::string, int> counts;

private:
	int Roll(int from, int to) { return std::uniform_int_distribution(from, to)(m_chance); }
	std::string AnyOf(const Texts &names) { return names[size_t(Roll(0, int(names.size()) - 1))]; }

	// A later round's event is on offer from now on, whoever fetches it.
	static void JumpTo(int64_t time) {
		EventJourney::SkipTo(time);
		List(DataOf(time / ROUND_SECONDS));
	}

	void FindEventWithOffer(EventJourney &journey) {
		if (HwTimedEventOfferManager::IsOfferForSale())
			return;
		int64_t round = Now() / ROUND_SECONDS + 1;
		JumpTo(round * ROUND_SECONDS + 1000 + Roll(0, 250'000));
		if (journey.Place() == "map")
			journey.Enter("Level_Start_2");
		journey.LeaveForMap();
		journey.WaitForFetch();
		if (!HwTimedEventOfferManager::IsOfferForSale())
			throw std::runtime_error("The new event has no offer");
	}

	static bool IsIslandOpen() {
		return HwEventManager::IsEventLoaded() &&
			   HwEventManager::eventDefinition->GetEventState() == HwEventDefinition::EventState::Live;
	}

	std::string GoSomewhere(EventJourney &journey) {
		std::string place = AnyOf({"map", "Level_Home", "Level_Start_2", LEVEL, LEVEL});
		if (place == LEVEL && !IsIslandOpen())
			place = "Level_Home";
		if (place == journey.Place())
			return "stays";
		if (place == "map")
			journey.LeaveForMap();
		else
			journey.Enter(place);
		if (place == "Level_Home")
			TidyUpCamp();
		return place;
	}

	// What has waited is on the board now, and makes room for what comes next.
	static void TidyUpCamp() {
		Journey::Run(2);
		for (const char *kind : GOODS)
			for (engine::Ref<DrawnObject> thing : ThingsOf(kind))
				thing->DestroyDrawnObject();
		for (engine::Ref<DrawnObject> orb : Orbs())
			orb->DestroyDrawnObject();
		Journey::Run(0.1f);
		HwSaveLoad::AutoSaveLevel();
	}

	std::string Move(EventJourney &journey) {
		switch (Roll(0, 5)) {
		case 0:
			JumpTo(Now() + Roll(1, 3600));
			return "later";
		case 1: {
			int64_t end = int64_t(HwEventManager::eventDefinition->GetEventEndTime().UnixSeconds());
			JumpTo(std::max(Now(), end + Roll(-25, 5)));
			return "about the end";
		}
		case 2:
			JumpTo(Now() + ROUND_SECONDS);
			return "a round later";
		case 3:
			engine::Engine::Pause(true);
			engine::Engine::Pause(false);
			journey.Run(1.2f);
			return "paused";
		default:
			return GoSomewhere(journey);
		}
	}

	static void Check(const std::string &what, const HwEventDefinition &ordered, const Wealth &before, bool isPaid) {
		const Wealth after(ordered);
		bool isEventOffer = isPaid && what == "event_offer";
		EXPECT_EQ(after.gems, before.gems + (isPaid && what == "small" ? GEMS_OF_SMALL : 0));
		EXPECT_EQ(ShopSaveManager::DidPurchaseEventTimedOffer(
					  HwTimedEventOfferManager::GetUniqueEventIdForTimedOffer(ordered)),
				  isEventOffer);
		EXPECT_FALSE(HwServices::GetCRMOfferService()->GetPendingPurchaseOffer());
		EXPECT_FALSE(HwTimedEventOfferManager::GetPendingPurchaseEvent());

		const std::vector<HwEventRewardItem> &items = *ordered.GetEventOfferItems();
		std::map<std::string, int> forCamp, forIsland;
		if (isEventOffer) {
			forCamp = {{FOR_CAMP, items[1].Amount}, {FOR_BOTH, 1}};
			forIsland = {{FOR_ISLAND, items[2].Amount}, {FOR_BOTH, 1}};
		} else if (isPaid && what == "crm_offer_small") {
			forCamp = {{OF_MAKERS, 2}};
		}
		// The island is of use only while its event goes on, and no other level is.
		bool isAtHome = Journey::Place() == "Level_Home";
		bool isOnIsland = Journey::Place() == LEVEL && HwEventManager::IsIslandAtHand(ordered);
		for (const char *kind : GOODS) {
			int onBoard = after.onBoard.at(kind) - before.onBoard.at(kind);
			int waiting = after.waiting.at(kind) - before.waiting.at(kind);
			EXPECT_EQ(onBoard + waiting, forCamp[kind] + forIsland[kind]) << kind;
			EXPECT_EQ(onBoard, (isAtHome ? forCamp[kind] : 0) + (isAtHome || isOnIsland ? forIsland[kind] : 0)) << kind;
		}
		EXPECT_EQ(after.points - before.points + after.lamps - before.lamps, isEventOffer ? items[0].Amount : 0);
		if (!isOnIsland)
			EXPECT_EQ(after.lamps, before.lamps);
	}

	std::mt19937 m_chance;
};

} // namespace

TEST(LatePayments, GiveWhatWasOrderedOnceAndWhereItCanBeUsed) {
	int payments = Setting("PAYMENTS", 10);
	int seed = Setting("SEED", 8);
	std::map<std::string, int> counts;
	for (int made = 0; made < payments; made += PAYMENTS_OF_A_LIFE) {
		std::string told = Live([&] {
			EventJourney journey({.place = "map", .data = DataOf(0)});
			Payer payer(unsigned(seed + made));
			for (int i = made; i < std::min(payments, made + PAYMENTS_OF_A_LIFE); i++)
				payer.PayOnce(journey);
			Tell(Json(payer.counts).dump());
		});
		for (const auto &[what, count] : engine::ReadJson(told).get<std::map<std::string, int>>())
			counts[what] += count;
	}
	std::string line;
	for (const auto &[what, count] : counts)
		line += std::to_string(count) + " " + what + ", ";
	std::printf("%s%d payments in all\n", line.c_str(), payments);
}
