// The parent firm's assignment service, and the pictures that its answers name. What is assigned is up to the files
// that enter experiments.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/files/Files.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "platform/local/ParentFirm.h"

#include <algorithm>

using namespace LocalService;

namespace {

std::vector<ParentFirm::Experiments::Assigner> &Assigners() {
	static std::vector<ParentFirm::Experiments::Assigner> assigners;
	return assigners;
}

// An entry without a variant would be asked for again and again, so having nothing is said with an error.
Json EntryFor(Call &call, const std::string &experiment, const Json &attributes) {
	for (auto assign : Assigners())
		if (std::optional<ParentFirm::Assignment> assigned = assign(call, experiment, attributes))
			return {{"experiment", experiment}, {"variant", assigned->variant}, {"variables", assigned->variables}};
	return {{"experiment", experiment},
			{"error", {{"code", "PLATFORM_NOT_FOUND"}, {"message", "Nothing is assigned to this player."}}}};
}

Reply Assign(Call &call) {
	Json sent = call.JsonBody();
	ParentFirm::CheckToken(call, sent.at("playerId"), sent.at("appId"));
	Json attributes = sent["attributes"].is_object() ? sent["attributes"] : Json::object(), entries = Json::array();
	for (const Json &asked : sent.at("assignments"))
		entries.push_back(EntryFor(call, asked.at("experiment"), attributes));
	return Json{{"data", entries}};
}

// Only a name that the folder lists is read, so that no request leads out of it.
Reply GivePicture(Call &call) {
	std::string folder = engine::Files::Join(call.surroundings->dataFolder, "services/pictures");
	if (!std::ranges::count(engine::Files::List(folder), call.Place("file")))
		return Reply::Status(404);
	return Reply::Bytes(engine::Files::Read(engine::Files::Join(folder, call.Place("file"))).value(), "image/png");
}

const Entry ASSIGNMENTS({
	.name = "parent_firm",
	.routes = {{"POST", "/optimize/v3/assignments", Assign}, {"GET", "/pictures/{file}", GivePicture}},
	.masked = {"playerId", "ruv", "*tarnquill-id"},
});

} // namespace

void ParentFirm::CheckToken(const Call &call, const std::string &playerId, const std::string &appId) {
	constexpr std::string_view SCHEME = "token ";
	std::string header(call.Header("Authorization"));
	std::string token = header.starts_with(SCHEME) ? engine::FromBase64(header.substr(SCHEME.size())).value_or("") : "";
	std::string expiry = token.substr(token.rfind('|') + 1);

	std::string key = call.Setting("parent_firm.shared_secret") + "|" + call.Setting("parent_firm.seed");
	std::string message = "vesk|" + playerId + "|" + appId + "|" + expiry;
	// The game dates its tokens by its own clock, so a clock that was set days ahead here would refuse them all.
	int64_t now = call.now - std::max<int64_t>(call.clockOffset, 0);
	if (!engine::SameDigest(token, engine::ToHex(engine::HmacSha256(key, message)) + "|" + message) ||
		engine::ParseInt64(expiry).value_or(0) <= now || call.Header("app-id") != appId)
		throw Refusal{Reply(Json{{"errorCode", 401}, {"errorMessage", "The token is refused."}}, 401)};
}

std::string ParentFirm::PictureAddress(const Call &call, const std::string &name) {
	return call.Setting("parent_firm.api") + "/pictures/" + name + ".png";
}

ParentFirm::Experiments::Experiments(Assigner assigner) {
	Assigners().push_back(assigner);
}
