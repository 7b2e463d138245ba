#pragma once

#include "engine/core/Exception.h"
#include "engine/core/Routine.h"
#include "platform/GameServerRecords.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace GameServer {

// The server has refused a request.
class ApiError : public engine::Exception {
public:
	static constexpr int NOT_FOUND = 5, UNAUTHENTICATED = 16;

	ApiError(int httpStatus, int grpcCode, const std::string &message);

	int httpStatus;
	// This is 0 when the answer names none.
	int grpcCode;
};

// A token of the server, and what it says of itself. Only the server can tell whether it is true. Never log it.
struct Session {
	// Gives none for a text that is no token.
	static std::optional<Session> Restore(const std::string &token);
	// Goes by the device's clock.
	bool IsExpired() const;

	std::string token;
	std::string userId;
	std::string username;
	// The moment at which the token runs out, in Unix seconds.
	int64_t expiry = 0;
};

// Speaks the game server's public HTTP API. Each request is a routine to be awaited: it throws what goes wrong, and
// writes its result into its last argument, which must last as long as the wait. So must the client.
class Client {
public:
	using Texts = std::vector<std::string>;
	// A request that is given none fails.
	using AnySession = std::optional<Session>;

	Client(std::string address, std::string serverKey)
		: m_address(std::move(address)), m_serverKey(std::move(serverKey)) {}

	std::string Host() const;

	// The server makes an account for a device that it doesn't know.
	engine::Routine AuthenticateDevice(std::string deviceId, Session &session) const;
	engine::Routine GetAccount(AnySession session, Account &account) const;
	// Runs a function that the operator has put on the server.
	engine::Routine Rpc(AnySession session, std::string name, std::optional<std::string> payload,
						std::string &answer) const;
	engine::Routine LinkFacebook(AnySession session, std::string accessToken, bool importFriends) const;

	engine::Routine ListFriends(AnySession session, std::vector<FriendEntry> &friends) const;
	engine::Routine AddFriends(AnySession session, Texts ids, Texts usernames = {}) const;
	engine::Routine DeleteFriends(AnySession session, Texts ids, Texts usernames = {}) const;
	engine::Routine BlockFriends(AnySession session, Texts ids, Texts usernames = {}) const;

	engine::Routine ListNotifications(AnySession session, int limit, std::string cursor, NotificationList &list) const;
	engine::Routine DeleteNotifications(AnySession session, Texts ids) const;
	engine::Routine GetUsers(AnySession session, Texts ids, std::vector<User> &users) const;

private:
	std::string m_address;
	std::string m_serverKey;
};

} // namespace GameServer
