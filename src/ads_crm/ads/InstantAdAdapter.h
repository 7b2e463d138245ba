#pragma once

#include "ads_crm/ads/AdListeners.h"

// What the regional adapter and the dummy have in common. Neither has banners or interstitials, so both answer each
// such request at once as if it had succeeded. Their events come without a record.
class InstantAdAdapter : public IAdvertising {
public:
	bool IsBannerShown() override { return true; }
	void ShowBanner() override;
	void HideBanner() override;
	void SetBannerPosition(BannerPosition position) override;
	void ShowInterstitial(const std::string &placement, bool reloadAfterDismiss) override;
	void PrepareInterstitial(const std::string &placement) override;
	bool IsInterstitialLoaded(const std::string &) override { return true; }
	bool IsInterstitialLoading(const std::string &) override { return false; }
	bool CanShowInterstitial(const std::string &) override { return true; }
	void EnableRewardedVideo() override { Log("Enabling rewarded video!"); }
	bool IsRewardedVideoLoading(const std::string &) override { return false; }
	bool CanShowRewardedVideo(const std::string &) override { return true; }
	void ResetListeners() override { m_listeners.Reset(); }
	void AddListener(AdEvent event, AdListener callback, bool singleFire = false) override;
	void RemoveListener(AdEvent event, const AdListener &callback) override { m_listeners.Remove(event, callback); }

	void Start() override { ResetListeners(); }
	// These adapters hold nothing that would have to be prepared, released or adjusted to a setting.
	void Awake() override {}
	void Destroy() override {}
	void OnAdSettingChange() {}

protected:
	explicit InstantAdAdapter(std::string prefix) : _prefix(std::move(prefix)) {}
	void Log(const std::string &text) const;

	const std::string _prefix;
	AdListeners m_listeners;
};
