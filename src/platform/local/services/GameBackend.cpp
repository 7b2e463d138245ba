// The game backend: it signs devices in, keeps a copy of each player's data, and answers a few small questions.
//
// A player is a device. They write to a copy of their own, and once they are linked, to that of their account at the
// social network. A copy has one writer at a time, so it never holds files of two games.

#include "platform/local/services/GameBackend.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/text/Strings.h"
#include "platform/local/LocalSocialKit.h"

#include <algorithm>

using namespace LocalGameBackend;
using namespace LocalService;

namespace {

// A device's digest leads to its player's id.
constexpr const char *DEVICES = "game_backend/devices";
// A player has "key", "sessions", "copy", "linkedAt" (the copy's revision then) and "latest" (a session and a number).
constexpr const char *PLAYERS = "game_backend/players";
// A copy has "writer", "revision" and "data".
constexpr const char *COPIES = "game_backend/copies";

// ---- Signing in ----

std::string TokenOf(const std::string &playerId, const Json &player, int64_t session) {
	std::string head = playerId + "." + std::to_string(session);
	return head + "." + engine::ToHex(engine::HmacSha256(player.at("key").get<std::string>(), head));
}

Json NewPlayer(const std::string &id) {
	return {{"key", engine::ToHex(engine::SecureRandomBytes(16))},
			{"sessions", 0},
			{"copy", "player " + id},
			{"linkedAt", 0},
			{"latest", {0, 0}}};
}

Reply Ping(Call &) {
	return Json::object();
}

Reply SignIn(Call &call) {
	std::string signature = engine::ToHex(engine::HmacSha256(call.Setting("game_backend.secret"), call.body));
	if (!engine::SameDigest(call.Header("X-Signature"), signature))
		return Reply::Status(401);
	std::string deviceId = call.JsonBody().at("deviceId");
	if (deviceId.empty())
		return Reply::Status(400);

	std::string device = engine::ToHex(engine::Sha256(deviceId));
	Json known = call.state.Get(DEVICES, device);
	std::string id = known.is_null() ? engine::ToHex(engine::SecureRandomBytes(12)) : known.get<std::string>();
	Json player = known.is_null() ? NewPlayer(id) : call.state.Get(PLAYERS, id);
	int64_t session = player.at("sessions").get<int64_t>() + 1;
	player["sessions"] = session;
	call.state.Put(DEVICES, device, id);
	call.state.Put(PLAYERS, id, player);
	return Json{{"userId", id}, {"newPlayer", known.is_null()}, {"authToken", TokenOf(id, player, session)}};
}

} // namespace

// ---- Events ----

namespace LocalGameBackend {

Event::Event(Call &call) : call(call) {
	constexpr std::string_view BEARER = "Bearer ";
	std::string header = call.Header("Authorization");
	std::string token = header.starts_with(BEARER) ? header.substr(BEARER.size()) : "";
	std::vector<std::string_view> pieces = engine::Split(token, '.');
	if (pieces.size() != 3)
		throw Refusal{Reply::Status(401)};
	playerId = pieces[0];
	player = call.state.Get(PLAYERS, playerId);
	int64_t session = std::strtoll(std::string(pieces[1]).c_str(), nullptr, 10);
	if (player.is_null() || !engine::SameDigest(token, TokenOf(playerId, player, session)))
		throw Refusal{Reply::Status(401)};

	Json body = call.JsonBody();
	place = {session, body.at("number").get<int64_t>()};
	key = body.at("eventKey");
	attributes = std::move(body.at("attributes"));
}

void Event::StorePlayer() {
	call.state.Put(PLAYERS, playerId, player);
}

Json Event::Copy() const {
	Json copy = call.state.Get(COPIES, CopyName());
	return copy.is_null() ? Json{{"writer", ""}, {"revision", 0}, {"data", Json::object()}} : copy;
}

Json DataOf(LocalState &state, const std::string &playerId) {
	Json player = state.Get(PLAYERS, playerId);
	Json copy = player.is_null() ? Json() : state.Get(COPIES, player.at("copy").get<std::string>());
	return copy.is_null() ? Json::object() : copy.at("data");
}

Reply Done(Json data, const char *type) {
	return Json{{"scriptData", {{"result", {{"status", "ok"}, {"type", type}, {"data", std::move(data)}}}}}};
}

void Refuse(const char *type) {
	throw Refusal{Json{{"error", {{"result", {{"status", "error"}, {"type", type}}}}}}};
}

} // namespace LocalGameBackend

