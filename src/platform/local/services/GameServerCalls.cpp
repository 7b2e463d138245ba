// The remote calls of the game server: profiles, gifts, invitations, suggestions, and camps for friends to visit.
// docs/friends.md says what each must answer.

#include "platform/GameServerRecords.h"
#include "platform/local/NeighbourCamps.h"
#include "platform/local/services/GameServerPlayers.h"

#include <algorithm>

using namespace LocalService;
using namespace LocalService::GameServer;
using ::GameServer::FriendEntry;
using ::GameServer::Notification;

namespace {

constexpr int64_t HOUR = 3600 * 1000;
// In milliseconds, to be added to Rpc::Now: 86,400,000 and 82,800,000.
constexpr int64_t GIFT_PERIOD = 24 * HOUR, INVITE_PERIOD = 23 * HOUR;
constexpr size_t GIFTS_PER_PERIOD = 5, MAX_SUGGESTIONS = 10;
constexpr int MAX_WAITING_GIFTS = 10, INVITES_PER_REWARD = 4, MAX_REWARDS = 9;

// One remote call of a player. Whatever it changes of `me` is stored.
struct Rpc {
	// In milliseconds, as all times of these calls.
	int64_t Now() const { return players.call.now * 1000; }
	// Throws when the field is missing or is not text, which ForPlayer turns into InvalidArgument.
	// The same happens to a call without a body, whose payload is null.
	std::string Text(const char *name) const { return payload.at(name); }

