#pragma once

#include "ads_crm/ads/AdListeners.h"
#include "ads_crm/ads/mediation/AdUnitIDStore.h"
#include "ads_crm/ads/mediation/AdUtility.h"
#include "engine/core/Routine.h"
#include "framework/EventDispatcher.h"
#include "framework/HwLogger.h"
#include "platform/AdMediation.h"

#include <deque>
#include <functional>

// An advertising service over the ad mediation, with interstitials, rewarded videos and one banner. It holds requests
// back until the mediation has started, tells it the player's consent, and knows of each placement whether its ad is
// loading or loaded. This edition neither registers it nor starts the mediation.
//
// An info id is the game's name of a placement. In test mode flags, logs and events bear the test unit's name instead.
class MoPubAdapter final : public IAdvertising, public engine::Referable {
public:
	// A custom list of test units switches test mode on.
	MoPubAdapter(const std::vector<AdUnitInfo> &adUnitIds, std::string defaultBannerInfoId, bool usingRewardedVideo,
				 std::vector<std::string> interstitialsToPreload, std::vector<std::string> rewardedVideosToPreload,
				 bool testMode, const std::vector<AdUnitInfo> &customTestIdList, bool hideBannerWhenInterstitialShown);
	~MoPubAdapter() override { Destroy(); }

	void Awake() override;
	void Destroy() override;
	// Whoever starts the mediation also loads its plug-ins.
	void Start() override {}
	void LoadMoPubPlugins() {}
	void RegisterProvider(IAnalyticsService *provider) override { _adUtility.RegisterProvider(provider); }
	void SetExtraAnalyticParameters(AnalyticsParameters parameters);

	bool IsBannerShown() override;
	void ShowBanner() override;
	void HideBanner() override;
	void DestroyBanner();
	// The position counts from the next banner on.
	void SetBannerPosition(BannerPosition position) override;

	// An ad that isn't loaded is asked for instead, and the caller has to try again.
	void ShowInterstitial(const std::string &infoId, bool reloadAfterDismiss) override;
	void PrepareInterstitial(const std::string &infoId) override;
	// Forgets the loaded interstitial, as a dismissal does.
	void ResetInterstitial(const std::string &infoId);
	bool IsInterstitialLoaded(const std::string &infoId) override;
	bool IsInterstitialLoading(const std::string &infoId) override;
	bool CanShowInterstitial(const std::string &infoId) override { return _adsEnabled && IsInterstitialLoaded(infoId); }

	void EnableRewardedVideo() override;
	void PrepareRewardedVideo(const std::string &infoId) override;
	void ShowRewardedVideo(const std::string &infoId, bool reloadAfterDismiss) override;
	bool IsRewardedVideoLoaded(const std::string &infoId) override;
	bool IsRewardedVideoLoading(const std::string &infoId) override;
	// The network sets no limit of its own. Whether a video is at hand is for IsRewardedVideoLoaded to say.
	bool CanShowRewardedVideo(const std::string &) override { return true; }

	void ResetListeners() override { m_listeners.Reset(); }
	// A listener that is added twice is called once.
	void AddListener(AdEvent event, AdListener callback, bool singleFire = false) override;
	void RemoveListener(AdEvent event, const AdListener &callback) override { m_listeners.Remove(event, callback); }

	bool HideBannerWhenInterstitialShown() const { return _hideBannerWhenInterstitialShown; }
	void SetHideBannerWhenInterstitialShown(bool value);
	// While ads are disabled, neither banner nor interstitial is shown. Rewarded videos still are.
	bool AdsEnabled() const { return _adsEnabled; }
	void SetAdsEnabled(bool value) { _adsEnabled = value; }
	bool TestMode() const { return _adUnitIdStore.GetTestMode(); }
	void SetTestMode(bool value) { _adUnitIdStore.SetTestMode(value); }
	void SetCustomTestModeIdList(const std::vector<AdUnitInfo> &list) { _adUnitIdStore.SetCustomTestModeIdList(list); }
	void RestoreTestModeIdList() { _adUnitIdStore.RestoreTestModeIdList(); }

	// Calls the action after so many seconds of game time.
	static engine::Routine DelayedCall(float seconds, engine::Callback<> action);

	bool RewardedVideosInitialized = false;
	// The info id of the banner's placement.
	std::string ActiveBannerType;

private:
	using Notice = AdMediation::Notice;
	using Handler = void (MoPubAdapter::*)(const AdUnitInfo &unit, const Notice &notice);
	using BannerCommand = void (MoPubAdapter::*)();
	using Flags = std::map<std::string, bool>;

