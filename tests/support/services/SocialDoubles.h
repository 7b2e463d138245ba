#pragma once

#include "social/FacebookAdapterService.h"
#include "social/gameserver/HwNakamaFriendService.h"

#include <map>
#include <optional>

// As shipped, the social network never logs in and the friend facade never answers. These two do. Hire them before the
// journey, and they take the places of the real ones.

// A social network that logs in and out at the local kit, and calls its listeners. It has both caches.
class SocialNetwork final : public FacebookAdapterService {
public:
	// The first member of `data/services/social_network.txt`.
	static constexpr const char *WREN = "7001";

	static SocialNetwork &Hire();

	// Both answer in the next frame: first the listeners, then the callback.
	void Login(engine::Callback<> success, engine::Callback<bool> failure) override;
	void Logout(engine::Callback<> success, engine::Callback<> failure) override;
	void AddListener(FacebookEvent event, engine::Callback<> listener) override { events[event].Add(listener); }
	void RemoveListener(FacebookEvent event, const engine::Callback<> &listener) override {
		events[event].Remove(listener);
	}
	void UpdateFBScore() override { events[FacebookEvent::SCORE_UPDATE].Fire(); }
	std::string GetCurrentAccessToken() override;

	// These two do at once what a login and a logout end with.
	void LogIn();
	void LogOut();

	std::string account = WREN;
	bool refusesLogin = false;
	// The token is then one that no service accepts.
	bool hasFalseToken = false;
	std::map<FacebookEvent, engine::Event<>> events;
};

// A friend facade that answers the three requests about the player's account, in the next frame.
class FriendFacade final : public HwNakamaFriendService {
public:
	static FriendFacade &Hire();
	FriendFacade() : HwNakamaFriendService(nullptr) {}
	void Start() override {}

	void LinkFacebook(engine::Callback<bool> callback) override { Answer("LinkFacebook", callback); }
	void SetAsSecondaryDevice(const std::string &friendTag, engine::Callback<bool> callback) override {
		Answer("SetAsSecondaryDevice " + friendTag, callback);
	}
	void HijackFacebookLink(engine::Callback<bool> callback) override { Answer("HijackFacebookLink", callback); }

	// With none it keeps silent, and a test may call `unanswered` later.
	std::optional<bool> answer = true;
	engine::Callback<bool> unanswered;
	// The requests so far, such as "LinkFacebook" and "SetAsSecondaryDevice TAG".
	std::vector<std::string> requests;

private:
	void Answer(const std::string &request, engine::Callback<bool> callback);
};
