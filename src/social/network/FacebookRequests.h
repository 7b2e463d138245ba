#pragma once

#include "social/IFacebook.h"

#include <cstdint>
#include <map>

namespace engine {
class Texture;
}

// Single requests to the social network. Each is sent as it is made, and nobody needs to keep it. An error, or a reply
// that lacks what is read from it, ends in the failure callback.
namespace FacebookRequests {

using Failure = engine::Callback<>;
using Scores = std::map<std::string, int64_t>;
using PictureCallback = engine::Callback<std::shared_ptr<engine::Texture>>;

// Asks for the player's own profile, in detail if wished.
struct GetMe {
	GetMe(engine::Callback<const FBUser &> success, Failure failure, bool isDetailed);
};

// Asks for those friends of the player who play too.
struct GetFriends {
	GetFriends(engine::Callback<const std::vector<FBUser> &> success, Failure failure);
};

// Asks what the player has allowed the game to read and do.
struct Permissions {
	Permissions(engine::Callback<const std::vector<std::string> &> success, Failure failure);
};

// Gives the scores of the player and their friends, by user id.
struct GetScores {
	GetScores(engine::Callback<const Scores &> success, Failure failure);
};

// Tells the network the player's score. Nobody is called back while the kit isn't initialised.
struct SetScore {
	SetScore(int64_t score, engine::Callback<> success, Failure failure);
};

// Lets the player log in and allow what the game wants to read. Nobody is called back when they cancel.
struct LoginWithReadPermissions {
	LoginWithReadPermissions(const std::vector<std::string> &permissions, engine::Callback<> success, Failure failure);
};

// The same for what the game wants to publish, but here a cancelled login is a failure.
struct LoginWithPublishPermissions {
	LoginWithPublishPermissions(const std::vector<std::string> &permissions, engine::Callback<> success,
								Failure failure);
};

// Downloads a member's picture. Pictures are public, so this one needs no login.
struct GetPicture {
	static constexpr int PIC_SIZE = 200;

	GetPicture(const std::string &userId, PictureCallback success, Failure failure);
};

} // namespace FacebookRequests