namespace {

// A request that its device has given up on may still arrive, after those that took its place.
void KeepOrder(Event &event) {
	if (event.place <= event.player.at("latest"))
		Refuse("ERROR_OUTDATED_REQUEST");
	event.player["latest"] = event.place;
}

Reply Store(Event &event, Json copy, const std::string &value) {
	KeepOrder(event);
	if (value.empty())
		copy["data"].erase(event.Text("dataKey"));
	else
		copy["data"][event.Text("dataKey")] = value;
	copy["writer"] = event.playerId;
	copy["revision"] = copy.at("revision").get<int64_t>() + 1;
	event.call.state.Put(COPIES, event.CopyName(), copy);
	event.StorePlayer();
	return Done();
}

// Only its owner and those who are linked to it reach a copy, and each of them may take it over with a whole value.
Reply SetData(Event &event) {
	return Store(event, event.Copy(), event.Text("dataValue"));
}

Reply SetDataPartially(Event &event) {
	Json copy = event.Copy();
	if (!event.MayAddTo(copy))
		Refuse("ERROR_INVALID_PLAYER_ID");
	Json members = engine::TryReadJson(event.Text("dataValue"));
	if (!members.is_object())
		Refuse("ERROR_INVALID_DATA");
	Json merged = engine::TryReadJson(copy.at("data").value(event.Text("dataKey"), ""));
	if (!merged.is_object())
		merged = Json::object();
	merged.update(members);
	return Store(event, std::move(copy), engine::PrintJson(merged));
}

Reply GetData(Event &event) {
	std::string key = event.Text("dataKey");
	Json stored = event.Copy().at("data");
	return Done(stored.contains(key) ? Json{{key, stored[key]}} : Json::object());
}

Reply Link(Event &event) {
	std::optional<std::string> account = LocalSocialKit::AccountOf(event.call.state, event.Text("accessToken"));
	if (!account)
		Refuse("ERROR_INVALID_ACCESS_TOKEN");
	// An upload that was meant for the former copy must not land in this one.
	KeepOrder(event);
	event.player["copy"] = "account " + *account;
	Json copy = event.Copy();
	event.player["linkedAt"] = copy.at("revision");
	event.StorePlayer();

	Json &data = copy.at("data");
	if (Json envelope = engine::TryReadJson(data.value("save_data", "")); envelope.contains("save_metadata"))
		data["save_metadata"] = envelope["save_metadata"];
	return Done(std::move(data));
}

Reply IsPlayerActive(Event &event) {
	if (event.MayAddTo(event.Copy()))
		return Done({{"isActive", true}});
	return Done({{"isActive", false}, {"reason", "Another device has taken over"}});
}

Reply MapUser(Event &event) {
	event.player["user"] = event.Text("tarnquillUserID");
	event.StorePlayer();
	return Done();
}

Reply FixMappings(Event &) {
	return Done(Json::object(), "WARNING_MAPPING_NOT_REQUIRED");
}

Reply TellTime(Event &event) {
	return Done({{"callbackPayload", event.Text("callbackPayload")},
				 {"serverUTCAsS", event.call.now},
				 {"serverUTCAsMS", event.call.now * 1000}});
}

// The server listens to this machine alone.
Reply TellAddress(Event &event) {
	return Done({{"callbackPayload", event.Text("callbackPayload")}, {"clientIP", "127.0.0.1"}});
}

Reply TellSettings(Event &event) {
	for (const Json &application : event.call.Offers("application"))
		if (application.at("name") == event.Text("appID"))
			return Done({{"settings",
						  {{"CurrentVersion", application.at("Current Version")},
						   {"ForceUpdate", application.at("Force Update?")},
						   {"DataMap", application.value("Data", Json::object())}}}});
	Refuse("ERROR_APPLICATION_NOT_FOUND");
}

// A device has one registration, whose token changes.
Reply RegisterPushClient(Event &event) {
	Json &push = event.player["push"];
	if (push.is_null())
		push = {{"registrationId", engine::NewGuid()}};
	push["platform"] = event.Text("clientPlatform");
	push["pushID"] = event.Text("pushID");
	event.StorePlayer();
	return Done({{"registrationId", push.at("registrationId")}});
}

const std::map<std::string, Reply (*)(Event &)> SCRIPTS = {
	{"mapUserWithTarnquill", MapUser},
	{"isPlayerActive", IsPlayerActive},
	{"getGameData", GetData},
	{"setGameData", SetData},
	{"setGameDataPartially", SetDataPartially},
	{"syncDataWithFacebookAuth", Link},
	{"fixDeviceMappings", FixMappings},
	{"getCurrentServerUTC", TellTime},
	{"commonGetApplicationSettings", TellSettings},
	{"getClientIP", TellAddress},
	{"pushNotificationsRegisterClient", RegisterPushClient},
};

Reply RunScript(Call &call) {
	Event event(call);
	auto script = SCRIPTS.find(event.key);
	return script == SCRIPTS.end() ? RunSocialScript(event) : script->second(event);
}

const Entry GAME_BACKEND({
	.name = "game_backend",
	.routes = {{"GET", "/ping", Ping}, {"POST", "/auth/device", SignIn}, {"POST", "/event", RunScript}},
	.masked = {"deviceId", "pushID"},
	.bySize = {"dataValue"},
});

} // namespace
