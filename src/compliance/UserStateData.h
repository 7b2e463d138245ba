#pragma once

#include <cstdint>
#include <optional>
#include <string>

// What moderation has said about the player.
struct UserStateData {
	std::string incidentTag;
	bool isInformed = false;
	std::optional<int64_t> expireTimestamp;
	std::string reasonId;
	std::string state;
};
