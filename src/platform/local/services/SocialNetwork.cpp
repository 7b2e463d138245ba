// The social network's graph: it tells a member about themselves and their friends, keeps their scores, and shows
// everybody's picture.

#include "platform/local/LocalService.h"
#include "platform/local/LocalSocialKit.h"

#include <charconv>

using namespace LocalService;

namespace {

// Posted scores by member id. A member without an entry here still has the "Score" of their own
// record, which TellScores falls back on.
constexpr const char *SCORES = "social_network/scores";

[[noreturn]] void Refuse(int status, const char *message) {
	throw Refusal{Reply({{"error", {{"message", message}}}}, status)};
}

// Looks a member up by id and never returns without one, because Refuse throws. A caller that
// walks a friend list therefore fails as a whole with 404 if one id in it is unknown.
Json Member(const Call &call, const Json &id) {
	for (const Json &member : call.Offers("member"))
		if (member.at("name") == id)
			return member;
	Refuse(404, "There is no such member.");
}

// The member whose token the request bears.
Json Me(Call &call) {
	constexpr std::string_view BEARER = "Bearer ";
	std::string header = call.Header("Authorization");
	// A missing header, another scheme and an unknown token all end as an empty id, and so in the
	// same 401. The prefix must match exactly, capital and blank included: "bearer abc" is
	// refused.
	std::optional<std::string> id =
		header.starts_with(BEARER) ? LocalSocialKit::AccountOf(call.state, header.substr(BEARER.size())) : std::nullopt;
	if (!id)
		Refuse(401, "The access token is not valid.");
	// A token that is good but belongs to no listed member gives 404, not 401.
	return Member(call, *id);
}

Json Profile(const Json &member) {
	return {{"id", member.at("name")}, {"name", member.at("Name")}};
}

Reply TellMe(Call &call) {
	Json profile = Profile(Me(call));
	// The list of fields isn't read. Whatever it names, a query that isn't empty adds both flags.
	if (!call.Query("fields").empty())
		profile.update({{"installed", true}, {"verified", true}});
	return profile;
}

Reply TellFriends(Call &call) {
	Json me = Me(call), friends = Json::array();
	for (const Json &id : me.at("Friends"))
		friends.push_back(Profile(Member(call, id)));
	return Json{{"data", friends}};
}

Reply TellPermissions(Call &call) {
	// Called only for its check: it throws when the token is wrong, and the member it returns
	// isn't needed.
	Me(call);
	Json granted = Json::array();
	for (const char *permission : {"public_profile", "user_friends"})
		granted.push_back({{"permission", permission}, {"status", "granted"}});
	return Json{{"data", granted}};
}

Reply TellScores(Call &call) {
	if (call.Place("app") != call.Setting("social_network.app_id"))
		Refuse(404, "There is no such application.");
	Json me = Me(call), ids = me.at("Friends"), scores = Json::array();
	// The caller's own score belongs in the answer too, and comes after those of the friends.
	ids.push_back(me.at("name"));
	for (const Json &id : ids) {
		Json member = Member(call, id), posted = call.state.Get(SCORES, id.get<std::string>());
		// Only a missing entry falls back to the member's record. A posted 0 isn't null, so it
		// counts as a score.
		scores.push_back({{"score", posted.is_null() ? member.at("Score") : posted}, {"user", Profile(member)}});
	}
	return Json{{"data", scores}};
}

Reply PostScore(Call &call) {
	std::string id = Me(call).at("name"), text = call.Form("score");
	int64_t score = 0;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), score);
	// from_chars stops at the first character it can't use, so success alone isn't enough. "12a"
	// reads 12 but leaves the end one short, and is refused. An empty text and a number too big
	// for 64 bits set the error, while "-5" passes.
	if (error != std::errc() || end != text.data() + text.size())
		Refuse(400, "The score is no whole number.");
	// The latest score replaces the one before, even if it is lower.
	call.state.Put(SCORES, id, score);
	return Json{{"success", true}};
}

// A head and shoulders on the member's colour.
Reply ShowPicture(Call &call) {
	// The member comes from the path and no token is asked for, unlike on the routes under /me.
	std::string colour = Member(call, call.Place("member")).at("Colour");
	return Reply::Bytes(R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200">)"
						R"(<rect width="200" height="200" fill=")" +
							colour +
							R"("/><circle cx="100" cy="80" r="40" fill="#fff6e0"/>)"
							R"(<circle cx="100" cy="200" r="72" fill="#fff6e0"/></svg>)",
						"image/svg+xml");
}

const Entry SOCIAL_NETWORK({
	.name = "social_network",
	.routes = {{"GET", "/me", TellMe},
			   {"GET", "/me/friends", TellFriends},
			   {"GET", "/me/permissions", TellPermissions},
			   {"POST", "/me/scores", PostScore},
			   {"GET", "/{app}/scores", TellScores},
			   {"GET", "/{member}/picture", ShowPicture}},
	.masked = {"app"},
});

} // namespace
