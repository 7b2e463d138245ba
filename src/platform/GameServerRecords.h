#pragma once

#include <string>
#include <vector>

// What the game server tells of itself. A field that it leaves out is empty.
namespace GameServer {

struct User {
	std::string id;
	std::string username;
	std::string display_name;
	std::string avatar_url;
	std::string facebook_id;
	// A JSON object, as text.
	std::string metadata;
};

struct Account {
	User user;
};

// How the player stands to another.
struct FriendEntry {
	enum State { Mutual, InvitationSent, InvitationReceived, Blocked };

	User user;
	int state = Mutual;
};

struct Notification {
	enum Code { RequestAccepted = -3, RequestReceived = -2, Gift = 10 };

	std::string id;
	int code = 0;
	std::string sender_id;
	// A JSON object, as text.
	std::string content;
};

struct NotificationList {
	std::vector<Notification> notifications;
	// A later listing that is given this has only the newer ones.
	std::string cacheable_cursor;
};

} // namespace GameServer
