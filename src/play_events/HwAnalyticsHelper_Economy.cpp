// The events of currencies, shops, packs, offers and chests.

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/client/Event.h"
#include "app/Game.h"
#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"
#include "platform/StoreProduct.h"
#include "play_events/EventBuilder.h"
#include "play_events/HwAnalyticsHelper.h"

#include <cmath>

#include <nlohmann/json.hpp>

namespace HwAnalyticsHelper {

namespace {

using Kind = engine::Def<MatchObjectDefinition>;
using Pack = engine::Def<PremiumCurrencyPackDefinition>;
using Earn = EnumEconEarnType;
using Spend = EnumEconSpendType;

// Serves both as a value of "type" and as the name of a key, in earning and in spending alike, so
// changing it changes both.
constexpr const char *REDEEMED_CODE = "redeemed_code";

// The makers' reports know BUY_STONE as "stone" when it is earned.
constexpr std::pair<Earn, const char *> EARN_WORDS[] = {
	{Earn::COLLECT, "collect"},   {Earn::SELL, "sell"},           {Earn::IAP, "iap"},
	{Earn::DAILY, "daily"},       {Earn::TIME_PASS, "time_pass"}, {Earn::BUY_ENERGY, "buy_energy"},
	{Earn::BUY_STONE, "stone"},   {Earn::BUY_COIN, "buy_coin"},   {Earn::CRM_CODE_REDEEM, REDEEMED_CODE},
	{Earn::REWARDED, "rewarded"}, {Earn::CRM_OFFER, "crm_offer"}};

// They have no word for BUY_BUNDLE, EGG_BANK and CODE_RETURN.
constexpr std::pair<Spend, const char *> SPEND_WORDS[] = {{Spend::SPEEDUP, "speedup"},
														  {Spend::UNLOCK, "unlock"},
														  {Spend::LEVEL_REWARD, "level_reward"},
														  {Spend::WAKE_UP, "wake_up"},
														  {Spend::BUY_ENERGY, "buy_energy"},
														  {Spend::BUY_STONE, "buy_stone"},
														  {Spend::BUY_COIN, "buy_coin"},
														  {Spend::BUY_ITEM, "buy_item"},
														  {Spend::PLAY_LEVEL, "play_level"},
														  {Spend::BUY_GACHA, "buy_gacha"},
														  {Spend::BUY_TIME, "buy_time"},
														  {Spend::DOUBLE_REWARD, "double_reward"},
														  {Spend::DUPLICATE, "duplicate"},
														  {Spend::SPIN, "spin"},
														  {Spend::RESPIN, "respin"},
														  {Spend::EVENT_FINAL_ITEM, "final_item"},
														  {Spend::BUY_HEART, "buy_heart"},
														  {Spend::PLAY_SCORE_ATTACK, "score_attack"},
														  {Spend::BOOSTER_PURCHASE, "booster"},
														  {Spend::SPINNER_STANDARD, "standard_spinner"},
														  {Spend::SPINNER_PREMIUM, "premium_spinner"},
														  {Spend::BUY_ITEM_MIRT, "buy_item_mirt"},
														  {Spend::UPGRADE_ZEN_TEMPLE, "upgrade_zen_temple"},
														  {Spend::SKIP_GOAL, "skip_goal"}};

// Begins an event of earning or spending. Its third key tells where the amount came from or went to.
EventBuilder Flow(const char *name, CurrencyID currency, const char *type, const char *key, const std::string &value,
				  int amount) {
	// The four keys here and the twelve common ones fill the first sixteen places, so whatever a
	// caller appends starts at the seventeenth. The event is returned unsent for that purpose.
	EventBuilder event(name);
	event.Add("currency", currency).Add("type", type).Add(key, value).Add("amount", amount).addCommonFields();
	return event;
}

void SendSpendWithoutItem(const char *type, int amount, const std::string &itemID, CurrencyID currency) {
	// Writes the item keys by hand, with -1 and empty texts for what an item would have told. The
	// order is not that of Flow: the type comes first and the currency ninth, so the two can't be
	// merged without moving keys.
	EventBuilder("econ_spend")
		.Add("type", type)
		.Add("amount", amount)
		.Add("item_id", itemID)
		.Add("item", "")
		.Add("item_level", -1)
		.Add("item_fid", "")
		.Add("item_iid", -1)
		.Add("item_co", -1)
		.Add("currency", currency)
		.Add("level", "")
		.addCommonFields()
		.Send();
}

// None when the purchase can't be told, or nobody would hear of it.
std::optional<EventBuilder> Revenue(Pack pack, const StoreProduct *product) {
	EventBuilder event("revenue");
	// The order of the tests matters, as the receipt can be looked at only once the product is
	// known to be there.
	if (!event.Service() || !pack || !product || !product->receipt)
		return std::nullopt;
	// The chain ends in a reference to the local builder, so the optional receives a copy with its
	// own keys, which outlives this function.
	return event.Add("transactionID", product->transactionID)
		.Add("isoCurrencyCode", product->isoCurrencyCode)
		.Add("productId", product->id)
		.Add("productStoreId", product->storeSpecificId)
		.Add("productType", std::string(engine::EnumName(product->type)))
		.Add("receipt", product->receipt->payload)
		.Add("signature", product->receipt->signature)
		.addPackFields(pack);
}

// Halves go to the even number. A price is a decimal, so its binary error is rounded away first.
int Hundredths(double price) {
	// The price is rounded to millionths, then brought to hundredths. 1.015 becomes 1015000, then
	// 101.5, then 102, while 1.025 becomes 102.5 and also ends at 102. With one rounding, a price
	// stored slightly below its half could fall to the wrong side. Halves go to the even number
	// under the default rounding mode, which nearbyint follows.
	return int(std::nearbyint(std::round(price * 1e6) / 1e4));
}

} // namespace

void SendEconEarnEvent(CurrencyID currency, Earn type, const std::string &levelID, Kind definition, int64_t itemIID,
					   int amount, const std::string &redeemedCode, const std::string &,
					   std::shared_ptr<QDCRMOffer> offer) {
	bool isRedeemed = type == Earn::CRM_CODE_REDEEM;
	// For a redeemed code the third key changes its name and holds the code instead of the level,
	// so the amount keeps the fourth place. A type missing from EARN_WORDS is sent as the empty
	// text.
	EventBuilder event = Flow("econ_earn", currency, WordFor(EARN_WORDS, type), isRedeemed ? REDEEMED_CODE : "level",
							  isRedeemed ? redeemedCode : levelID, amount);
	// A redeemed code has no board object behind it, so its event gets no item fields.
	if (!isRedeemed)
		event.addItemFields(definition, itemIID);
	// Comes after the item fields because Add throws for a key that exists, while Set replaces the
	// value in its place. Where the item fields were skipped, Set appends the key instead.
	if (offer)
		event.Set("item_id", offer->Id);
	event.Send();
}

void SendCRMCodeRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &code) {
	// The first of the two constants is the type, the second the name of the third key.
	Flow("econ_earn", currency, REDEEMED_CODE, REDEEMED_CODE, code, amount).Send();
}

