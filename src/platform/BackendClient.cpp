#include "platform/BackendClient.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/text/FirstWords.h"
#include "engine/web/Failures.h"
#include "engine/web/Web.h"
#include "platform/Deployment.h"
#include "platform/Device.h"

#include <algorithm>

#include <nlohmann/json.hpp>

using engine::Json;

namespace BackendClient {

namespace {

struct Connection {
	// None until the first ping has ended.
	std::optional<bool> isAvailable;
	std::string token;
	// Counts the times that the connection was given up. A request belongs to the spell in which it was sent.
	int spell = 0;
	int64_t lastNumber = 0;
	engine::Callback<bool> handler;
	engine::RoutineHandle pings;
} s_connection;

// Makes the response of a whole reply, and gives none for a reply that is no answer to its request.
using Reader = std::optional<Response> (*)(int status, Json body);

Response Error(const char *type) {
	return Response({{"error", {{"result", {{"status", "error"}, {"type", type}}}}}});
}

engine::WebRequest RequestTo(const char *path) {
	return {.url = Deployment::Get().game_backend.address + path};
}

engine::WebRequest PostTo(const char *path, const Json &body) {
	engine::WebRequest request = RequestTo(path);
	request.method = "POST";
	request.headers = {{"Content-Type", "application/json"}};
	request.body = engine::PrintJson(body);
	return request;
}

std::string Signature(std::string_view bytes) {
	return engine::ToHex(engine::HmacSha256(Deployment::Get().game_backend.secret, bytes));
}

void LogFailure(std::string_view request, const std::string &reason) {
	engine::Web::LogFailure("GameBackend", request, reason);
}

void LogFailure(std::string_view request, const engine::WebReply &reply) {
	LogFailure(request, reply.Succeeded() ? "The reply has the wrong form." : reply.Reason());
}

// The name by which a script refuses, such as ERROR_INVALID_PLAYER_ID. Whatever is no name may hold a token.
std::string TypeOf(Json error) {
	if (!error.is_object() || !error["result"].is_object() || !error["result"]["type"].is_string())
		return "An error without a type.";
	std::string type = error["result"]["type"];
	bool isName =
		type.size() < 60 && std::ranges::all_of(type, [](char c) { return c == '_' || (c >= 'A' && c <= 'Z'); });
	return isName ? type : engine::FirstWords(type);
}

void TellHandler(bool isAvailable) {
	engine::Guarded("the game backend's availability handler", [&] { s_connection.handler(isAvailable); });
}

void EndSpell() {
	s_connection.spell++;
	s_connection.token.clear();
	s_connection.pings.Stop();
}

// The reply is done at the end. It is cut off when the patience or the spell has ended first.
engine::Routine Await(std::shared_ptr<engine::WebReply> reply, int spell) {
	double end = engine::Clock::RealNow() + PATIENCE;
	for (uint64_t sentIn = engine::Clock::FrameCount(); engine::Clock::FrameCount() == sentIn;)
		co_await engine::NextFrame{};
	co_await engine::Until{
		[&] { return reply->Done() || spell != s_connection.spell || engine::Clock::RealNow() >= end; }};
	reply->Cancel("No answer came in time.");
}

engine::Routine PingUntilBack();

// Gives whether that is news, which the handler has to hear.
bool BecomeUnavailable() {
	if (s_connection.isAvailable == false)
		return false;
	s_connection.isAvailable = false;
	EndSpell();
	s_connection.pings = engine::Routines::Start(PingUntilBack(), "BackendClient");
	return true;
}

engine::Routine Ping() {
	int spell = s_connection.spell;
	std::shared_ptr<engine::WebReply> reply = engine::Web::Send(RequestTo("/ping"));
	co_await Await(reply, spell);
	if (spell != s_connection.spell)
		co_return;
	if (reply->Succeeded() && engine::TryReadJson(reply->Body()).is_object()) {
		// Pings that still wait belong to the old spell, so their silence can't end the new one.
		EndSpell();
		s_connection.isAvailable = true;
		TellHandler(true);
	} else if (BecomeUnavailable()) {
		LogFailure("/ping", *reply);
		TellHandler(false);
	}
}

engine::Routine PingUntilBack() {
	for (;;) {
		co_await engine::RealSeconds{PING_INTERVAL};
		engine::Routines::Start(Ping(), "BackendClient");
	}
}

// The name is for the log.
engine::Routine Exchange(std::string name, std::shared_ptr<engine::WebReply> reply, Reader read, Answer answer) {
	int spell = s_connection.spell;
	co_await Await(reply, spell);
	std::optional<Response> response;
	if (reply->Error().empty())
		response = read(reply->Status(), engine::TryReadJson(reply->Body()));
	const bool isCurrent = spell == s_connection.spell;
	if (isCurrent && (!response || !reply->Succeeded()))
		LogFailure(name, *reply);
	else if (isCurrent && response->HasErrors())
		LogFailure(name, TypeOf(response->Json().at("error")));
	bool isLost = !response && isCurrent && BecomeUnavailable();
	engine::Guarded("an answer of the game backend", [&] { answer(response ? *response : Error(NO_CONNECTION)); });
	if (isLost)
		TellHandler(false);
}

engine::Routine Refuse(Answer answer) {
	for (uint64_t sentIn = engine::Clock::FrameCount(); engine::Clock::FrameCount() == sentIn;)
		co_await engine::NextFrame{};
	answer(Error(NO_CONNECTION));
}

// A token goes into a header, where a line break would begin another one.
bool IsToken(const Json &token) {
	return token.is_string() && !token.get_ref<const std::string &>().empty() &&
		   std::ranges::all_of(token.get_ref<const std::string &>(), [](char c) { return c > ' ' && c <= '~'; });
}

std::optional<Response> ReadSignIn(int status, Json body) {
	if (status == 401)
		return Error(INVALID_SIGNATURE);
	if (status != 200 || !body.contains("authToken") || !IsToken(body["authToken"]) || !IsAvailable())
		return std::nullopt;
	// Of two sign-ins at once the first to come back counts, for the backend orders uploads by their session.
	if (s_connection.token.empty())
		s_connection.token = body["authToken"];
	body.erase("authToken");
	return Response(std::move(body));
}

std::optional<Response> ReadEvent(int status, Json body) {
	const char *wrapper = body.contains("error") ? "error" : "scriptData";
	if (status != 200 || !body.contains(wrapper) || !body[wrapper].contains("result") ||
		!body[wrapper]["result"].is_object())
		return std::nullopt;
	return Response(std::move(body));
}

} // namespace

Response::Response(engine::Json json) : m_json(std::make_shared<engine::Json>(std::move(json))) {}

bool Response::HasErrors() const {
	return m_json->contains("error");
}

std::string Response::Errors() const {
	return HasErrors() ? engine::PrintJson(m_json->at("error")) : "";
}

const Json &Response::Result() const {
	return m_json->at("scriptData").at("result");
}

const Json &Response::Data() const {
	const engine::Json &data = Result().at("data");
	if (!data.is_object())
		throw engine::Exception("The reply's data is no object.");
	return data;
}

void Connect() {
	EndSpell();
	s_connection.isAvailable.reset();
	engine::Routines::Start(Ping(), "BackendClient");
}

void Disconnect() {
	EndSpell();
	s_connection.isAvailable = false;
	s_connection.handler = nullptr;
}

bool IsAvailable() {
	return s_connection.isAvailable == true;
}

bool IsAuthenticated() {
	return !s_connection.token.empty();
}

void SetAvailabilityHandler(engine::Callback<bool> handler) {
	s_connection.handler = std::move(handler);
}

std::string DeviceId() {
	return Signature("device " + Device::UniqueIdentifier()).substr(0, 32);
}

void DeviceAuthenticationRequest::Send(Answer answer) const {
	if (!IsAvailable()) {
		engine::Routines::Start(Refuse(answer), "BackendClient");
		return;
	}
	engine::WebRequest request = PostTo("/auth/device", {{"deviceId", m_deviceId}});
	request.headers.emplace_back("X-Signature", Signature(request.body));
	engine::Routines::Start(Exchange("/auth/device", engine::Web::Send(std::move(request)), ReadSignIn, answer),
							"BackendClient");
}

LogEventRequest &LogEventRequest::Set(std::string attribute, std::string value) {
	m_attributes.emplace_back(std::move(attribute), std::move(value));
	return *this;
}

void LogEventRequest::Send(Answer answer) const {
	if (!IsAuthenticated()) {
		engine::Routines::Start(Refuse(answer), "BackendClient");
		return;
	}
	Json body = {{"eventKey", m_eventKey}, {"number", ++s_connection.lastNumber}, {"attributes", Json::object()}};
	for (const auto &[attribute, value] : m_attributes)
		body["attributes"][attribute] = value;
	engine::WebRequest request = PostTo("/event", body);
	request.headers.emplace_back("Authorization", "Bearer " + s_connection.token);
	engine::Routines::Start(Exchange(m_eventKey, engine::Web::Send(std::move(request)), ReadEvent, answer),
							"BackendClient");
}

} // namespace BackendClient
