#pragma once

#include "foundation/text/HwJson.h"

#include <cstdint>
#include <string>
#include <vector>

// The envelope in which every remote call of the game server answers.
struct Response {
	// Throws for a text that is no envelope.
	static Response Read(std::string_view text);

	// Throws when there is no payload, or one of another shape.
	template <class T>
	T PayloadAs() const {
		T value{};
		JsonMembers::Read(*PayloadJson(), value);
		return value;
	}
	std::shared_ptr<JsonMembers::Json> PayloadJson() const;
	void Members(JsonMembers &json);

	int status_code = 0;
	JsonText payload;
};

// What travels in that envelope, or to the server. The names of the fields are the keys of the JSON.
namespace Payload {

// The player's gifts and invitations of this period. Times are milliseconds since the Unix epoch.
struct Metadata {
	struct Gifts {
		std::vector<std::string> recipients;
		int64_t reset_timestamp = 0;
		void Members(JsonMembers &json);
	};
	struct Invite {
		int rewards_claimed = 0;
		int invites_sent = 0;
		int64_t reset_timestamp = 0;
		void Members(JsonMembers &json);
	};

	Gifts gifts;
	Invite invite;
	void Members(JsonMembers &json);
};

// How far the player has come, as friends see it.
struct Stats {
	std::string best_level;
	int dragon_power = 0;
	int dragons_discovered = 0;
	int score = 0;
	int stars = 0;
	void Members(JsonMembers &json);
};

// What the game server keeps of a player beside their name and picture.
struct UserMetadata {
	std::string tag;
	std::string best_level;
	std::string tarnquill_id;
	int dragon_power = 0;
	int dragons_discovered = 0;
	int score = 0;
	int stars = 0;
	bool disabled = false;
	void Members(JsonMembers &json);
};

// A player whom a remote call has answered with.
struct User {
	std::string id;
	std::string display_name;
	std::string avatar_url;
	UserMetadata metadata;
	void Members(JsonMembers &json);
};

// The answer to an invitation that was counted.
struct Invite {
	// When the next invitation counts, in milliseconds since the Unix epoch.
	int64_t timestamp = 0;
	void Members(JsonMembers &json);
};

// The content of a gift's notification. The id names the kind of object.
struct Gift {
	std::string gift_id;
	void Members(JsonMembers &json);
};

} // namespace Payload

// What the game sends with some of the remote calls.
namespace Request {

// Writes a JSON object of one text.
std::string Of(const std::string &key, const std::string &text);

// The camp's name and portrait, to be shown to friends from now on.
struct UpdateInfo {
	std::string display_name;
	std::string avatar_url;
	void Members(JsonMembers &json);
};

using CreateProfile = UpdateInfo;

} // namespace Request

// A friend's files "Level_Home" and "_ownedMonsters", packed as the cloud copy packs them.
struct VisitData {
	std::string camp;
	std::string dragons;
	void Members(JsonMembers &json);
};
