#pragma once

#include "engine/core/Callback.h"

#include <string>

// One network of rewarded videos, as the TobrinvaleAdManager uses it. Its listeners point back at it, so it lives as
// long as the process.
class AdInterface {
public:
	// Takes the result of a show: whether the reward is earned, and the network's word for what happened.
	using Result = engine::Callback<bool, const std::string &>;

	virtual ~AdInterface() = default;
	virtual bool IsRewardedVideoLoaded() const = 0;
	virtual void LoadRewardedVideoAd(const std::string &codeId, const std::string &userId) = 0;
	virtual void ShowRewardVideoAd(const std::string &codeId, const std::string &userId, Result callback) = 0;
	// The last show's callback stays until the next show, so it also hears of loads that fail later.
	void MessageRet(bool success, const std::string &message) const { _callback(success, message); }

protected:
	Result _callback;
};
