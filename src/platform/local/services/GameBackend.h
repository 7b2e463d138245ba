#pragma once

#include "platform/local/LocalService.h"

// What the scripts of this machine's game backend have in common.
namespace LocalGameBackend {

using LocalService::Json;
using LocalService::Reply;

// One event of a player who is signed in.
struct Event {
	explicit Event(LocalService::Call &call);

	std::string Text(const char *attribute) const { return attributes.at(attribute); }
	void StorePlayer();
	std::string CopyName() const { return player.at("copy"); }
	Json Copy() const;
	// Tells whether this device's files belong with those of the copy: it wrote them, or has seen them as they are.
	bool MayAddTo(const Json &copy) const {
		return copy.at("writer") == playerId || copy.at("revision") == player.at("linkedAt");
	}

	LocalService::Call &call;
	std::string playerId;
	Json player;
	// The session and the event's number, which give the order in which the device has sent its events.
	Json place;
	std::string key;
	Json attributes;
};

// The values of that player's cloud copy, by their keys.
Json DataOf(LocalState &state, const std::string &playerId);

Reply Done(Json data = Json::object(), const char *type = "ok");
// Answers at once with an error of that type, such as "ERROR_PLAYER_NOT_FOUND".
[[noreturn]] void Refuse(const char *type);

// Answers the messages of the older friend service, and refuses any other event.
Reply RunSocialScript(Event &event);

} // namespace LocalGameBackend
