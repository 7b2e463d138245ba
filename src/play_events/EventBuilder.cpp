/*
 * Gathers the fields of one analytics event under unique keys and hands them to the analytics
 * service. The constructor looks the service up once, and the builder keeps that answer for its
 * whole life. The calls return the builder so that they can be chained, with Send last. Without a
 * service, the common, item and stamina groups return before they read any game state, and Send
 * does nothing.
 */
#include "play_events/EventBuilder.h"

#include "analytics/IAnalyticsService.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/core/Guard.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventManager.h"
#include "platform/Deployment.h"
#include "platform/Device.h"

namespace HwAnalyticsHelper {

namespace {

// These words are for fields that name a currency. The amounts in addCommonFields use other words
// for some of them: Emblems is "coin" here but "gold_amount" there, and Energy is "energy" here
// but "chalice_amount" there.
constexpr std::pair<CurrencyID, const char *> CURRENCY_WORDS[] = {
	{CurrencyID::Emblems, "coin"},  {CurrencyID::Stone, "stone"}, {CurrencyID::Premium, "gem"},
	{CurrencyID::Energy, "energy"}, {CurrencyID::Life, "hearts"}, {CurrencyID::Rewarded, "rewarded"}};

std::string WithoutBlanks(std::string_view name) {
	return engine::Replace(name, " ", "");
}

} // namespace

const char *getCurrencyStrValue(CurrencyID currency) {
	return WordFor(CURRENCY_WORDS, currency);
}

const char *GetInternetConnectivty(NetworkReachability reachability) {
	if (reachability == NetworkReachability::ViaCarrierDataNetwork)
		return "carrier_data_network_connection";
	// Whatever is neither the carrier's network nor a local one counts as not connected.
	return reachability == NetworkReachability::ViaLocalAreaNetwork ? "wifi_or_cable_connection" : "not_connected";
}

EventBuilder::EventBuilder(const char *name) : m_name(name) {
	if (ServiceLocator::Instance().HasService<IAnalyticsService>())
		m_service = HwServices::GetAnalytics();
}

// Throws on a key that is already there, and nothing here catches it: the guard in Send covers
// only the sending. Use Set for a key that may be there before.
EventBuilder &EventBuilder::Add(std::string_view key, std::string value) {
	if (FindByKey(m_data, key))
		throw engine::Exception("The event \"" + std::string(m_name) + "\" has a key twice: " + std::string(key));
	m_data.emplace_back(key, std::move(value));
	return *this;
}

EventBuilder &EventBuilder::Add(std::string_view key, CurrencyID currency) {
	return Add(key, getCurrencyStrValue(currency));
}

// An empty value leaves the event as it was, without the key. A given one goes through Set, so it
// doesn't throw if the key is already there.
EventBuilder &EventBuilder::AddIfGiven(std::string_view key, const std::string &value) {
	return value.empty() ? *this : Set(key, value);
}

EventBuilder &EventBuilder::Set(std::string_view key, std::string value) {
	SetByKey(m_data, key, std::move(value));
	return *this;
}

// The flag lets a caller keep one chain of calls whether or not it wants these fields.
EventBuilder &EventBuilder::addCommonFields(bool isWanted) {
	if (!m_service || !isWanted)
		return *this;
	// Fetched once, so that both variant fields come from the same answer.
	HwEventManager::VyrVariantInfo variants = HwEventManager::GetVariantInfo();
	return Add("d_power", DrawnObject::GetCampDragonPower())
		.Add("q_stars", Monster::TryGetCampTotalStars())
		.Add("total_stars", LevelDataManager::TotalStarsEarned())
		// Despite its name, this counts steps of 100 ns since the year 1.
		.Add("ms_timestamp", engine::Clock::UtcTicks())
		.Add("fps", HwUtils::GetFramesPerSecond())
		.Add("chalice_amount", Currencies::GetCurrencyAmount(CurrencyID::Energy))
		.Add("gem_amount", Currencies::GetCurrencyAmount(CurrencyID::Premium))
		.Add("gold_amount", Currencies::GetCurrencyAmount(CurrencyID::Emblems))
		.Add("stone_amount", Currencies::GetCurrencyAmount(CurrencyID::Stone))
		.Add("connection_type", GetInternetConnectivty(Device::Reachability(Deployment::Get().partner.address)))
		.Add("vyr_event_main_var", variants.eventVariant)
		.Add("vyr_event_data_var", variants.dataVariant);
}

// Fills the same six keys in each case, so that the shape of the event doesn't depend on the item.
// With a definition, its names and numbers are used and objectName and objectFID are ignored.
EventBuilder &EventBuilder::addItemFields(engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
										  const std::string &objectName, const std::string &objectFID) {
	if (!m_service)
		return *this;
	// Without a definition the numbers become -1, even if an itemIID was passed. The name "Rock"
	// with the family "Rocks" gives item "Rock" and item_fid "Rocks"; an empty name empties
	// item_fid too, whatever the family.
	if (!definition)
		return Add("item", objectName)
			.Add("item_level", -1)
			.Add("item_fid", objectName.empty() ? "" : objectFID)
			.Add("item_iid", -1)
			.Add("item_id", "")
			.Add("item_co", -1);
	return Add("item", WithoutBlanks(definition->EnglishName))
		.Add("item_level", definition->ItemLevel)
		.Add("item_fid", WithoutBlanks(definition->EnglishChainName))
		.Add("item_iid", itemIID)
		.Add("item_id", definition->PrefabName)
		.Add("item_co", definition->ChainPosition);
}

// Uses four of the keys of addItemFields, so an event can't take both groups: the second "item"
// would throw. A level of 0 marks a pack and -1 the lack of one.
EventBuilder &EventBuilder::addPackFields(engine::Def<PremiumCurrencyPackDefinition> pack) {
	return Add("item", pack ? WithoutBlanks(pack->DebugAnalyticsStoreItemName) : "")
		.Add("item_level", pack ? 0 : -1)
		.Add("item_fid", pack ? "PremiumCurrencyPack" : "")
		.Add("item_iid", -1);
}

// Stamina is added for the home level only. Elsewhere the two keys are missing, not zero.
EventBuilder &EventBuilder::addStaminaFields(bool homeLevel) {
	if (!m_service || !homeLevel)
		return *this;
	return Add("stamina_total", Monster::GetTotalWorkCapacity())
		.Add("stamina_left", Monster::GetTotalRemainingWorkCapacity());
}

// The fields are moved out to the service, so a builder is good for one Send.
void EventBuilder::Send() {
	// Events are sent in the middle of purchases and saves, which must go on.
	if (m_service)
		engine::Guarded(m_name, [this] { m_service->TrackEvent(m_name, std::move(m_data)); });
}

} // namespace HwAnalyticsHelper