	// The start
	void Subscribe(AdMediation::Notification notification, engine::Callback<const Notice &> listener);
	void OnSdkInitialized(const Notice &notice);
	void OnConsentStatusChanged(const std::string &event, const EventDispatcher::EventPayload &payload);
	bool notifyConsentStatusChange();
	void finishSdkInitialization();
	// Queues the request and answers true while the mediation isn't ready.
	bool IsDeferred(const std::string &operation, std::function<void()> request);

	// What all formats use
	std::optional<AdUnitInfo> GetAdUnitInfo(const std::string &infoId) const;
	std::string GetAbsoluteInfoId(const std::string &infoId) const;
	bool IsSet(const Flags &flags, const std::string &infoId) const;
	void FireListeners(AdEvent event, const std::shared_ptr<const AdEventData> &data);
	void FireListeners(AdEvent event, const AdUnitInfo &unit, const Notice &notice);
	void FireError(AdEvent event, const AdUnitInfo &unit, const Notice &notice, const std::string &error = {});
	void Track(const std::string &type, const AdUnitInfo &unit, const Notice &notice) const;
	// The action is dropped when the adapter has gone meanwhile.
	void CallInASecond(std::function<void()> action);

	// The banner
	void RunBannerCommands(std::initializer_list<BannerCommand> more = {});
	void HideBannerForInterstitial();
	void CreateMoPubBanner();
	void ShowMoPubBanner();
	void HideMoPubBanner();
	void DestroyMoPubBanner();
	void BannerReady(const AdUnitInfo &unit, const Notice &notice);
	void BannerFailed(const AdUnitInfo &unit, const Notice &notice);
	void BannerCollapsed(const AdUnitInfo &unit, const Notice &notice);
	void BannerClicked(const AdUnitInfo &unit, const Notice &notice);
	void BannerVisibilityChanged(const AdUnitInfo &unit, const Notice &notice);

	// Interstitials
	void DropInterstitial(const std::string &key);
	void InterstitialReady(const AdUnitInfo &unit, const Notice &notice);
	void InterstitialDismissed(const AdUnitInfo &unit, const Notice &notice);
	void InterstitialFailed(const AdUnitInfo &unit, const Notice &notice);
	void InterstitialShown(const AdUnitInfo &unit, const Notice &notice);
	void InterstitialExpired(const AdUnitInfo &unit, const Notice &notice);
	void InterstitialClicked(const AdUnitInfo &unit, const Notice &notice);

	// Rewarded videos
	std::optional<AdUnitInfo> GetRewardedUnit(const std::string &infoId);
	void OnRewardedVideoFailedToPlay(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedVideoFailed(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedVideoReady(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedVideoClosed(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedVideoShown(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedVideoReceivedReward(const AdUnitInfo &unit, const Notice &notice);
	void OnRewardedExpired(const AdUnitInfo &unit, const Notice &notice);

	AdUtility _adUtility;
	AdUnitIDStore _adUnitIdStore;
	LogWriter _logWriter = HwLogger::GetLogWriter("Hollowmir.MoPub.Adapter");
	AdListeners m_listeners;
	std::vector<std::pair<AdMediation::Notification, engine::ListenerHandle>> m_subscriptions;
	bool _adsEnabled = true;
	bool _sdkReady = false;
	std::deque<std::function<void()>> _lateCommandQueue;

	AdMediation::AdPosition bannerPosition = AdMediation::AdPosition::TopCenter;
	bool _bannerExists = false;
	// What the banner was told last, whether it is there or not.
	bool _bannerVisible = false;
	// The commands wait while a new banner is loading.
	bool _bannerLock = false;
	std::deque<BannerCommand> _bannerCommandQueue;
	bool _hideBannerWhenInterstitialShown;
	bool _bannerHiddenForInterstitial = false;

	std::vector<std::string> _interstitialsToPreload;
	Flags _interstitialLoaded;
	Flags _interstitialLoading;
	bool _isInterstitialShown = false;
	bool _loadInterstitialOnDismissed = false;

	bool _rewardedVideosEnabled;
	std::vector<std::string> _rewardedVideosToPreload;
	Flags _rewardedVideoLoaded;
	Flags _rewardedVideoLoading;
	bool _loadRewardedVideoOnDismissed = false;
};
