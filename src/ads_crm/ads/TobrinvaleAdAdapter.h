#pragma once

#include "ads_crm/ads/InstantAdAdapter.h"

// The advertising service of this edition: rewarded videos from the regional networks, through the TobrinvaleAdManager.
// There is one kind of video, so the name of the placement is ignored. It never says that a video is loading or has
// loaded; whoever wants to know asks IsRewardedVideoLoaded.
class TobrinvaleAdAdapter final : public InstantAdAdapter, public engine::Referable {
public:
	TobrinvaleAdAdapter() : InstantAdAdapter("[TobrinvaleAdAdapter] ") {}

	void PrepareRewardedVideo(const std::string &placement) override;
	// A network may report several successes for one video, and each of them fires the reward's event.
	void ShowRewardedVideo(const std::string &placement, bool reloadAfterDismiss) override;
	bool IsRewardedVideoLoaded(const std::string &placement) override;
	// This adapter sends no analytics.
	void RegisterProvider(IAnalyticsService *) override {}
};
