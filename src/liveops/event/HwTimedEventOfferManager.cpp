/*
 * Keeps the current event's offer in memory, answers whether it can be sold, and turns its paid
 * items into objects on the board or saved rewards. LoadTimedOffer fills the shared items and key,
 * which IsOfferForSale reads together with the manager's current event. A purchase works from the
 * event passed to it instead, so a newly loaded offer doesn't change what is delivered.
 * OnPurchaseEventOffer notes the purchase and calls Deliver, which expands the items, sorts them
 * by place with ProcessReward and drops one orb at the end.
 */
#include "liveops/event/HwTimedEventOfferManager.h"

#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/SpareOrb.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>
#include <iterator>

namespace HwTimedEventOfferManager {

namespace {

// The event's name is appended to this key, whereas the purchase is remembered by the event's ID.
constexpr const char *OFFER_SHOWN_FOR = "EVENT_OFFER_SHOWN_FOR_";
constexpr const char *CHAIN_OF_COINS = "Magic Currency";

// Holds either none or a list with at least one item, because LoadTimedOffer turns an empty list
// into none.
std::optional<std::vector<HwEventRewardItem>> _offerData;
std::string _offerKey;
std::shared_ptr<HwEventDefinition> s_pendingEvent;

bool HasOffer(const HwEventDefinition &event) {
	return event.GetEventOfferItems() && !event.GetEventOfferItems()->empty();
}

// The objects that stand for an item. Points are added at once where no currency objects could carry them.
std::vector<HwEventRewardItem> Expand(const HwEventRewardItem &item, const HwEventDefinition &event) {
	// Granting points is a side effect, so this must run once for each bought item. Deliver calls
	// it before it looks at the two places.
	std::vector<std::string> kinds;
	if (item.IsSoftCurrency()) {
		kinds = GetCoinRewards(item.Amount);
	} else if (item.IsEventCurrency()) {
		// Away from the event's island the list stays empty, so the test below catches that case
		// as well as an amount that yields no objects.
		if (HwEventManager::IsIslandAtHand(event))
			kinds = Currencies::GetCurrencyRewards(event.GetCurrencyToPrefabNameDict(), item.Amount);
		if (kinds.empty())
			HwEventManager::GrantEventCurrency(event, item.Amount);
	} else {
		return {item};
	}
	std::vector<HwEventRewardItem> objects;
	// Amount keeps its default of 1, as each name already stands for one object, and ProcessReward
	// would multiply anything more.
	for (const std::string &kind : kinds)
		objects.push_back({.PrefabName = kind, .isInCamp = item.isInCamp, .isInEventLevel = item.isInEventLevel});
	return objects;
}

// A payment may end anywhere, and long after the event.
void Deliver(const HwEventDefinition &event) {
	// Once the island is gone, items meant for it are aimed at the camp, and ProcessReward then
	// treats them like camp items.
	std::string island = HwEventManager::IsIslandAtHand(event) ? event.GetLevelId() : Globals::k_homeLevelID;
	std::vector<std::string> orbRewards;
	// The list is read unchecked, so the caller must have tested HasOffer first.
	for (const HwEventRewardItem &bought : *event.GetEventOfferItems())
		for (const HwEventRewardItem &item : Expand(bought, event)) {
			// With both flags set and Amount 2, four objects result. If the island is at hand and
			// the camp isn't, two go into the orb and two are saved for the camp.
			if (item.isInEventLevel)
				ProcessReward(orbRewards, item, island);
			if (item.isInCamp)
				ProcessReward(orbRewards, item, Globals::k_homeLevelID);
		}
	// The list stays empty when everything was saved for the camp or granted as points, and then
	// no orb falls.
	if (!orbRewards.empty())
		DropRewardsInsideOrb(orbRewards);
}

} // namespace

void LoadTimedOffer(std::shared_ptr<HwEventDefinition> definition) {
	// The offer already in memory stays as it was.
	if (!definition)
		return Globals::RecordException("TimedEventOffer", "Tried to load timed offer with null event definition!");
	if (_offerData)
		engine::Log::Warning("[TimedEventOffer] Loaded another timed offer after we already had one in memory: " +
							 HwJson::Serialize(*_offerData));
	// An offer of nothing must not be sold.
	_offerData = HasOffer(*definition) ? definition->GetEventOfferItems() : std::nullopt;
	// The key is taken even when the event has no items, so it doesn't tell whether there is an
	// offer.
	_offerKey = definition->GetEventOfferKey();
	Globals::RecordLog("[TimedEventOffer] Loaded new timed event offer for event: " + definition->GetEventName());
}

const std::optional<std::vector<HwEventRewardItem>> &GetCurrentOffer() {
	return _offerData;
}

const std::string &GetCurrentOfferKey() {
	return _offerKey;
}

std::string GetUniqueEventIdForTimedOffer(const HwEventDefinition &definition) {
	return "event_timed_offer_" + definition.GetID();
}

bool IsOfferForSale() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	return event && _offerData && HwEventManager::IsEventLoaded() &&
		   event->GetEventState() == HwEventDefinition::EventState::Live &&
		   !ShopSaveManager::DidPurchaseEventTimedOffer(GetUniqueEventIdForTimedOffer(*event));
}

