// Moderation: it keeps the players' reports, and tells each player their state. Nobody judges the reports here, so
// everybody is clear until a test puts an incident on the shelf.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"
#include "platform/local/PersonalData.h"

using namespace LocalService;

namespace {

// By user: "state" and "incidentTag", and where it has them "reasonId", "expireTimestamp" and "isInformed".
constexpr const char *INCIDENTS = "moderation/incidents";
// The reports by their numbers.
constexpr const char *REPORTS = "moderation/reports";

// The body of a request whose signature is right. Any other is refused.
Json Checked(const Call &call) {
	Json body = call.JsonBody();
	std::string text;
	for (const char *name : {"appId", "appVersion", "platform", "requestTimestamp", "sdkVersion", "userId"}) {
		const Json &field = body.at(name);
		text += (field.is_number_integer() ? field.dump() : field.get<std::string>()) + "-";
	}
	std::string signature = engine::ToBase64(engine::ToHex(engine::Md5(text + call.Setting("moderation.key"))));
	if (!engine::SameDigest(signature, body.at("header").get<std::string>()))
		throw Refusal{
			Reply({{"status", "error"}, {"errorCode", 10006}, {"errorMessage", "The signature is wrong"}}, 400)};
	return body;
}

Reply Ok(const Call &call, Json answer = Json::object()) {
	answer["status"] = "ok";
	answer["responseTimestamp"] = call.now;
	return answer;
}

// A ban that has ended is no incident any more.
Json StateOf(Call &call, const std::string &user) {
	Json state = {{"state", "CLEAR"},
				  {"incidentTag", nullptr},
				  {"reasonId", nullptr},
				  {"expireTimestamp", nullptr},
				  {"isInformed", false}};
	Json incident = call.state.Get(INCIDENTS, user);
	if (incident.is_object() && (incident["expireTimestamp"].is_null() || incident["expireTimestamp"] > call.now))
		state.update(incident);
	return state;
}

Reply TellState(Call &call) {
	return Ok(call, StateOf(call, Checked(call).at("userId").get<std::string>()));
}

Reply TakeReport(Call &call) {
	Json body = Checked(call), report = {{"at", call.now}};
	for (const char *name : {"userId", "reportedUserId", "reportingReasonId", "reportingReason", "language"})
		report[name] = body.at(name).get<std::string>();
	call.state.Put(REPORTS, std::to_string(call.state.Next(REPORTS)), report);
	return Ok(call);
}

// The acknowledgement of an older incident changes nothing.
Reply TakeAcknowledgement(Call &call) {
	Json body = Checked(call);
	std::string user = body.at("userId");
	Json before = StateOf(call, user);
	if (before["state"] != "CLEAR" && before["incidentTag"] == body.at("incidentTag")) {
		before["isInformed"] = true;
		if (before["state"] == "WARNED")
			call.state.Erase(INCIDENTS, user);
		else
			call.state.Put(INCIDENTS, user, before);
	}
	Json after = StateOf(call, user);
	return Ok(call, {{"incidentTag", after["incidentTag"]},
					 {"previousState", before["state"]},
					 {"newState", after["state"]},
					 {"expireTimestamp", after["expireTimestamp"]}});
}

// What others have written about the user stays with moderation.
Json TellOfUser(LocalState &state, const std::string &userId) {
	Json kept;
	if (Json incident = state.Get(INCIDENTS, userId); !incident.is_null())
		kept["incident"] = incident;
	for (auto &[number, report] : state.All(REPORTS))
		if (report["userId"] == userId)
			kept["reports"].push_back(report);
	return kept;
}

void ForgetUser(LocalState &state, const std::string &userId) {
	state.Erase(INCIDENTS, userId);
	for (auto &[number, report] : state.All(REPORTS))
		if (report["userId"] == userId || report["reportedUserId"] == userId)
			state.Erase(REPORTS, number);
}

const PersonalData::Entry CASES({"moderation", TellOfUser, ForgetUser});

const Entry MODERATION({
	.name = "moderation",
	.routes = {{"POST", "/user/get-state", TellState},
			   {"POST", "/user/report", TakeReport},
			   {"POST", "/user/informed", TakeAcknowledgement}},
	.masked = {"*userId", "header", "reportingReason"},
});

// The event of an accepted report carries its words to these services too.
const Entry WORDS_AT_ANALYTICS({.name = "analytics", .masked = {"other_details", "reported_user_id", "linked_id"}});
const Entry WORDS_AT_METRICS({.name = "metrics", .masked = {"other_details", "reported_user_id", "linked_id"}});
const Entry WORDS_AT_PARTNER({.name = "partner", .masked = {"other_details"}});

} // namespace
