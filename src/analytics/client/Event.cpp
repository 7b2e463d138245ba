/*
 * Builds the client's records and turns them into JSON and back. CreateEvent merges the configured
 * additions into the payload, refuses reserved keys, picks the type's code and details, stamps
 * time and session, and then adds the online status and the time to the payload. The payload is
 * optional all the way through: its absence is written as a JSON null and read back as none, which
 * differs from an empty payload.
 */
#include "analytics/client/Event.h"

#include "analytics/client/Session.h"
#include "analytics/client/Util.h"
#include "analytics/client/ZvConfig.h"
#include "engine/core/Exception.h"
#include "framework/HwLogger.h"

#include <nlohmann/json.hpp>

namespace Zv {

namespace {

// Gives the type's code and its details.
std::pair<const char *, AnalyticsParameters> Describe(EventType type, const std::string &eventName, int amount,
													  const ZvConfig &config) {
	std::pair<std::string, std::string> version = {"app_version", config.ApplicationVersion};
	switch (type) {
	case EventType::INSTALL:
		return {"i",
				{{"idfa_gaid", config.IDFA},
				 {"device", config.Device},
				 {"os", config.OS},
				 version,
				 {"tz", config.Timezone}}};
	case EventType::LOGIN:
		return {"l", {version, {"sdk_version", ZvConfig::SDKVersion}}};
	case EventType::EVENT:
		return {"c", {{"ev", eventName}, version}};
	case EventType::REVENUE:
		return {"r", {{"amount", std::to_string(amount)}, version}};
	case EventType::SERVER_REVENUE:
		return {"s", {{"amount", std::to_string(amount)}, version}};
	}
	throw engine::Exception("Event type not implemented.");
}

void AddAdditions(AnalyticsParameters &payload, const PayloadFunctions &additions) {
	// The caller's own parameter wins over an addition with the same key, whose function then
	// isn't run.
	for (const auto &[key, function] : additions) {
		if (FindByKey(payload, key))
			HwLogger::GetLogWriter("EventFactory")
				.Warning("Key collusion on key: " + key +
						 " . Ignoring payload addition, continue with parameter provided.");
		else
			payload.emplace_back(key, function());
	}
}

} // namespace

Event Event::FromJson(std::string_view text) {
	const engine::Json json = engine::ReadJson(text);
	Event event{
		json.at("t"), json.at("u"), json.at("a"), json.at("e"), ParametersOf(json.at("s")), ParametersOf(json.at("d")),
		std::nullopt};
	if (!json.at("p").is_null())
		event.payload = ParametersOf(json.at("p"));
	return event;
}

std::string Event::ToJson() const {
	return engine::PrintJson({{"t", time},
							  {"u", user},
							  {"a", application},
							  {"e", typeCode},
							  {"s", JsonOf(session)},
							  {"d", JsonOf(details)},
							  {"p", payload ? JsonOf(*payload) : engine::Json()}});
}

Event EventFactory::CreateEvent(const Session &session, EventType type, std::optional<AnalyticsParameters> payload,
								const std::string &eventName, int amount, const ZvConfig &config) {
	if (payload) {
		AddAdditions(*payload, config.PayloadAdditions);
		// The check comes after the additions, so a reserved key among those throws as well, and
		// before the client sets the two keys itself.
		if (FindByKey(*payload, "o") || FindByKey(*payload, "t"))
			throw engine::Exception("The keys \"o\" and \"t\" of a payload are the client's own.");
	}
	auto [code, details] = Describe(type, eventName, amount, config);
	// One reading serves the record's time, its offset in the session and the payload's "t", so
	// the three agree. In a session with index 4 that began at 1000, a record made at 1030 gets
	// "4" for "i" and "30" for "st".
	int64_t now = Util::GetTime();
	Event event{now,
				config.UserUniqueId,
				config.ApplicationId,
				code,
				{{"i", std::to_string(session.Index())}, {"st", std::to_string(now - session.Start())}},
				std::move(details),
				std::move(payload)};
	EventUtils::AddOnlineStatusToPayload(event, config.isSDKOnline);
	EventUtils::AddEventCreateClientTimestampToPayload(event);
	return event;
}

void EventUtils::AddOnlineStatusToPayload(Event &event, const std::string &isOnline) {
	if (event.payload)
		SetByKey(*event.payload, "o", isOnline);
}

void EventUtils::AddEventCreateClientTimestampToPayload(Event &event) {
	if (event.payload)
		SetByKey(*event.payload, "t", std::to_string(event.time));
}

} // namespace Zv