bool CurrentOfferShown() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	return event && HwServices::GetDB()->GetBool(OFFER_SHOWN_FOR + event->GetEventName());
}

void SetCurrentOfferShown(bool shown) {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (shown && event && !CurrentOfferShown())
		HwServices::GetDB()->SetBool(OFFER_SHOWN_FOR + event->GetEventName(), true, true);
}

// ---- Delivering ----

void SetPendingPurchaseEvent(std::shared_ptr<HwEventDefinition> event) {
	s_pendingEvent = std::move(event);
}

std::shared_ptr<HwEventDefinition> GetPendingPurchaseEvent() {
	return s_pendingEvent;
}

void OnPurchaseEventOffer(std::shared_ptr<HwEventDefinition> definition) {
	// The id stays empty for a null event, so that the call can be logged before it is refused.
	std::string offerId = definition ? GetUniqueEventIdForTimedOffer(*definition) : "";
	Globals::RecordLog("[TimedEventOffer] Purchase event offer: event=" +
					   (definition ? definition->GetEventName() : "") + ", offerId=" + offerId);
	// Returning here leaves an event without items unmarked as bought, and keeps Deliver from
	// reading a missing list.
	if (!definition || !HasOffer(*definition))
		return Globals::RecordException("NullPurchaseEventOffer",
										"[TimedEventOffer] Called OnPurchaseEventOffer with a null event offer!");
	Handover::InOneWrite([&] {
		// A player who was replaced in the meantime may have no record of the event.
		if (!HwEventManager::GetEventSaveData(*definition))
			HwEventManager::SaveEventData(*definition);
		ShopSaveManager::EventTimedOfferPurchased(offerId);
		Deliver(*definition);
	});
	Handover::Garnish([] { AudioManager::Play(&AudioManager::SFX_BuyFromShop); });
}

void ProcessReward(std::vector<std::string> &orbRewards, const HwEventRewardItem &item,
				   const std::string &targetLevel) {
	// An unknown kind is reported and left out while the other items go on. DropRewardsInsideOrb
	// looks up its names without a check, so they have to be tested here.
	if (!MatchObjectDefinition::Definitions.ContainsKey(item.PrefabName))
		return Globals::RecordException("Missing Object Definition for event offer item",
										"Prefab name: " + item.PrefabName + " doesnt have a MatchObjectDefinition");
	// A negative amount would become a huge size_t, so it is raised to 0. An Amount of 3 gives the
	// same name three times.
	std::vector<std::string> rewards(size_t(std::max(item.Amount, 0)), item.PrefabName);
	// Anything aimed at a level other than the camp joins the orb. Camp items join it only while
	// the camp is at hand, and are saved otherwise.
	if (targetLevel != Globals::k_homeLevelID || Handover::IsCampAtHand())
		std::ranges::move(rewards, std::back_inserter(orbRewards));
	else
		SaveLoad::AddItemsToSavedBringHomeRewards(rewards);
}

void DropRewardsInsideOrb(const std::vector<std::string> &names) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> objects;
	for (const std::string &name : names)
		objects.push_back(DrawnObject::Create_SaveData(MatchObjectDefinition::Definitions[name]));
	// A spare orb near the middle of the screen takes the objects, and no second one is made.
	if (engine::Ref<LootOrb> spare = SpareOrbNear(Globals::GetScreenCenter_WorldSpace().XY()))
		return spare->AddTreasures(objects);
	engine::Ref<DrawnObject> orb = Level::CreateLevelLootOrb(objects);
	orb->SetLabel("Script/Level_OrbRewardsLable");
	orb->CustomLootBundle()->IsLevelReward = true;
	Level::DropLevelLootOrb(orb);
}

std::unordered_map<int, std::string> GetKindsOfCoins() {
	std::unordered_map<int, std::string> coins;
	// Kinds worth less than 1 after the cast are left out. If two kinds have the same worth,
	// try_emplace keeps the one that comes first in the chain.
	for (engine::Def<MatchObjectDefinition> coin : DiscoveryChain::DiscoveryChains[CHAIN_OF_COINS]->Chain)
		if (coin && int(coin->Strength) >= 1)
			coins.try_emplace(int(coin->Strength), coin->PrefabName);
	return coins;
}

std::vector<std::string> GetCoinRewards(int amount) {
	return Currencies::GetCurrencyRewards(GetKindsOfCoins(), amount);
}

} // namespace HwTimedEventOfferManager
