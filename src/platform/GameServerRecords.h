#pragma once

#include <string>
#include <vector>

// What the game server tells of itself. A field that it leaves out is empty.
namespace GameServer {

// What any player may know of another.
struct User {
	std::string id;
	std::string username;
	std::string display_name;
	std::string avatar_url;
	std::string facebook_id;
	// A JSON object, as text.
	std::string metadata;
};

// What the server tells only the player themselves.
struct Account {
	User user;
};

// How the player stands to another.
struct FriendEntry {
	enum State { Mutual, InvitationSent, InvitationReceived, Blocked };

	User user;
	int state = Mutual;
};

// Something that the player is told: an answer to an invitation, an invitation, or a gift.
struct Notification {
	enum Code { RequestAccepted = -3, RequestReceived = -2, Gift = 10 };

	std::string id;
	int code = 0;
	std::string sender_id;
	// A JSON object, as text.
	std::string content;
};

// Some notifications, and where a later listing goes on.
struct NotificationList {
	std::vector<Notification> notifications;
	// A later listing that is given this has only the newer ones.
	std::string cacheable_cursor;
};

} // namespace GameServer
