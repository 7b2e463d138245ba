/*
 * Shows a test the game backend's side of the talk, and lets it bend the answers. Reading goes
 * from the loopback server's journal through one function that gives each request its name, and
 * the other readers filter that list. Meddling turns a name into a piece of text by which the
 * server knows the request. Stored copies are read and written directly in the local state,
 * without any request.
 */
#include "support/services/Backend.h"

#include "platform/local/LocalState.h"
#include "sync/backend/GameBackendServiceUtils.h"

#include <nlohmann/json.hpp>

using engine::Json;

namespace Backend {

namespace {

constexpr const char *COPIES = "game_backend/copies";
const std::map<std::string_view, std::string_view> PATHS = {{"ping", "/ping"}, {"sign-in", "/auth/device"}};

// What only a request of that name holds.
std::string WordOf(std::string_view name) {
	// "ping" gives "/ping", while an event key such as LOAD gives "eventKey":"LOAD", with no blank
	// after the colon, so the request must be written just as tightly.
	return PATHS.contains(name) ? std::string(PATHS.at(name)) : R"("eventKey":")" + std::string(name) + '"';
}

std::vector<Request> All() {
	std::vector<Request> all;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal()) {
		if (request.service != SERVICE)
			continue;
		// Sign-ins keep their whole body as attributes. Other events must hold both "eventKey" and
		// "attributes", or at() throws.
		Json body = engine::TryReadJson(request.body);
		if (request.path == PATHS.at("ping"))
			all.push_back({"ping", {}});
		else if (request.path == PATHS.at("sign-in"))
			all.push_back({"sign-in", body});
		else
			all.push_back({body.at("eventKey"), body.at("attributes")});
	}
	return all;
}

} // namespace

std::vector<std::string> Names() {
	std::vector<std::string> names;
	for (const Request &request : All())
		names.push_back(request.name);
	return names;
}

std::vector<Request> Requests(std::string_view name) {
	std::vector<Request> requests = All();
	std::erase_if(requests, [&](const Request &request) { return request.name != name; });
	return requests;
}

void FixAnswer(std::string_view name, std::string_view json) {
	LoopbackServer::FixAnswer(SERVICE, WordOf(name), json);
}

void FixData(std::string_view name, std::string_view data) {
	// The data goes in as it stands, so a plain string must bring its own quotes.
	FixAnswer(name, R"({"scriptData":{"result":{"status":"ok","type":"ok","data":)" + std::string(data) + "}}}");
}

void FixError(std::string_view name, std::string_view type) {
	FixAnswer(name, R"({"error":{"result":{"status":"error","type":")" + std::string(type) + R"("}}})");
}

void LoseAnswer(std::string_view name) {
	LoopbackServer::LoseAnswer(SERVICE, WordOf(name));
}

void HoldAnswer(std::string_view name) {
	LoopbackServer::HoldAnswer(SERVICE, WordOf(name));
}

std::string Stored(const std::string &account, const std::string &dataKey) {
	std::string name = account.empty()
						   ? "player " + GameBackendServiceUtils::GetGameSparksDeviceAuthPlayerID().value_or("")
						   : "account " + account;
	Json copy = LocalState().Get(COPIES, name);
	// A missing copy and a missing key both read as empty text.
	return copy.is_null() ? "" : copy.at("data").value(dataKey, "");
}

void StoreAsOtherDevice(const std::string &account, const std::string &value, const std::string &dataKey) {
	LocalState state;
	Json copy = state.Get(COPIES, "account " + account);
	// The first copy gets revision 1, and one at 4 goes to 5. Values under other data keys stay.
	int revision = copy.is_null() ? 0 : copy.at("revision").get<int>();
	copy["revision"] = revision + 1;
	copy["writer"] = "another device";
	copy["data"][dataKey] = value;
	state.Put(COPIES, "account " + account, copy);
	state.Commit();
}

} // namespace Backend
