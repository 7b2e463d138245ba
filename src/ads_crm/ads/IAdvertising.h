#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "framework/IService.h"

#include <any>
#include <map>
#include <memory>
#include <string>

class IAnalyticsService;

// What happens to an ad.
enum class AdEvent {
	INITIALIZED,
	INTERSTITIAL_LOADED,
	INTERSTITIAL_SHOWN,
	INTERSTITIAL_DISMISSED,
	INTERSTITIAL_FAILED,
	INTERSTITIAL_EXPIRED,
	INTERSTITIAL_CLICKED,
	BANNER_SHOWN,
	BANNER_DISMISSED,
	BANNER_FAILED,
	BANNER_CLICKED,
	BANNER_VISIBILITY_CHANGED,
	REWARDED_LOADED,
	REWARDED_SHOWN,
	REWARDED_DISMISSED,
	REWARDED_FAILED,
	REWARDED_FAILED_TO_PLAY,
	REWARDED_REWARD_RECEIVED,
	REWARDED_EXPIRED,
	REWARDED_CLICKED
};
ENUM_NAMES(AdEvent, INITIALIZED, INTERSTITIAL_LOADED, INTERSTITIAL_SHOWN, INTERSTITIAL_DISMISSED, INTERSTITIAL_FAILED,
		   INTERSTITIAL_EXPIRED, INTERSTITIAL_CLICKED, BANNER_SHOWN, BANNER_DISMISSED, BANNER_FAILED, BANNER_CLICKED,
		   BANNER_VISIBILITY_CHANGED, REWARDED_LOADED, REWARDED_SHOWN, REWARDED_DISMISSED, REWARDED_FAILED,
		   REWARDED_FAILED_TO_PLAY, REWARDED_REWARD_RECEIVED, REWARDED_EXPIRED, REWARDED_CLICKED)

// Where on the screen a banner lies.
enum class BannerPosition { TopLeft, TopCenter, TopRight, Centered, BottomLeft, BottomCenter, BottomRight };
ENUM_NAMES(BannerPosition, TopLeft, TopCenter, TopRight, Centered, BottomLeft, BottomCenter, BottomRight)

// The format of an ad.
enum class AdType { UNKOWN, BANNER, INTERSTITIAL, REWARDED_VIDEO };
ENUM_NAMES(AdType, UNKOWN, BANNER, INTERSTITIAL, REWARDED_VIDEO)

// Phones and tablets have ad units of their own.
enum class AdDeviceType { MOBILE, TABLET };
ENUM_NAMES(AdDeviceType, MOBILE, TABLET)

// One unit of an ad network, and the placement that it serves on one type of device.
struct AdUnitInfo {
	AdDeviceType deviceType = AdDeviceType::MOBILE;
	// The placement's name in the game.
	std::string infoId;
	// An empty id leaves the placement without ads.
	std::string adUnitId;
	AdType adType = AdType::UNKOWN;
};

// Tells a listener which ad an event is about, and which network served it. Some adapters fire events without one.
struct AdEventData {
	using NetworkData = std::map<std::string, std::any>;

	AdEventData() = default;
	AdEventData(AdUnitInfo adUnitInfo, std::string networkName, NetworkData networkData)
		: adUnitInfo(std::move(adUnitInfo)), networkName(std::move(networkName)), networkData(std::move(networkData)) {}
	virtual ~AdEventData() = default;

	AdUnitInfo adUnitInfo;
	std::string networkName;
	NetworkData networkData;
};

// An event that tells of a failure. The text may be empty.
struct AdErrorEventData final : AdEventData {
	AdErrorEventData() = default;
	AdErrorEventData(const AdUnitInfo &unit, const std::string &network, const NetworkData &data,
					 std::string errorString)
		: AdEventData(unit, network, data), errorString(std::move(errorString)) {}

	std::string errorString;
};

// A banner has loaded, and has this size.
struct AdBannerShownEventData final : AdEventData {
	AdBannerShownEventData() = default;
	AdBannerShownEventData(const AdUnitInfo &unit, const std::string &network, const NetworkData &data, float width = 0,
						   float height = 0)
		: AdEventData(unit, network, data), width(width), height(height) {}

	float width = 0;
	float height = 0;
};

// A banner can be seen from now on, or no longer.
struct AdEventVisibilityData final : AdEventData {
	AdEventVisibilityData() = default;
	AdEventVisibilityData(const AdUnitInfo &unit, bool visibility, const std::string &network, const NetworkData &data)
		: AdEventData(unit, network, data), visibility(visibility) {}

	bool visibility = false;
};

// The player has earned the reward for a video.
struct RewardReceivedEventData final : AdEventData {
	RewardReceivedEventData() = default;
	RewardReceivedEventData(const AdUnitInfo &unit, const std::string &network, const NetworkData &data,
							std::string currencyType, float amount = 0)
		: AdEventData(unit, network, data), currencyType(std::move(currencyType)), amount(amount) {}

	std::string currencyType;
	float amount = 0;
};

using AdListener = engine::Callback<AdEvent, std::shared_ptr<const AdEventData>>;

// The service that shows ads. The game asks by its own names of placements, such as "REWARDED_VID", and hears of what
// happens later through events.
class IAdvertising : public IProvider, public IHasOPDependency<IAnalyticsService> {
public:
	virtual bool IsBannerShown() = 0;
	virtual void ShowBanner() = 0;
	virtual void HideBanner() = 0;
	virtual void SetBannerPosition(BannerPosition position) = 0;
	virtual void ShowInterstitial(const std::string &placement, bool reloadAfterDismiss) = 0;
	virtual void PrepareInterstitial(const std::string &placement) = 0;
	virtual bool IsInterstitialLoaded(const std::string &placement) = 0;
	virtual bool IsInterstitialLoading(const std::string &placement) = 0;
	virtual bool CanShowInterstitial(const std::string &placement) = 0;
	virtual void EnableRewardedVideo() = 0;
	virtual void PrepareRewardedVideo(const std::string &placement) = 0;
	virtual void ShowRewardedVideo(const std::string &placement, bool reloadAfterDismiss) = 0;
	virtual bool IsRewardedVideoLoaded(const std::string &placement) = 0;
	virtual bool IsRewardedVideoLoading(const std::string &placement) = 0;
	virtual bool CanShowRewardedVideo(const std::string &placement) = 0;
	virtual void ResetListeners() = 0;
	virtual void AddListener(AdEvent event, AdListener callback, bool singleFire = false) = 0;
	virtual void RemoveListener(AdEvent event, const AdListener &callback) = 0;
};
