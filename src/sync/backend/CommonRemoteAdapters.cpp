// Who tells the server's time, the remote settings and the device's address: the game backend. Its mock tells nothing.

#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

using namespace RemoteAdapters;
using engine::Json;

namespace {

// Gives an empty text when the reply has no payload, so the callback gets a text in either case.
std::string Payload(const Json &data) {
	return OptionalText(data, "callbackPayload").value_or("");
}

// A missing member and a null one both give none, while 0 stays a number. A text in its place
// makes get throw.
std::optional<double> OptionalNumber(const Json &data, const char *member) {
	Json number = data.value(member, Json());
	return number.is_null() ? std::nullopt : std::optional(number.get<double>());
}

RemoteAppSettings ReadSettings(const Json &settings) {
	RemoteAppSettings read{.CurrentVersion = OptionalText(settings, "CurrentVersion").value_or(""),
						   .ForceUpdate = settings.value("ForceUpdate", false)};
	// Without a DataMap, or with null, the map stays empty. A value in it that isn't a text makes
	// get_to throw.
	if (Json dataMap = settings.value("DataMap", Json()); !dataMap.is_null())
		dataMap.get_to(read.DataMap);
	return read;
}

// Asks the game backend each question.
class GameSparksCommonRemoteAdapter final : public ICommonRemoteAdapter {
public:
	void GetCurrentServerUTC(const std::string &callbackPayload, TimeCallback onSuccess,
							 BackendErrorCallback onError) override {
		// The payload is taken from the reply, not from the argument. All members are read before
		// the call is bound, so a reply that can't be read throws before onSuccess has run.
		Ask("getCurrentServerUTC", "callbackPayload", callbackPayload, onError, [onSuccess](const Json &data) {
			return std::bind(onSuccess, Payload(data), OptionalNumber(data, "serverUTCAsS"),
							 OptionalNumber(data, "serverUTCAsMS"));
		});
	}
	void GetApplicationSettings(const std::string &applicationID, SettingsCallback onSuccess,
								BackendErrorCallback onError) override {
		// The settings object itself is required, as at() throws without it, while ReadSettings
		// has a default for each of its members.
		Ask("commonGetApplicationSettings", "appID", applicationID, onError,
			[onSuccess](const Json &data) { return std::bind(onSuccess, ReadSettings(data.at("settings"))); });
	}
	void GetClientIP(const std::string &callbackPayload, AddressCallback onSuccess,
					 BackendErrorCallback onError) override {
		// The address must be there as a text; a missing payload is accepted.
		Ask("getClientIP", "callbackPayload", callbackPayload, onError, [onSuccess](const Json &data) {
			return std::bind(onSuccess, Payload(data), data.at("clientIP").get<std::string>());
		});
	}

private:
	// Sends one event with a single attribute. The event's key also names the question in the
	// error text, as in: Error received from GameSparks event "getClientIP".
	static void Ask(const std::string &eventKey, const char *attribute, const std::string &value,
					BackendErrorCallback onError, DataReader read) {
		BackendClient::LogEventRequest(eventKey)
			.Set(attribute, value)
			.Send(Reading(eventKey, "Error received from GameSparks event \"" + eventKey + "\"", onError, read));
	}
};

// Refuses each question.
class MockCommonRemoteAdapter final : public ICommonRemoteAdapter {
public:
	void GetCurrentServerUTC(const std::string &, TimeCallback, BackendErrorCallback) override { Refuse(); }
	void GetApplicationSettings(const std::string &, SettingsCallback, BackendErrorCallback) override { Refuse(); }
	void GetClientIP(const std::string &, AddressCallback, BackendErrorCallback) override { Refuse(); }

private:
	// The exception goes straight to the caller, and neither callback runs.
	static void Refuse() { throw engine::Exception("The mock common adapter has not implemented this operation."); }
};

} // namespace

std::shared_ptr<ICommonRemoteAdapter> CommonRemoteAdapterFactory::Create(const std::string &adapterName) {
	return Choose<ICommonRemoteAdapter, GameSparksCommonRemoteAdapter, MockCommonRemoteAdapter>(
		adapterName, "[CommonRemoteAdapterFactory] Using the mock adapter for the Common Remote Adapter.");
}
