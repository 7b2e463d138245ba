#pragma once

#include "ads_crm/ads/AdInterface.h"
#include "platform/AdNetworks.h"

// The back end of the second network. It loads a video when one is to be shown, and shows it as soon as it is there.
class GDTUnionAd final : public AdInterface {
public:
	// Starts the network, and tries once more when that fails.
	GDTUnionAd();

	// A video that is still loading counts too.
	bool IsRewardedVideoLoaded() const override { return rewardVideoAd != nullptr; }
	// Nothing is loaded ahead, for the video would be shown unasked.
	void LoadRewardedVideoAd(const std::string &, const std::string &) override {}
	void ShowRewardVideoAd(const std::string &codeId, const std::string &userId, Result callback) override;

	bool hasInit = false;
	bool volumeOn = true;

private:
	class RewardVideoADListener;

	void LoadRewardVideoAd(const std::string &placementId);
	void ShowLoadedAd();

	std::string appId;
	std::shared_ptr<SecondAdNetwork::Video> rewardVideoAd;
	bool isLoaded = false;
};
