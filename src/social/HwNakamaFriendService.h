/*
 * Answers for the friend features while they are off. Queries pass the feature's name to NotBuilt
 * and then give the emptiest answer: false, 0 or null. Calls that take callbacks drop them, so
 * control never comes back to the caller that way.
 */
#pragma once

#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "social/ISocialModuleFriendService.h"

#include <memory>

class HwNakamaSessionApi;

// Switched off so far: the player has no profile, and no friends.
class HwNakamaFriendService : public AbstractService, public ISocialModuleFriendService {
public:
	explicit HwNakamaFriendService(std::shared_ptr<HwNakamaSessionApi>) { NotBuilt("friends"); }

	// False here also stands for "not known": no session is asked.
	bool IsAuthenticated() override {
		NotBuilt("friends");
		return false;
	}
	void Authenticate(engine::Callback<bool>) override { NotBuilt("friends"); }
	// This edition ties no accounts together, so these three never call back.
	void LinkFacebook(engine::Callback<bool>) override {}
	void SetAsSecondaryDevice(const std::string &, engine::Callback<bool>) override {}
	void HijackFacebookLink(engine::Callback<bool>) override {}
	bool IsSocialModuleEnabled() override {
		NotBuilt("friends");
		return false;
	}
	bool HasCampProfileBeenSet() override {
		NotBuilt("friends");
		return false;
	}
	// Callers have to check for null before they read the player's figures.
	std::shared_ptr<HwUserModel> GetMyUserModel() override {
		NotBuilt("friends");
		return nullptr;
	}
	// Neither callback is kept, so no caller may hold a screen open until one of them runs.
	void SetUserStats(int, int, int, int, const std::string &, engine::Callback<>, engine::Callback<>) override {
		NotBuilt("friends");
	}
	int GetRequestCount() override {
		NotBuilt("friends");
		return 0;
	}
	void Awake() override { NotBuilt("friends"); }
	void Start() override { NotBuilt("friends"); }
	void Destroy() override { NotBuilt("friends"); }
};