	Players &players;
	Player &me;
	Json payload;
};

// No code means success in all calls: it is 1 in SetUserId, Upload, Download and Visit, but 0 in
// SendGift or ClaimReward, where 1 or a negative code is a failure.
Json Envelope(int code, const Json &payload = Json::object()) {
	return {{"status_code", code}, {"payload", payload}};
}

// ---- The profile ----

Json SetUserId(Rpc &rpc) {
	if (rpc.Text("tarnquill_id").empty())
		return Envelope(0);
	// DocumentsOf finds a user's accounts by this field when their data is asked for or deleted.
	rpc.me.data["metadata"]["tarnquill_id"] = rpc.Text("tarnquill_id");
	return Envelope(1);
}

Json IsChild(Rpc &) {
	return Envelope(-3);
}

Json UpdateStats(Rpc &rpc) {
	Json &metadata = rpc.me.data.at("metadata");
	metadata["best_level"] = rpc.Text("best_level");
	// A figure that is missing or is text throws, which skips the Store in RunCall. The level set
	// above is then not kept either.
	for (const char *figure : {"dragon_power", "dragons_discovered", "score", "stars"})
		metadata[figure] = rpc.payload.at(figure).get<int>();
	return Envelope(0);
}

Json UpdateAccount(Rpc &rpc) {
	for (const char *field : {"display_name", "avatar_url"})
		rpc.me.data[field] = rpc.Text(field);
	return Envelope(0);
}

Json UnlinkSocialNetwork(Rpc &rpc) {
	// Only the link goes; friends that it brought stay.
	rpc.me.data["facebook_id"] = "";
	return Envelope(0);
}

// ---- Gifts and invitations ----

// The player's gifts of the period that runs.
Json &GiftsOf(Rpc &rpc) {
	// Clears the recipients once the period is over but leaves the old timestamp, which SendGift
	// replaces with the next gift. The clearing changes `me`, so RunCall stores it even when only
	// GetMetadata was called.
	Json &gifts = rpc.me.data.at("gifts");
	if (gifts.at("reset_timestamp") <= rpc.Now())
		gifts.at("recipients").clear();
	return gifts;
}

Json GetMetadata(Rpc &rpc) {
	return Envelope(0, {{"gifts", GiftsOf(rpc)}, {"invite", rpc.me.data.at("invite")}});
}

Json SendGift(Rpc &rpc) {
	constexpr int NO_FRIEND = -1, INBOX_FULL = -2, LIMIT_REACHED = -3, ALREADY_SENT = -4;
	std::optional<Player> receiver = rpc.players.ById(rpc.Text("user_id"));
	// An empty optional differs from Mutual, so strangers end here as well as players who are only
	// invited or blocked.
	if (!receiver || rpc.me.StateTo(*receiver) != FriendEntry::Mutual || rpc.Text("gift_id").empty())
		return Envelope(NO_FRIEND);
	Json &gifts = GiftsOf(rpc), &recipients = gifts.at("recipients");
	if (recipients.size() >= GIFTS_PER_PERIOD)
		return Envelope(LIMIT_REACHED);
	if (std::count(recipients.begin(), recipients.end(), receiver->Id()) > 0)
		return Envelope(ALREADY_SENT);
	const Json &inbox = receiver->data.at("notifications");
	auto isGift = [](const Json &notification) { return notification.at("code") == Notification::Gift; };
	// Gifts count as waiting until the receiver deletes their notifications.
	if (std::count_if(inbox.begin(), inbox.end(), isGift) >= MAX_WAITING_GIFTS)
		return Envelope(INBOX_FULL);

	// The period starts with its first gift and later ones don't extend it: a first gift at noon
	// allows four more until noon of the next day. This has to be tested before the receiver is
	// added to the list.
	if (recipients.empty())
		gifts["reset_timestamp"] = rpc.Now() + GIFT_PERIOD;
	recipients.push_back(receiver->Id());
	rpc.players.Notify(*receiver, rpc.me, Notification::Gift, {{"gift_id", rpc.Text("gift_id")}});
	// RunCall stores only `me`, so the receiver must be stored here.
	rpc.players.Store(*receiver);
	return Envelope(0, gifts);
}

Json CountInvite(Rpc &rpc) {
	Json &invite = rpc.me.data.at("invite");
	// Of the invitations within 23 hours only the first counts. Others get code 1 and move
	// nothing, and both answers tell when the next one will count. A new account has the timestamp
	// 0, so its first invitation counts at once.
	const bool counts = invite.at("reset_timestamp") <= rpc.Now();
	if (counts) {
		invite["invites_sent"] = invite.at("invites_sent").get<int>() + 1;
		invite["reset_timestamp"] = rpc.Now() + INVITE_PERIOD;
	}
	return Envelope(counts ? 0 : 1, {{"timestamp", invite.at("reset_timestamp")}});
}

Json ClaimReward(Rpc &rpc) {
	Json &invite = rpc.me.data.at("invite");
	const int sent = invite.at("invites_sent"), claimed = invite.at("rewards_claimed");
	if (sent < INVITES_PER_REWARD || claimed >= MAX_REWARDS)
		return Envelope(1);
	// Invitations beyond the four are kept: with 5 sent, 1 remains towards the next reward. All
	// nine rewards take 36 counted invitations.
	invite["invites_sent"] = sent - INVITES_PER_REWARD;
	invite["rewards_claimed"] = claimed + 1;
	return Envelope(0);
}

// ---- Other players ----

Json FindSuggestions(Rpc &rpc) {
	std::vector<Player> strangers = rpc.players.All();
	// StateTo is tested for having a value, not for the value itself, so anyone with an entry is
	// left out, including those whom the player has blocked.
	std::erase_if(strangers, [&](const Player &other) {
		return other.Id() == rpc.me.Id() || rpc.me.StateTo(other) || other.HasBlocked(rpc.me);
	});
	// Players with a display name come first. Within both groups the order of Players::All stays,
	// so stored players come before neighbours, and the first ten are taken.
	std::stable_partition(strangers.begin(), strangers.end(),
						  [](const Player &other) { return other.data.at("display_name") != ""; });
	Json users = Json::array();
	for (const Player &stranger : strangers)
		if (users.size() < MAX_SUGGESTIONS)
			users.push_back(stranger.AsUserOfCall());
	return Envelope(0, {{"users", users}});
}

Json FindUser(Rpc &rpc) {
	std::optional<Player> found = rpc.players.ByTag(rpc.Text("tag"));
	// A player who has blocked the asker gets the same answer as an unknown tag, so the block does
	// not show.
	if (!found || found->HasBlocked(rpc.me))
		return Envelope(1);
	return Envelope(0, {{"user", Json::array({found->AsUserOfCall()})}});
}

// ---- Storage ----

Json Upload(Rpc &rpc) {
	// New texts are merged into the stored ones, and keys that are not sent keep their text. A
	// value that is not text throws before SetStorage, so an upload is kept whole or not at all.
	Json texts = rpc.players.StorageOf(rpc.me);
	for (const auto &[key, text] : rpc.payload.at("data").get_ref<const Json::object_t &>())
		texts[key] = text.get<std::string>();
	rpc.players.SetStorage(rpc.me, texts);
	return Envelope(1);
}

Json Download(Rpc &rpc) {
	Json texts = rpc.players.StorageOf(rpc.me), found = Json::object();
	for (const std::string &key : rpc.payload.at("keys").get<std::vector<std::string>>())
		if (texts.contains(key))
			found[key] = texts.at(key);
	return Envelope(1, found);
}

// A neighbour's camp comes from the call's own data by tag, and a stored player's from what they
// have uploaded. Without both texts there is no camp.
std::optional<CampFiles> CampOf(Players &players, const Player &host) {
	if (host.isNeighbour)
		return NeighbourCamp(players.call, host.Tag());
	Json texts = players.StorageOf(host);
	if (!texts.contains("Level_Home") || !texts.contains("_ownedMonsters"))
		return std::nullopt;
	return CampFiles{texts.at("Level_Home"), texts.at("_ownedMonsters")};
}

Json Visit(Rpc &rpc) {
	std::optional<Player> host = rpc.players.ById(rpc.Text("userId"));
	// An unknown host, one who has blocked the visitor and one without a camp all lead to the same
	// answer, code 0.
	std::optional<CampFiles> camp = host && !host->HasBlocked(rpc.me) ? CampOf(rpc.players, *host) : std::nullopt;
	return camp ? Envelope(1, {{"camp", camp->home}, {"dragons", camp->dragons}}) : Envelope(0);
}

const std::map<std::string, Json (*)(Rpc &)> CALLS = {
	{"set_tarnquill_id", SetUserId},
	{"is_child", IsChild},
	{"update_user_stats", UpdateStats},
	{"update_account", UpdateAccount},
	{"unlink_facebook", UnlinkSocialNetwork},
	{"get_metadata", GetMetadata},
	{"send_gift", SendGift},
	{"send_social_network_invite", CountInvite},
	{"claim_social_reward", ClaimReward},
	{"find_random_suggestions", FindSuggestions},
	{"find_user_by_tag", FindUser},
	{"save_upload", Upload},
	{"save_download", Download},
	{"friend_visit", Visit},
};

Json RunCall(Players &players, Player &me) {
	const Call &call = players.call;
	auto found = CALLS.find(call.Place("name"));
	if (found == CALLS.end())
		Refuse(Error::NotFound, "There is no such function.");
	// The body is the payload's text as one JSON string.
	Rpc rpc{players, me,
			call.body.empty() ? Json() : engine::TryReadJson(engine::TryReadJson(call.body).get<std::string>())};
	// The calls change `me` in place, so this copy shows whether anything has to be stored.
	// Storage and other players lie outside the comparison, and the calls store those themselves.
	const Json before = me.data;
	Json envelope = found->second(rpc);
	if (me.data != before)
		players.Store(me);
	// The envelope goes out as text within the JSON, just as the payload came in, so the client
	// reads it twice: once for the answer and once for "payload".
	return {{"id", found->first}, {"payload", engine::PrintJson(envelope)}};
}

const Entry GAME_SERVER({
	.name = "game_server",
	.routes = {{"GET", "/v2/rpc/{name}", ForPlayer<RunCall>}, {"POST", "/v2/rpc/{name}", ForPlayer<RunCall>}},
	.masked = {"tarnquill_id", "user_id", "userId", "tag"},
	.bySize = {"data"},
});

} // namespace
