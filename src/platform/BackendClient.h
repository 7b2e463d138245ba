#pragma once

#include "engine/core/Callback.h"
#include "engine/text/Json.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The port to the game backend: it signs the device in, and runs the backend's scripts. docs/backend.md describes
// what goes over the wire.
//
// Every request is answered once, in a later frame. When the backend stays silent or talks nonsense, all that is under
// way fails with NO_CONNECTION. The client is then unavailable and signed out, and pings until the backend is back.
namespace BackendClient {

inline constexpr const char *VERSION = "1.0";
inline constexpr const char *NO_CONNECTION = "ERROR_NO_CONNECTION";
inline constexpr const char *INVALID_SIGNATURE = "ERROR_INVALID_SIGNATURE";
// Both count unscaled seconds.
inline constexpr float PATIENCE = 30;
inline constexpr float PING_INTERVAL = 15;

// A reply of the backend.
class Response {
public:
	explicit Response(engine::Json json);

	bool HasErrors() const;
	// The error object as text: {"result":{"status":…,"type":…}}.
	std::string Errors() const;
	const engine::Json &Json() const { return *m_json; }
	std::string JSONString() const { return engine::PrintJson(*m_json); }
	// A script answers with an object of "status", "type" and "data". Both throw when the reply holds no such object.
	const engine::Json &Result() const;
	const engine::Json &Data() const;

private:
	std::shared_ptr<const engine::Json> m_json;
};
using Answer = engine::Callback<const Response &>;

// Sends the first ping. Its result counts as a change of availability, whichever it is.
void Connect();
// Signs out and pings no more. What is under way fails, and the handler is forgotten.
void Disconnect();
bool IsAvailable();
bool IsAuthenticated();
// The client has one handler at a time.
void SetAvailabilityHandler(engine::Callback<bool> handler);
// Whoever knows this id can sign in as the player, so no other service gets it.
std::string DeviceId();

// Signs this device in. The reply has "userId" and "newPlayer", and the session's token stays with the client.
class DeviceAuthenticationRequest {
public:
	void Send(Answer answer) const;

protected:
	std::string m_deviceId = DeviceId();
};

// Runs the script of an event key: `LogEventRequest("getClientIP").Set("callbackPayload", "a").Send(answer)`.
class LogEventRequest {
public:
	explicit LogEventRequest(std::string eventKey) : m_eventKey(std::move(eventKey)) {}

	LogEventRequest &Set(std::string attribute, std::string value);
	// While the client is signed out the request fails, and nothing is sent.
	void Send(Answer answer) const;

private:
	std::string m_eventKey;
	std::vector<std::pair<std::string, std::string>> m_attributes;
};

} // namespace BackendClient
