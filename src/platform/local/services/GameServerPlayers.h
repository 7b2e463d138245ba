#pragma once

#include "platform/local/LocalService.h"

#include <optional>

// What the files of the local game server share.
namespace LocalService::GameServer {

// The gRPC codes of its errors.
enum class Error { InvalidArgument = 3, NotFound = 5, Unauthenticated = 16 };
[[noreturn]] void Refuse(Error error, const char *message);

// One player. Each has a document with "id", "display_name", "avatar_url", "facebook_id", "metadata", "gifts",
// "invite", "friends" (the state of each, by id) and "notifications".
struct Player {
	std::string Id() const { return data.at("id"); }
	std::string Tag() const { return data.at("metadata").at("tag"); }
	// How this player stands to the other, as a FriendEntry::State. None for a stranger.
	std::optional<int> StateTo(const Player &other) const;
	bool HasBlocked(const Player &other) const;
	// The player as the server's own operations show them, and as a remote call does.
	Json AsUser() const;
	Json AsUserOfCall() const;

	Json data;
	// A neighbour of `data/services/` never changes: they accept everybody, and keep nothing that they are sent.
	bool isNeighbour = false;
};

// All players, as one request sees them.
class Players {
public:
	explicit Players(Call &call) : call(call) {}

	// The player whose token the request bears. Refuses any other request.
	Player Me();
	// Makes an account for a device that has none, and gives a new token of it.
	std::string SignIn(const std::string &deviceId);

	std::optional<Player> ById(const std::string &id);
	std::optional<Player> ByTag(const std::string &tag);
	std::vector<Player> All();
	void Store(const Player &player);
	// Puts a notification into the receiver's document, which is still to be stored.
	void Notify(Player &receiver, const Player &sender, int code, const Json &content);

	// The texts that a player has stored, as an object.
	Json StorageOf(const Player &player);
	void SetStorage(const Player &player, const Json &texts);

	Call &call;

private:
	const std::vector<Player> &Neighbours();
	std::string Signature(const std::string &text);

	std::optional<std::vector<Player>> m_neighbours;
};

// Makes a route's handler of a function that serves a player who is signed in.
template <Json (*serve)(Players &players, Player &me)>
Reply ForPlayer(Call &call) {
	Players players(call);
	Player me = players.Me();
	try {
		return serve(players, me);
	} catch (const Json::exception &) {
		Refuse(Error::InvalidArgument, "The request has the wrong form.");
	}
}

} // namespace LocalService::GameServer
