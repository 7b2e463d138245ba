#pragma once

#include "framework/AbstractService.h"
#include "social/IFacebook.h"

class IPersistencyService;

// The social network as this edition has it. It tells what the network's kit knows, but never starts that kit. So
// nobody logs in, there are no caches, and every request and listener is dropped without an answer.
class FacebookAdapterService : public AbstractService, public IFacebook {
public:
	static constexpr const char *FACEBOOK_BOUND_KEY = "facebookBound";
	static constexpr const char *USER_FRIENDS_PERMISSION = "user_friends";
	static constexpr const char *PUBLIC_PROFILE_PERMISSION = "public_profile";

	// Takes the permissions to read and to publish that a login would ask for.
	explicit FacebookAdapterService(const std::vector<std::string> & = {}, const std::vector<std::string> & = {}) {}

	bool IsLoggedIn() override;
	std::string GetCurrentAccessToken() override;
	std::optional<FBUser> GetMe() override { return m_self; }
	std::optional<FBUser> GetFriend(std::string_view id) override;
	std::vector<FBUser> GetFriends() override { return m_friends; }
	std::shared_ptr<ScoreImplementation> fbScore() override { return m_fbScore; }
	std::shared_ptr<PictureImplementation> fbPicture() override { return m_fbPicture; }
	bool IsFacebookBound();
	static IPersistencyService *GetDataService();
	void OnFriendsCompleted(std::vector<FBUser> friends) { m_friends = std::move(friends); }

	void Initialize() override {}
	void Login(engine::Callback<>, engine::Callback<bool>) override {}
	void Logout(engine::Callback<>, engine::Callback<>) override {}
	void AddListener(FacebookEvent, engine::Callback<>) override {}
	void RemoveListener(FacebookEvent, const engine::Callback<> &) override {}
	void UpdateFBScore() override {}
	void RefreshFriends() override {}
	void SendAppRequest(const std::string &, const Texts &, const std::string &, const Texts &, const Texts &,
						engine::Callback<const Texts &>, engine::Callback<>) override {}
	void SendAppInvite(const std::string &, const std::string &, engine::Callback<>) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

protected:
	// An adapter that logs in fills these.
	std::optional<FBUser> m_self;
	std::vector<FBUser> m_friends;
	std::shared_ptr<ScoreImplementation> m_fbScore;
	std::shared_ptr<PictureImplementation> m_fbPicture;
};
