#pragma once

#include "framework/AbstractService.h"
#include "social/IFacebook.h"

// Nobody ever logs in in this edition: it answers, and calls nobody back.
class FacebookAdapterService final : public AbstractService, public IFacebook {
public:
	void Initialize() override {}
	void Login(engine::Callback<>, engine::Callback<bool>) override {}
	void Logout(engine::Callback<>, engine::Callback<>) override {}
	bool IsLoggedIn() override { return false; }
	std::optional<FBUser> GetMe() override { return std::nullopt; }
	std::optional<FBUser> GetFriend(std::string_view) override { return std::nullopt; }
	std::vector<FBUser> GetFriends() override { return {}; }
	void AddListener(FacebookEvent, engine::Callback<>) override {}
	void RemoveListener(FacebookEvent, const engine::Callback<> &) override {}
	void UpdateFBScore() override {}
	std::string GetCurrentAccessToken() override { return {}; }
	void RefreshFriends() override {}
	void SendAppRequest(const std::string &, const std::vector<std::string> &, const std::string &,
						engine::Callback<const std::vector<std::string> &>, engine::Callback<>) override {}
	void SendAppInvite(const std::string &, const std::string &, engine::Callback<>) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