void SendCRMGiftRedeemEconEarnEvent(CurrencyID currency, int amount, const std::string &giftID) {
	Flow("econ_earn", currency, REDEEMED_CODE, "redeemed_gift_id", giftID, amount).Send();
}

void SendEconSpendEvent(CurrencyID currency, Spend type, const std::string &levelID, Kind definition, int64_t itemIID,
						int amount, const std::string &objectName, const std::string &objectFID) {
	// A type that SPEND_WORDS lacks does not stop the event; it goes out with an empty type, and
	// the currency and amount still count.
	Flow("econ_spend", currency, WordFor(SPEND_WORDS, type), "level", levelID, amount)
		.addItemFields(definition, itemIID, objectName, objectFID)
		.Send();
}

void SendCRMCodeReturnEconSpendEvent(CurrencyID currency, int amount, const std::string &code) {
	Flow("econ_spend", currency, REDEEMED_CODE, REDEEMED_CODE, code, amount).Send();
}

void SendCRMOfferEconSpendEvent(const std::string &offerID, int amount) {
	// The offer's id travels in item_id, the one item key that has a value here.
	SendSpendWithoutItem("crm_offer", amount, offerID, CurrencyID::NONE);
}

void SendEggBankEconSpendEvent(int amount, CurrencyID currency) {
	// With item_id empty, the type alone tells what was bought.
	SendSpendWithoutItem("buy_royal_egg", amount, "", currency);
}

