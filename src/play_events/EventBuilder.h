#pragma once

#include "analytics/AnalyticsParameters.h"
#include "engine/core/Ref.h"
#include "engine/text/Numbers.h"
#include "foundation/ids/CurrencyID.h"

#include <cstdint>
#include <string>
#include <string_view>

class IAnalyticsService;
class MatchObjectDefinition;
class PremiumCurrencyPackDefinition;
enum class NetworkReachability;

namespace HwAnalyticsHelper {

// One event while its keys are added. The partner reads and drops events by the position of their keys, so a key
// without a value still gets its place, with the empty text. Without an analytics service nothing is read or sent.
//
//	EventBuilder("discover").Add("level", levelID).addCommonFields().addItemFields(definition, itemIID).Send();
class EventBuilder {
public:
	explicit EventBuilder(const char *name);

	// The service that will take the event; a null pointer when there is none.
	IAnalyticsService *Service() const { return m_service; }
	const AnalyticsParameters &Data() const { return m_data; }

	// Each of these appends a key, and throws for one that is there already.
	EventBuilder &Add(std::string_view key, std::string value);
	EventBuilder &Add(std::string_view key, const char *value) { return Add(key, std::string(value)); }
	EventBuilder &Add(std::string_view key, bool value) { return Add(key, value ? "True" : "False"); }
	EventBuilder &Add(std::string_view key, float value) { return Add(key, engine::ToText(value, "G7")); }
	EventBuilder &Add(std::string_view key, double value) { return Add(key, engine::ToText(value, "G15")); }
	EventBuilder &Add(std::string_view key, engine::Integer auto value) { return Add(key, engine::ToText(value)); }
	EventBuilder &Add(std::string_view key, CurrencyID currency);
	// Appends a key only when it has a value.
	EventBuilder &AddIfGiven(std::string_view key, const std::string &value);
	// Replaces a key's value in its place, or appends the key.
	EventBuilder &Set(std::string_view key, std::string value);

	// Appends the twelve fields that tell how the player stands right now.
	EventBuilder &addCommonFields(bool isWanted = true);
	// The name and the family id stand in for a missing definition.
	EventBuilder &addItemFields(engine::Def<MatchObjectDefinition> definition, int64_t itemIID,
								const std::string &objectName = "", const std::string &objectFID = "");
	EventBuilder &addPackFields(engine::Def<PremiumCurrencyPackDefinition> pack);
	// Appends how much work the dragons can do, which only counts in a home.
	EventBuilder &addStaminaFields(bool homeLevel);

	void Send();

private:
	const char *m_name;
	IAnalyticsService *m_service = nullptr;
	AnalyticsParameters m_data;
};

// Gives the makers' word for a value, or the empty text when the table has none.
template <class Key, size_t N>
const char *WordFor(const std::pair<Key, const char *> (&words)[N], Key key) {
	auto found = std::ranges::find(words, key, &std::pair<Key, const char *>::first);
	return found == std::end(words) ? "" : found->second;
}

const char *getCurrencyStrValue(CurrencyID currency);
const char *GetInternetConnectivty(NetworkReachability reachability);

} // namespace HwAnalyticsHelper
