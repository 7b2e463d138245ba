#pragma once

#include "ads_crm/ads/AdInterface.h"
#include "platform/AdNetworks.h"

// The back end of the first network. It holds one loaded video until that is shown.
class TTUnionAd final : public AdInterface {
public:
	bool IsRewardedVideoLoaded() const override { return _rewardAd != nullptr; }
	void LoadRewardedVideoAd(const std::string &codeId, const std::string &userId) override;
	// Without a video it only starts a load, and the caller has to ask again.
	void ShowRewardVideoAd(const std::string &codeId, const std::string &userId, Result callback) override;

private:
	class RewardVideoListener;
	class RewardAdInteractionListener;

	void ShowHeldAd();

	std::unique_ptr<FirstAdNetwork::Loader> _adNative;
	std::shared_ptr<FirstAdNetwork::Video> _rewardAd;
};