void SendStoreFunnelEvent(const std::string &storeType, const std::string &type, Kind definition, int64_t itemIID,
						  const std::string &screen) {
	EventBuilder("store_funnel")
		.Add("store_type", storeType)
		.Add("type", type)
		.Add("screen", screen)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendStoreFunnelIAPEvent(const std::string &storeType, const std::string &type, Pack pack,
							 const std::string &screen, const std::string &transactionID) {
	// With a transaction id the common fields begin at the fifth key, without one at the fourth.
	EventBuilder("store_funnel")
		.Add("store_type", storeType)
		.Add("type", type)
		.Add("screen", screen)
		.AddIfGiven("transaction_id", transactionID)
		.addCommonFields()
		.addPackFields(pack)
		.Send();
}

void SendLevelRewardEvent(const std::string &levelID, Kind definition, int64_t itemIID, bool taken, CurrencyID currency,
						  int price) {
	EventBuilder("level_reward")
		.Add("level", levelID)
		.Add("taken", taken)
		.Add("currency", currency)
		.Add("price", price)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendCRMOfferEvent(const std::string &step, std::shared_ptr<QDCRMOffer> offer, const std::string &transactionID) {
	EventBuilder event("crm_offer");
	// Returning here keeps the offer service from being asked when no event can be sent.
	if (!event.Service())
		return;
	ICRMOfferManagementService *service = HwServices::GetCRMOfferService();
	std::vector<std::shared_ptr<QDCRMOffer>> offers = service->GetOffers();
	// Worked out before `offer` is replaced, since the type below depends on it too. On
	// "store_open" with three offers the event says "multiple_offer" and 3, and the details stay
	// empty. With one offer that one is described, whatever the caller passed. With none, the
	// caller's offer stands.
	bool isMultiple = step == "store_open" && offers.size() > 1;
	// The test for an empty list also guards front(), which must not be called on one. Only the
	// local pointer changes, not the caller's.
	if (step == "store_open" && !offers.empty())
		offer = isMultiple ? nullptr : offers.front();

	// Every key takes its place first, for most have a value only with an offer.
	event.Add("offer_type", isMultiple ? "multiple_offer" : "")
		.Add("offer_id", "")
		.Add("offer_name", "")
		.Add("items_offered", "")
		.Add("number_of_offers", offers.size())
		.Add("step", step)
		.Add("currency", "")
		.Add("amount", "")
		.Add("remaining_time", "")
		.Add("transaction_id", transactionID)
		.Add("offer_show_count", "");
	// Set fills the places taken above, so the order of these calls has no effect on the order of
	// the keys. With several offers `offer` is null, which leaves "multiple_offer" as it is.
	if (offer)
		event.Set("offer_type", offer->OfferType)
			.Set("offer_id", offer->Id)
			.Set("offer_name", offer->Name)
			.Set("items_offered", engine::ToText(offer->OfferedItems.size()))
			.Set("currency", offer->Currency)
			.Set("amount", engine::ToText(offer->Price))
			.Set("remaining_time", engine::ToText(offer->RemainingTime, "G15"))
			.Set("offer_show_count", engine::ToText(service->GetShowCount(offer->Id)));
	event.addCommonFields().Send();
}

void SendTimedBundleEvent(const std::string &offerType, const std::string &step, const std::string &chestID,
						  double cooldown) {
	// The chest id is sent in lower case here, whereas SendRewardChestEvent sends it as given.
	EventBuilder("offers")
		.Add("offer_type", offerType)
		.Add("step", step)
		.Add("chest_id", engine::ToLower(chestID))
		.Add("chest_cooldown", cooldown)
		.addCommonFields()
		.Send();
}

void SendClaimIAPEvent(const std::string &sku, const std::string &payload, const std::string &transactionID) {
	EventBuilder("claim_iap")
		.Add("sku", sku)
		.Add("payload", payload)
		.Add("transaction_id", transactionID)
		.addCommonFields()
		.Send();
}

void SendCRMRedeemItemEvent(const std::string &type, const std::vector<std::pair<std::string, int>> &itemAmounts) {
	// Begun as an object because value() throws on a JSON null, and so that an empty list gives an
	// empty object.
	engine::Json payload = engine::Json::object();
	// Adds to what is already there: the pairs ("a", 2) and ("a", 3) give 5 for "a". The 64-bit
	// default makes the sum 64 bits wide.
	for (const auto &[item, amount] : itemAmounts)
		payload[item] = payload.value(item, int64_t(0)) + amount;
	EventBuilder("redeem_rewards")
		.Add("type", type)
		.Add("payload", engine::PrintJson(payload))
		.addCommonFields()
		.Send();
}

void SendProgressionDupeEvent(const std::string &step, Kind definition, int64_t itemIID, float cooldown,
							  int64_t gemAmount) {
	// The amount comes last, behind the item fields, and not beside the cooldown.
	EventBuilder("progression_dupe_funnel")
		.Add("step", step)
		.Add("cooldown", cooldown)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Add("amount", gemAmount)
		.Send();
}

void SendEggBankEvent(const std::string &step, const std::string &levelID, Kind definition, int64_t itemIID) {
	EventBuilder("royal_egg_bank")
		.Add("step", step)
		.Add("level", levelID)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendChestEvent(const std::string &type, const std::string &levelID, Kind definition, int64_t itemIID) {
	EventBuilder("chest")
		.Add("type", type)
		.Add("level", levelID)
		.addCommonFields()
		.addItemFields(definition, itemIID)
		.Send();
}

void SendRewardChestEvent(const std::string &chestType, const std::string &step, const std::string &chestID,
						  int chestSlot, float cooldown) {
	EventBuilder("reward_chests")
		.Add("chest_type", chestType)
		.Add("step", step)
		.Add("chest_id", chestID)
		.Add("chest_slot", chestSlot)
		.Add("chest_cooldown", cooldown)
		.addCommonFields()
		.Send();
}

void SendNoPurchaseModeEvent(bool noPurchaseModeOn) {
	// The state is that of the mode which forbids purchases, so "enabled" means that buying is
	// off.
	EventBuilder("disable_purchase_state")
		.Add("state", noPurchaseModeOn ? "enabled" : "disabled")
		.addCommonFields()
		.Send();
}

void SendOfacEvent(const std::string &type) {
	// May be sent before the game is loaded, and then has the type as its sole key.
	EventBuilder("ofac_iap_status").Add("type", type).addCommonFields(Game::IsLoaded()).Send();
}

void SendRevenueEvent(Pack pack, const StoreProduct *product) {
	// An event from Revenue proves that the service and the product are both there, so neither is
	// tested again. It goes to TrackRevenue with its price beside the keys, and Send is not
	// called.
	if (std::optional<EventBuilder> event = Revenue(pack, product))
		event->Service()->TrackRevenue(Hundredths(product->localizedPrice), event->Data());
}

std::optional<std::string> CreateServerRevenueEvent(Pack pack, const StoreProduct *product) {
	std::optional<EventBuilder> event = Revenue(pack, product);
	if (!event)
		return std::nullopt;
	// Takes the same keys and the same rounded price as SendRevenueEvent, so both routes describe
	// a purchase alike.
	std::any made =
		event->Service()->CreateServerRevenueEvent("VeskAnalytics", Hundredths(product->localizedPrice), event->Data());
	// Given a pointer, any_cast answers null for another type or an empty value instead of
	// throwing. The record points into `made`, which must live until the JSON is written.
	const Zv::Event *record = std::any_cast<Zv::Event>(&made);
	return record ? std::optional(record->ToJson()) : std::nullopt;
}

} // namespace HwAnalyticsHelper
