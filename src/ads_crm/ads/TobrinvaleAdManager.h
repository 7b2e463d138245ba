#pragma once

#include "ads_crm/ads/GDTUnionAd.h"
#include "ads_crm/ads/TTUnionAd.h"

// Owns a back end for each of the two regional networks, and passes requests on to the current one. It is made at the
// first request for a video, which thereby starts the second network too.
class TobrinvaleAdManager {
public:
	using cbFunc = AdInterface::Result;

	// The numbers of the back ends.
	static constexpr int FIRST_NETWORK = 1;
	static constexpr int SECOND_NETWORK = 2;

	static TobrinvaleAdManager &getInstance();

	bool IsRewardedVideoLoaded() const { return ad->IsRewardedVideoLoaded(); }
	// Does nothing on a device without the networks' kits.
	void loadRewardedVideoAd(const std::string &codeId, const std::string &userId);
	void showRewardVideoAd(const std::string &codeId, const std::string &userId, cbFunc callback);
	// Leaves the current back end as it is. An unknown number means the first network.
	void showRewardVideoAdByType(int type, const std::string &codeId, const std::string &userId, cbFunc callback);
	// An unknown number changes nothing.
	void switchAd(int type);
	int getType() const { return ad == &adGDT ? SECOND_NETWORK : FIRST_NETWORK; }

private:
	TobrinvaleAdManager() = default;
	AdInterface &BackEnd(int type);

	TTUnionAd adTT;
	GDTUnionAd adGDT;
	AdInterface *ad = &adTT;
};
