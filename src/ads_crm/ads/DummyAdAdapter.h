#pragma once

#include "ads_crm/ads/InstantAdAdapter.h"

// An advertising service for development, in which everything succeeds at once and without a network. The game doesn't
// register it.
class DummyAdAdapter final : public InstantAdAdapter {
public:
	DummyAdAdapter() : InstantAdAdapter("[DummyAdAdapter] ") {}

	void PrepareRewardedVideo(const std::string &) override { Log("Preparing rewarded video!"); }
	void ShowRewardedVideo(const std::string &, bool) override {
		Log("Showing rewarded video!");
		for (AdEvent event : {AdEvent::REWARDED_SHOWN, AdEvent::REWARDED_DISMISSED, AdEvent::REWARDED_REWARD_RECEIVED})
			m_listeners.Fire(event);
	}
	bool IsRewardedVideoLoaded(const std::string &) override { return true; }
	void RegisterProvider(IAnalyticsService *) override { Log("Analytics disabled for editor!"); }
};

// Keeps the place of a dummy for phones, which nobody has needed.
class DummyAndroidAdAdapter {};
