#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"

#include <any>
#include <map>
#include <optional>
#include <string>

// The port to the ad mediation, which serves banners, interstitials and rewarded videos from many networks and keeps
// its own record of the player's consent. Ads are named by the id of their unit. Its notifications come in a later
// frame, on the main thread.
namespace AdMediation {

// ---- Ads ----

enum class AdPosition { TopLeft, TopCenter, TopRight, Centered, BottomLeft, BottomCenter, BottomRight };
ENUM_NAMES(AdPosition, TopLeft, TopCenter, TopRight, Centered, BottomLeft, BottomCenter, BottomRight)

// As a latitude or a longitude, it says that the player's place is unknown.
inline constexpr double NO_LOCATION = 99999;

// What helps the mediation to choose an ad.
struct Targeting {
	std::string keywords;
	std::string userDataKeywords;
	double latitude = NO_LOCATION;
	double longitude = NO_LOCATION;
	std::string customerId;
};

void Initialize(const std::string &anyAdUnitId);
bool IsSdkInitialized();
void RequestInterstitial(const std::string &adUnitId, const Targeting &targeting = {});
void ShowInterstitial(const std::string &adUnitId);
void RequestRewardedVideo(const std::string &adUnitId, const Targeting &targeting = {});
void ShowRewardedVideo(const std::string &adUnitId);
void CreateBanner(const std::string &adUnitId, AdPosition position);
void ShowBanner(const std::string &adUnitId, bool isShown);
void DestroyBanner(const std::string &adUnitId);
bool IsBannerShown(const std::string &adUnitId);

// A notification about an ad. Each kind fills the fields that it has something to say in.
struct Notice {
	std::string adUnitId;
	std::string networkName;
	std::map<std::string, std::any> networkData;
	// Why an interstitial or a video failed.
	std::string error;
	// The size of a banner that has loaded, and whether a banner can be seen now.
	float width = 0;
	float height = 0;
	bool isVisible = false;
	// The reward for a video.
	std::string currencyType;
	float amount = 0;
};

enum class Notification {
	SdkInitialized,
	BannerLoaded,
	BannerFailed,
	BannerCollapsed,
	BannerClicked,
	BannerExpanded,
	BannerVisibilityChanged,
	InterstitialLoaded,
	InterstitialDismissed,
	InterstitialFailed,
	InterstitialShown,
	InterstitialExpired,
	InterstitialClicked,
	RewardedVideoFailedToPlay,
	RewardedVideoFailed,
	RewardedVideoLoaded,
	RewardedVideoClosed,
	RewardedVideoShown,
	RewardedVideoReceivedReward,
	RewardedVideoExpired
};

engine::Event<const Notice &> &On(Notification notification);

// ---- Consent ----

// The mediation's own view. The player's answer to the game is the ConsentStatus outside this namespace.
enum class ConsentStatus { Unknown, Denied, DoNotTrack, PotentialWhitelist, Consented };
ENUM_NAMES(ConsentStatus, Unknown, Denied, DoNotTrack, PotentialWhitelist, Consented)

// Gives none while the mediation hasn't found out.
std::optional<bool> IsGdprApplicable();
bool CanCollectPersonalInfo();
ConsentStatus CurrentConsentStatus();
bool IsConsentDialogLoaded();
bool ShouldShowConsentDialog();
void LoadConsentDialog();
void ShowConsentDialog();
void GrantConsent();
void RevokeConsent();

// It brings the old status, the new one, and whether personal information may be collected now.
inline engine::Event<ConsentStatus, ConsentStatus, bool> OnConsentStatusChanged;
inline engine::Event<> OnConsentDialogLoaded;
inline engine::Event<const std::string &> OnConsentDialogFailed;
inline engine::Event<> OnConsentDialogShown;

} // namespace AdMediation
