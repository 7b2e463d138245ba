#pragma once

#include "analytics/AnalyticsParameters.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class ZvConfig;

namespace Zv {

class Session;

enum class EventType { INSTALL, LOGIN, EVENT, REVENUE, SERVER_REVENUE };

// One record of the makers' client. It holds nothing but finished texts, so any thread may print it.
struct Event {
	// Throws for a text that is no record.
	static Event FromJson(std::string_view text);
	std::string ToJson() const;

	// The JSON keys of these members are "t", "u", "a", "e", "s", "d" and "p".
	int64_t time = 0;
	std::string user;
	std::string application;
	std::string typeCode;
	AnalyticsParameters session;
	AnalyticsParameters details;
	// Install and login records have none.
	std::optional<AnalyticsParameters> payload;
};

namespace EventFactory {
// Only an EVENT has a name, and only revenue an amount. Throws for a payload that holds "o" or "t".
Event CreateEvent(const Session &session, EventType type, std::optional<AnalyticsParameters> payload,
				  const std::string &eventName, int amount, const ZvConfig &config);
} // namespace EventFactory

// These leave a record without a payload as it is.
namespace EventUtils {
void AddOnlineStatusToPayload(Event &event, const std::string &isOnline);
void AddEventCreateClientTimestampToPayload(Event &event);
} // namespace EventUtils

} // namespace Zv
