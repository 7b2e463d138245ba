/*
 * Answers the whole advertising interface without an ad: every question gets false, and every
 * command returns without effect. Listeners are dropped as they are added, so none is ever called.
 */
#pragma once

#include "ads_crm/IAdvertising.h"
#include "framework/AbstractService.h"

// Has no ads yet.
class TobrinvaleAdAdapter final : public AbstractService, public IAdvertising {
public:
	bool IsBannerShown() override { return false; }
	void ShowBanner() override {}
	void HideBanner() override {}
	void SetBannerPosition(BannerPosition) override {}
	void ShowInterstitial(const std::string &, bool) override {}
	void PrepareInterstitial(const std::string &) override {}
	bool IsInterstitialLoaded(const std::string &) override { return false; }
	bool IsInterstitialLoading(const std::string &) override { return false; }
	bool CanShowInterstitial(const std::string &) override { return false; }
	void EnableRewardedVideo() override {}
	void PrepareRewardedVideo(const std::string &) override {}
	// No event follows, neither a reward nor a failure, so code that waits for one must first ask
	// CanShowRewardedVideo, which is false for every tag.
	void ShowRewardedVideo(const std::string &, bool) override {}
	bool IsRewardedVideoLoaded(const std::string &) override { return false; }
	bool IsRewardedVideoLoading(const std::string &) override { return false; }
	bool CanShowRewardedVideo(const std::string &) override { return false; }
	void ResetListeners() override {}
	void AddListener(AdEvent, AdListener, bool) override {}
	void RemoveListener(AdEvent, const AdListener &) override {}
	void RegisterProvider(IAnalyticsService *) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
