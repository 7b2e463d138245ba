#pragma once

#include "engine/core/Routine.h"
#include "platform/GameServerClient.h"
#include "platform/local/LoopbackServer.h"
#include "social/gameserver/Payload.h"

#include <string>
#include <string_view>
#include <vector>

// Runs the game until the routine has ended. What it throws comes out here.
void Await(engine::Routine routine);

// The local game server as a test sees it. A remote call goes by its name; the other requests are "sign-in", or their
// method and path, such as "GET account" and "DELETE notification".
namespace LocalGameServer {

// Its name for LoopbackServer::SetMode, HoldAnswer and their like.
inline constexpr const char *SERVICE = "game_server";

// What the journal holds: all requests by name, or those of one name whole.
std::vector<std::string> Names();
std::vector<LoopbackServer::Request> Requests(std::string_view name);
// The next remote call of that name isn't carried out, and answers this envelope.
void FixCall(std::string_view name, std::string_view envelope);

// A player on another device, who speaks to the server without a game. Each request runs this game until it is done.
class OtherPlayer {
public:
	// The camp's name also tells the device from others.
	explicit OtherPlayer(const std::string &campName, int dragonPower = 0);

	const std::string &Id() const { return session.userId; }
	const std::string &Tag() const { return session.username; }

	Response Call(const std::string &name, std::optional<std::string> payload = {});
	// Asks for that player's friendship, or accepts it.
	void Add(const std::string &id) { Await(client.AddFriends(session, {id})); }
	// Gives a GiftErrorCode.
	int SendGift(const std::string &id, const std::string &kind = "Life_Orb_1_Root");
	std::vector<GameServer::Notification> Inbox();

	GameServer::Client client;
	GameServer::Session session;
};

} // namespace LocalGameServer
