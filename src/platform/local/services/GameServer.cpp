// The game server's own operations: it signs devices in, and keeps each player's account, friends and notifications.
// The functions that an operator puts on it are in GameServerCalls.cpp.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/Numbers.h"
#include "platform/GameServerRecords.h"
#include "platform/local/LocalSocialKit.h"
#include "platform/local/services/GameServerPlayers.h"

#include <algorithm>

using namespace LocalService;
using namespace LocalService::GameServer;
using ::GameServer::FriendEntry;
using ::GameServer::Notification;

namespace {

// Bounds both a page of ListFriends and the limit that a request to ListNotifications may ask for.
constexpr int MAX_PAGE = 100;

// A number of the query, which is 0 when there is none.
int64_t Number(const Call &call, const char *name) {
	// A parameter that is missing or empty counts as 0, so "cursor" may be left out, while
	// ListNotifications refuses the 0 of a missing "limit" itself.
	std::optional<int64_t> number = call.Query(name).empty() ? 0 : engine::ParseInt64(call.Query(name));
	if (!number || *number < 0)
		Refuse(Error::InvalidArgument, "The query has the wrong form.");
	return *number;
}

// ---- The account ----

bool IsDeviceId(const std::string &id) {
	// std::isalnum needs a value that fits an unsigned char, and the bound of 128 keeps out
	// letters that a locale might add.
	auto fits = [](unsigned char letter) { return letter == '-' || (letter < 128 && std::isalnum(letter)); };
	return id.size() >= 10 && id.size() <= 128 && std::ranges::all_of(id, fits);
}

Reply AuthenticateDevice(Call &call) {
	// Basic authentication joins a name and a password with a colon. The server key is the name
	// and the password is empty, so the colon comes last.
	if (!engine::SameDigest(call.Header("Authorization"),
							"Basic " + engine::ToBase64(call.Setting("game_server.key") + ":")))
		Refuse(Error::Unauthenticated, "The server key is not valid.");
	Json body = engine::TryReadJson(call.body);
	// The order matters: indexing by name throws on anything but an object or null, and a missing
	// "id" becomes null and fails the test for a string. ForPlayer does not wrap this handler, so
	// a JSON exception here would not become a refusal.
	if (!body.is_object() || !body["id"].is_string() || !IsDeviceId(body["id"]))
		Refuse(Error::InvalidArgument, "A device's id has 10 to 128 letters, digits or dashes.");
	return Json{{"token", Players(call).SignIn(body["id"])}};
}

Json TellAccount(Players &, Player &me) {
	return {{"user", me.AsUser()}};
}

// Writes Mutual over whatever stood on either side, even a block, so callers check for blocks
// first. Both documents are changed in memory only and still have to be stored.
void MakeFriends(Player &one, Player &other) {
	one.data["friends"][other.Id()] = other.data["friends"][one.Id()] = FriendEntry::Mutual;
}

// A member of the social network has one account here: a new link takes them from the one before.
Json LinkSocialNetwork(Players &players, Player &me) {
	std::string token = engine::TryReadJson(players.call.body).at("token");
	std::optional<std::string> memberId = LocalSocialKit::AccountOf(players.call.state, token);
	if (!memberId)
		Refuse(Error::Unauthenticated, "The social network does not know this token.");
	// Stays empty unless "sync" is exactly "true", and then no friendships are made below.
	Json imported = Json::array();
	if (players.call.Query("sync") == "true")
		for (const Json &member : players.call.Offers("member"))
			if (member.at("name") == *memberId)
				imported = member.at("Friends");

	// All gives copies, and one of them is the player's own. It is skipped so that players never
	// befriend themselves through their earlier link; `me` is the copy that counts. If the member
	// is "A" with the friends ["B"], another player linked to "A" loses that link, and one linked
	// to "B" becomes a mutual friend.
	for (Player &other : players.All()) {
		Json &link = other.data.at("facebook_id");
		if (other.Id() == me.Id())
			continue;
		if (link == *memberId)
			link = "";
		else if (std::count(imported.begin(), imported.end(), link) > 0 && !me.HasBlocked(other) &&
				 !other.HasBlocked(me))
			MakeFriends(me, other);
		else
			continue;
		// Reached only by players who were changed above. `me` gathers all its new friends and is
		// stored once after the loop.
		players.Store(other);
	}
	me.data["facebook_id"] = *memberId;
	players.Store(me);
	return Json::object();
}

Json TellUsers(Players &players, Player &) {
	// Ids of nobody are passed over. When none is found the answer is an empty object without
	// "users", since the first push_back creates that array.
	Json answer = Json::object();
	for (const std::string &id : players.call.QueryAll("ids"))
		if (std::optional<Player> player = players.ById(id))
			answer["users"].push_back(player->AsUser());
	return answer;
}

// ---- Friends ----

Json ListFriends(Players &players, Player &me) {
	// The cursor is a place in the player's friends. With 250 friends, the first answer covers
	// places 0 to 99 and gives the cursor "100", and the one for "200" covers 200 to 249 and gives
	// none.
	const int64_t first = Number(players.call, "cursor");
	Json answer = Json::object();
	int64_t place = 0;
	for (const auto &[id, state] : me.data.at("friends").items()) {
		// Tested before a friend is taken, so a cursor is sent only when at least one more entry
		// follows. Exactly 100 friends give no cursor.
		if (place - first == MAX_PAGE) {
			answer["cursor"] = std::to_string(place);
			break;
		}
		// The place is counted for each entry, also those before the cursor and those whose player
		// no longer exists. A page may therefore hold fewer than 100 friends, but the cursor stays
		// right.
		if (std::optional<Player> other = place++ >= first ? players.ById(id) : std::nullopt)
			answer["friends"].push_back({{"user", other->AsUser()}, {"state", state}});
	}
	return answer;
}

// With no state yet this sends an invitation, and with InvitationReceived it accepts one. Any
// other state, or a block by the other, changes nothing, so asking twice sends no second
// notification.
void Add(Players &players, Player &me, Player &other) {
	const std::optional<int> state = me.StateTo(other);
	if (other.HasBlocked(me) || (state && state != FriendEntry::InvitationReceived))
		return;
	if (state) {
		MakeFriends(me, other);
		players.Notify(other, me, Notification::RequestAccepted, {{"username", me.Tag()}});
	} else if (other.isNeighbour) {
		MakeFriends(me, other);
		players.Notify(me, other, Notification::RequestAccepted, {{"username", other.Tag()}});
	} else {
		me.data["friends"][other.Id()] = FriendEntry::InvitationSent;
		other.data["friends"][me.Id()] = FriendEntry::InvitationReceived;
		players.Notify(other, me, Notification::RequestReceived, {{"username", me.Tag()}});
	}
}

// This also lifts the player's own block, but never the other's.
void Delete(Players &, Player &me, Player &other) {
	me.data["friends"].erase(other.Id());
	// The other's entry goes too, so that no friendship or invitation is left on one side only.
	if (!other.HasBlocked(me))
		other.data["friends"].erase(me.Id());
}

void Block(Players &players, Player &me, Player &other) {
	// Must come before the block is written, as it erases the player's entry for the other.
	Delete(players, me, other);
	me.data["friends"][other.Id()] = FriendEntry::Blocked;
	std::erase_if(me.data.at("notifications").get_ref<Json::array_t &>(),
				  [&](const Json &notification) { return notification.at("sender_id") == other.Id(); });
}

// Does that with each player whom the query names. Names of nobody are passed over.
template <void (*change)(Players &, Player &me, Player &other)>
Json WithEach(Players &players, Player &me) {
	auto apply = [&](std::optional<Player> other) {
		if (!other)
			return;
		if (other->Id() == me.Id())
			Refuse(Error::InvalidArgument, "Players can't do that with themselves.");
		// The other is stored at once, because ById and ByTag read the store anew. A player named
		// by both id and tag is thus met the second time with the first change in place.
		change(players, me, *other);
		players.Store(*other);
	};
	for (const std::string &id : players.call.QueryAll("ids"))
		apply(players.ById(id));
	for (const std::string &tag : players.call.QueryAll("usernames"))
		apply(players.ByTag(tag));
	players.Store(me);
	return Json::object();
}

// ---- Notifications ----

Json ListNotifications(Players &players, Player &me) {
	int64_t room = Number(players.call, "limit"), last = Number(players.call, "cacheable_cursor");
	if (room < 1 || room > MAX_PAGE)
		Refuse(Error::InvalidArgument, "The limit is from 1 to 100.");
	Json answer;
	// Relies on the numbers rising along the list. The room shrinks only for notifications newer
	// than the cursor: with limit 2, cursor 5 and the numbers 4, 6, 7 and 8, it tells 6 and 7 and
	// answers the cursor "7". With nothing new, the cursor comes back as it was.
	for (Json notification : me.data.at("notifications")) {
		if (notification.at("number") <= last || room-- <= 0)
			continue;
		last = notification.at("number");
		// The loop works on a copy, so the stored notification keeps its number for later
		// requests.
		notification.erase("number");
		answer["notifications"].push_back(notification);
	}
	answer["cacheable_cursor"] = std::to_string(last);
	return answer;
}

Json DeleteNotifications(Players &players, Player &me) {
	for (const std::string &id : players.call.QueryAll("ids"))
		std::erase_if(me.data.at("notifications").get_ref<Json::array_t &>(),
					  [&](const Json &notification) { return notification.at("id") == id; });
	players.Store(me);
	return Json::object();
}

// Only the sign-in route goes without ForPlayer: the device has no token yet, and
// AuthenticateDevice checks the server key instead.
const Entry GAME_SERVER({
	.name = "game_server",
	.routes = {{"POST", "/v2/account/authenticate/device", AuthenticateDevice},
			   {"GET", "/v2/account", ForPlayer<TellAccount>},
			   {"POST", "/v2/account/link/facebook", ForPlayer<LinkSocialNetwork>},
			   {"GET", "/v2/user", ForPlayer<TellUsers>},
			   {"GET", "/v2/friend", ForPlayer<ListFriends>},
			   {"POST", "/v2/friend", ForPlayer<WithEach<Add>>},
			   {"DELETE", "/v2/friend", ForPlayer<WithEach<Delete>>},
			   {"POST", "/v2/friend/block", ForPlayer<WithEach<Block>>},
			   {"GET", "/v2/notification", ForPlayer<ListNotifications>},
			   {"DELETE", "/v2/notification", ForPlayer<DeleteNotifications>}},
	.masked = {"id", "ids", "usernames"},
});

} // namespace
