#pragma once

#include <cstdint>
#include <optional>
#include <string>

class JsonMembers;

namespace PictoloomServiceConsts::State {
inline constexpr const char *CLEAR = "CLEAR";
inline constexpr const char *WARNED = "WARNED";
inline constexpr const char *BANNED = "BANNED";
inline constexpr const char *BANNED_PERMANENTLY = "BANNED_PERMANENTLY";
} // namespace PictoloomServiceConsts::State

// What moderation has said about the player. A state that the game doesn't know is kept, and passes none of the tests.
struct UserStateData {
	bool IsClear() const { return state == PictoloomServiceConsts::State::CLEAR; }
	bool IsWarned() const { return state == PictoloomServiceConsts::State::WARNED; }
	bool IsBanned() const { return state == PictoloomServiceConsts::State::BANNED; }
	bool IsBannedPermanently() const { return state == PictoloomServiceConsts::State::BANNED_PERMANENTLY; }
	bool IsInformed() const { return isInformed; }
	void Members(JsonMembers &json);

	std::string incidentTag;
	// Whether the API knows that the player has seen this incident's notice.
	bool isInformed = false;
	// The end of a ban, in Unix seconds.
	std::optional<int64_t> expireTimestamp;
	std::string reasonId;
	std::string state;
};
