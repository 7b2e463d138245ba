#pragma once

#include "framework/AbstractService.h"
#include "social/ISocialModuleFriendService.h"

#include <memory>

class HwNakamaSessionApi;

// Switched off so far: the player has no profile, and no friends.
class HwNakamaFriendService final : public AbstractService, public ISocialModuleFriendService {
public:
	explicit HwNakamaFriendService(std::shared_ptr<HwNakamaSessionApi>) {}

	bool IsAuthenticated() override { return false; }
	void Authenticate(engine::Callback<bool>) override {}
	bool IsSocialModuleEnabled() override { return false; }
	bool HasCampProfileBeenSet() override { return false; }
	std::shared_ptr<HwUserModel> GetMyUserModel() override { return nullptr; }
	void SetUserStats(int, int, int, int, const std::string &, engine::Callback<>, engine::Callback<>) override {}
	int GetRequestCount() override { return 0; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
