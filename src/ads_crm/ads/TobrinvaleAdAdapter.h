#pragma once

#include "ads_crm/ads/IAdvertising.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// Has no ads yet.
class TobrinvaleAdAdapter final : public AbstractService, public IAdvertising {
public:
	bool IsBannerShown() override {
		NotBuilt("videos");
		return false;
	}
	void ShowBanner() override { NotBuilt("videos"); }
	void HideBanner() override { NotBuilt("videos"); }
	void SetBannerPosition(BannerPosition) override { NotBuilt("videos"); }
	void ShowInterstitial(const std::string &, bool) override { NotBuilt("videos"); }
	void PrepareInterstitial(const std::string &) override { NotBuilt("videos"); }
	bool IsInterstitialLoaded(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	bool IsInterstitialLoading(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	bool CanShowInterstitial(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	void EnableRewardedVideo() override { NotBuilt("videos"); }
	void PrepareRewardedVideo(const std::string &) override { NotBuilt("videos"); }
	void ShowRewardedVideo(const std::string &, bool) override { NotBuilt("videos"); }
	bool IsRewardedVideoLoaded(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	bool IsRewardedVideoLoading(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	bool CanShowRewardedVideo(const std::string &) override {
		NotBuilt("videos");
		return false;
	}
	void ResetListeners() override { NotBuilt("videos"); }
	void AddListener(AdEvent, AdListener, bool) override { NotBuilt("videos"); }
	void RemoveListener(AdEvent, const AdListener &) override { NotBuilt("videos"); }
	void RegisterProvider(IAnalyticsService *) override { NotBuilt("videos"); }
	void Awake() override { NotBuilt("videos"); }
	void Start() override { NotBuilt("videos"); }
	void Destroy() override { NotBuilt("videos"); }
};
