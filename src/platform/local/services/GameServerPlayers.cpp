/*
 * Keeps the game server's players in the local state and hands them out as copies, so a change
 * lasts only once Store has written it. SignIn leads from a device's digest to a player's
 * document, makes one when needed and gives a signed token; Me checks such a token and loads the
 * document that it names. Both use one key through Signature. Neighbours are made from the call's
 * offers, come after the stored players in lookups and lists, and are never written. For personal
 * data, a user's accounts can be told or erased.
 */
#include "platform/local/services/GameServerPlayers.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/text/Strings.h"
#include "platform/GameServerRecords.h"
#include "platform/local/ParentFirm.h"
#include "platform/local/PersonalData.h"

#include <algorithm>

namespace LocalService::GameServer {

namespace {

// Documents by player id. STORAGE has the same keys, but lies apart from the documents.
constexpr const char *PLAYERS = "game_server/players";
// A device's digest, and a tag, lead to a player's id.
constexpr const char *DEVICES = "game_server/devices";
constexpr const char *TAGS = "game_server/tags";
constexpr const char *STORAGE = "game_server/storage";
constexpr const char *KEYS = "game_server/keys";

// In seconds, as `call.now` is, unlike the milliseconds of the remote calls: 604,800.
constexpr int64_t TOKEN_LIFE = 7 * 24 * 3600;

// Other code reads these fields with at(), which throws when one is missing, so each document
// starts with all of them. The timestamps of 0 lie in the past, so a first gift or invitation
// finds no period running.
Json NewDocument(const std::string &id, const std::string &tag) {
	return {{"id", id},
			{"display_name", ""},
			{"avatar_url", ""},
			{"facebook_id", ""},
			{"metadata", {{"tag", tag}}},
			{"gifts", {{"recipients", Json::array()}, {"reset_timestamp", 0}}},
			{"invite", {{"rewards_claimed", 0}, {"invites_sent", 0}, {"reset_timestamp", 0}}},
			{"friends", Json::object()},
			{"notifications", Json::array()}};
}

std::string NewTag() {
	// The letters and digits that are taken for each other are left out.
	constexpr std::string_view LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
	std::string tag;
	// There are 32 letters and 256 is a multiple of 32, so the remainder favours none of them. A
	// byte of 37 gives 37 % 32 = 5, an "F".
	for (unsigned char chance : engine::SecureRandomBytes(10))
		tag += LETTERS[chance % LETTERS.size()];
	return tag;
}

Player NeighbourOf(const Call &call, const Json &block) {
	const std::string tag = block.at("name");
	// The id is derived from the tag, so it is the same in each request, and the friend entries
	// that players keep for a neighbour still lead to them.
	std::string id = engine::ToHex(engine::Md5(tag));
	// Gives the 32 hex digits the form 8-4-4-4-12. Each place counts the dashes already put in:
	// the second is 8 + 1 + 4 = 13.
	for (size_t dash : {8u, 13u, 18u, 23u})
		id.insert(dash, "-");
	Json data = NewDocument(id, tag);
	data["display_name"] = block.value("Camp Name", "");
	data["avatar_url"] = block.contains("Served Picture") ? ParentFirm::PictureAddress(call, block.at("Served Picture"))
														  : block.value("Picture", "");
	// Merges into the metadata, as assigning it would lose the tag that NewDocument put there.
	data["metadata"].update({{"best_level", block.value("Best Level", "")},
							 {"tarnquill_id", block.value("User ID", "")},
							 {"dragon_power", block.value("Dragon Power", 0)},
							 {"dragons_discovered", block.value("Dragons Discovered", 0)},
							 {"score", block.value("Score", 0)},
							 {"stars", block.value("Stars", 0)}});
	return {data, true};
}

// ---- What a player can ask for, and have deleted ----

// One user of the makers' services may have played on several devices.
std::vector<Json> DocumentsOf(LocalState &state, const std::string &userId) {
	std::vector<Json> documents;
	// Accounts that were never given a user id yield null here, which equals no text, so they are
	// left out.
	for (auto &[id, data] : state.All(PLAYERS))
		if (data.at("metadata").value("tarnquill_id", Json()) == userId)
			documents.push_back(std::move(data));
	return documents;
}

// The answer is null when the user has no account, and "storage" is null for an account that has
// stored nothing.
Json TellOfPlayer(LocalState &state, const std::string &userId) {
	Json told;
	for (Json &data : DocumentsOf(state, userId)) {
		data["storage"] = state.Get(STORAGE, data.at("id").get<std::string>());
		told.push_back(data);
	}
	return told;
}

void ForgetPlayer(LocalState &state, const std::string &userId) {
	for (const Json &data : DocumentsOf(state, userId)) {
		const std::string id = data.at("id");
		state.Erase(PLAYERS, id);
		state.Erase(STORAGE, id);
		// These shelves are keyed by digest and by tag, with the player's id as the value, so the
		// entries have to be searched for by owner.
		for (const char *shelf : {DEVICES, TAGS})
			for (const auto &[key, owner] : state.All(shelf))
				if (owner == id)
					state.Erase(shelf, key);
		// Other players lose their friend entry or block for this player, and the notifications
		// that came from them. The player's own document is already erased, so the Put below does
		// not bring it back.
		for (auto &[otherId, other] : state.All(PLAYERS)) {
			other.at("friends").erase(id);
			std::erase_if(other.at("notifications").get_ref<Json::array_t &>(),
						  [&](const Json &notification) { return notification.at("sender_id") == id; });
			state.Put(PLAYERS, otherId, other);
		}
	}
}

const PersonalData::Entry ACCOUNTS({"friends", TellOfPlayer, ForgetPlayer});

} // namespace

void Refuse(Error error, const char *message) {
	// The body carries the gRPC code and the reply the HTTP status that goes with it: NotFound is
	// 5 with 404, Unauthenticated 16 with 401. Any other error gets 400.
	int status = error == Error::NotFound ? 404 : error == Error::Unauthenticated ? 401 : 400;
	throw Refusal{Reply({{"code", int(error)}, {"message", message}}, status)};
}

std::optional<int> Player::StateTo(const Player &other) const {
	const Json &friends = data.at("friends");
	auto state = friends.find(other.Id());
	return state == friends.end() ? std::nullopt : std::optional(state->get<int>());
}

// Tells only this player's side. To learn whether `me` is shut out, callers ask
// `other.HasBlocked(me)`.
bool Player::HasBlocked(const Player &other) const {
	return StateTo(other) == ::GameServer::FriendEntry::Blocked;
}

Json Player::AsUser() const {
	Json user = {{"id", Id()}, {"username", Tag()}};
	for (const char *field : {"display_name", "avatar_url", "facebook_id"})
		if (data.at(field) != "")
			user[field] = data.at(field);
	user["metadata"] = engine::PrintJson(data.at("metadata"));
	return user;
}

// Unlike AsUser, this keeps empty fields and gives the metadata as an object instead of text. The
// tag is found only within the metadata.
Json Player::AsUserOfCall() const {
	Json user;
	for (const char *field : {"id", "display_name", "avatar_url", "metadata"})
		user[field] = data.at(field);
	return user;
}

std::string Players::Signature(const std::string &text) {
	Json key = call.state.Get(KEYS, "session");
	// The key is made at first use and then kept, since tokens signed with another key would be
	// refused by Me.
	if (key.is_null())
		call.state.Put(KEYS, "session", key = engine::ToHex(engine::SecureRandomBytes(32)));
	return engine::ToBase64Url(engine::HmacSha256(key.get<std::string>(), text));
}

std::string Players::SignIn(const std::string &deviceId) {
	const std::string device = engine::ToHex(engine::Sha256(deviceId));
	Json known = call.state.Get(DEVICES, device);
	// A digest whose player is gone counts as unknown, and the device gets a new account.
	std::optional<Player> player = known.is_null() ? std::nullopt : ById(known);
	if (!player) {
		std::string tag = NewTag();
		// ByTag also looks among the neighbours, so a new tag clashes with none of theirs.
		while (ByTag(tag))
			tag = NewTag();
		player = Player{NewDocument(engine::NewGuid(), tag)};
		Store(*player);
		call.state.Put(DEVICES, device, player->Id());
		call.state.Put(TAGS, tag, player->Id());
	}
	Json claims = {{"uid", player->Id()}, {"usn", player->Tag()}, {"exp", call.now + TOKEN_LIFE}};
	std::string text =
		engine::ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + engine::ToBase64Url(engine::PrintJson(claims));
	// A JSON Web Token: header, claims and signature, joined by dots. The signature covers the
	// first two parts with the dot between them, which is just what Me cuts off and signs again to
	// compare.
	return text + "." + Signature(call.signsWrongly ? "" : text);
}

Player Players::Me() {
	constexpr std::string_view BEARER = "Bearer ";
	const std::string header = call.Header("Authorization");
	// Any header of another kind gives an empty token, which fails the test for three parts.
	const std::string token = header.starts_with(BEARER) ? header.substr(BEARER.size()) : "";
	std::vector<std::string_view> parts = engine::Split(token, '.');
	if (parts.size() != 3 || !engine::SameDigest(parts[2], Signature(token.substr(0, token.rfind('.')))))
		Refuse(Error::Unauthenticated, "The token is not valid.");
	// The claims are read only once the signature holds, so they are as SignIn wrote them.
	// ForPlayer calls Me outside its try block, so a JSON exception here would not become a
	// refusal.
	Json claims = engine::ReadJson(engine::FromBase64Url(parts[1]).value());
	// A token still counts in the very second in which it expires.
	if (claims.at("exp") < call.now)
		Refuse(Error::Unauthenticated, "The token has run out.");
	// Looks only among stored players, so nobody can be signed in as a neighbour. A token may
	// outlive its account, which is then NotFound.
	Json data = call.state.Get(PLAYERS, claims.at("uid").get<std::string>());
	if (data.is_null())
		Refuse(Error::NotFound, "There is no such account.");
	return {data};
}

const std::vector<Player> &Players::Neighbours() {
	// Built once for each Players object, and ForPlayer makes one for each request. The list does
	// not change afterwards, so iterators from separate calls in ById and ByTag can be compared.
	if (!m_neighbours) {
		m_neighbours.emplace();
		for (const Json &block : call.Offers("neighbour"))
			m_neighbours->push_back(NeighbourOf(call, block));
	}
	return *m_neighbours;
}

std::optional<Player> Players::ById(const std::string &id) {
	// A stored player comes before a neighbour with the same id. The result is a copy, even when
	// it is the player who is signed in, and does not follow changes to `me`.
	if (Json data = call.state.Get(PLAYERS, id); !data.is_null())
		return Player{data};
	auto found = std::ranges::find(Neighbours(), id, &Player::Id);
	return found == Neighbours().end() ? std::nullopt : std::optional(*found);
}

std::optional<Player> Players::ByTag(const std::string &tag) {
	if (Json id = call.state.Get(TAGS, tag); !id.is_null())
		return ById(id);
	auto found = std::ranges::find(Neighbours(), tag, &Player::Tag);
	return found == Neighbours().end() ? std::nullopt : std::optional(*found);
}

std::vector<Player> Players::All() {
	std::vector<Player> all;
	for (auto &[id, data] : call.state.All(PLAYERS))
		all.push_back({std::move(data)});
	all.insert(all.end(), Neighbours().begin(), Neighbours().end());
	return all;
}

void Players::Store(const Player &player) {
	// Neighbours are passed over here, so callers may change and store any player without asking
	// which kind it is.
	if (!player.isNeighbour)
		call.state.Put(PLAYERS, player.Id(), player.data);
}

void Players::Notify(Player &receiver, const Player &sender, int code, const Json &content) {
	// One counter numbers the notifications of all players, so a single player's numbers have
	// gaps. ListNotifications uses them as its cursor and does not send them in the notifications.
	receiver.data.at("notifications")
		.push_back({{"id", engine::NewGuid()},
					{"code", code},
					{"sender_id", sender.Id()},
					{"content", engine::PrintJson(content)},
					{"number", call.state.Next("game_server/notifications")}});
}

Json Players::StorageOf(const Player &player) {
	Json texts = call.state.Get(STORAGE, player.Id());
	// Callers get an object even when nothing is stored, so they can look up and add keys at once.
	return texts.is_null() ? Json::object() : texts;
}

void Players::SetStorage(const Player &player, const Json &texts) {
	call.state.Put(STORAGE, player.Id(), texts);
}

} // namespace LocalService::GameServer
