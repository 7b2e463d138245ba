#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class PictureImplementation;
class ScoreImplementation;

enum class FacebookEvent { LOGGED_IN, LOGGED_OUT, SCORE_UPDATE, INIT_COMPLETE, FACEBOOK_PROVIDER_ERROR };

// A member of the social network.
struct FBUser {
	// Whether this member is the player who is logged in.
	bool IsSelf() const;

	std::string Name;
	std::string Id;
	// Only the player's own profile keeps the reply that it came from.
	std::string RawData;
};

// Each of these two gives a cache, or none. ScoreExtensions and PictureExtensions are the way to them.
class IFacebookScores {
public:
	virtual ~IFacebookScores() = default;
	virtual std::shared_ptr<ScoreImplementation> fbScore() = 0;
};

// Gives access to the pictures of the social network's members.
class IFacebookPictures {
public:
	virtual ~IFacebookPictures() = default;
	virtual std::shared_ptr<PictureImplementation> fbPicture() = 0;
};

// The social network: who the player is there, and their friends.
class IFacebook : public virtual IService, public IFacebookScores, public IFacebookPictures {
public:
	using Texts = std::vector<std::string>;

	virtual void Initialize() = 0;
	virtual void Login(engine::Callback<> success, engine::Callback<bool> failure) = 0;
	virtual void Logout(engine::Callback<> success, engine::Callback<> failure) = 0;
	virtual bool IsLoggedIn() = 0;
	virtual std::optional<FBUser> GetMe() = 0;
	virtual std::optional<FBUser> GetFriend(std::string_view id) = 0;
	virtual std::vector<FBUser> GetFriends() = 0;
	virtual void AddListener(FacebookEvent event, engine::Callback<> listener) = 0;
	virtual void RemoveListener(FacebookEvent event, const engine::Callback<> &listener) = 0;
	virtual void UpdateFBScore() = 0;
	// Empty while nobody is logged in.
	virtual std::string GetCurrentAccessToken() = 0;
	virtual void RefreshFriends() = 0;
	virtual void SendAppRequest(const std::string &message, const Texts &friendIds, const std::string &payload,
								const Texts &filters, const Texts &excludeIds,
								engine::Callback<const Texts &> onComplete, engine::Callback<> onFail) = 0;
	virtual void SendAppInvite(const std::string &appLinkUrl, const std::string &previewImageUrl,
							   engine::Callback<> callback) = 0;
};
