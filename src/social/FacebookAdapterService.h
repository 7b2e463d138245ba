#pragma once

#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "social/IFacebook.h"

// Nobody ever logs in in this edition: it answers, and calls nobody back.
class FacebookAdapterService : public AbstractService, public IFacebook {
public:
	void Initialize() override { NotBuilt("cloud"); }
	void Login(engine::Callback<>, engine::Callback<bool>) override { NotBuilt("cloud"); }
	void Logout(engine::Callback<>, engine::Callback<>) override { NotBuilt("cloud"); }
	bool IsLoggedIn() override {
		NotBuilt("cloud");
		return false;
	}
	std::optional<FBUser> GetMe() override {
		NotBuilt("cloud");
		return std::nullopt;
	}
	std::optional<FBUser> GetFriend(std::string_view) override {
		NotBuilt("cloud");
		return std::nullopt;
	}
	std::vector<FBUser> GetFriends() override {
		NotBuilt("cloud");
		return {};
	}
	void AddListener(FacebookEvent, engine::Callback<>) override { NotBuilt("cloud"); }
	void RemoveListener(FacebookEvent, const engine::Callback<> &) override { NotBuilt("cloud"); }
	void UpdateFBScore() override { NotBuilt("cloud"); }
	std::string GetCurrentAccessToken() override {
		NotBuilt("cloud");
		return {};
	}
	void RefreshFriends() override { NotBuilt("cloud"); }
	void SendAppRequest(const std::string &, const std::vector<std::string> &, const std::string &,
						engine::Callback<const std::vector<std::string> &>, engine::Callback<>) override {
		NotBuilt("cloud");
	}
	void SendAppInvite(const std::string &, const std::string &, engine::Callback<>) override { NotBuilt("cloud"); }
	void Awake() override { NotBuilt("cloud"); }
	void Start() override { NotBuilt("cloud"); }
	void Destroy() override { NotBuilt("cloud"); }
};
