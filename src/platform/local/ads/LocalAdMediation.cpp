// This machine's form of the ad mediation.

#include "engine/text/Numbers.h"
#include "platform/local/ads/LocalAds.h"

#include <set>

using namespace LocalAds;

namespace AdMediation {

namespace {

// Turns true when the posted answer to Initialize runs, not during the call itself.
bool s_isInitialized = false;
std::set<std::string> s_shownBanners;
ConsentStatus s_consent = ConsentStatus::Unknown;
// Set once a load has succeeded, and used up by the next ShowConsentDialog.
bool s_isConsentDialogLoaded = false;

Notice About(const std::string &adUnitId) {
	return {.adUnitId = adUnitId, .networkName = "local"};
}

// Both answers are prepared now and copied into the callbacks, as they run in a later frame. The
// refusal starts again from the ad unit alone, so a failed banner reports no size.
void Load(Notice loaded, Notification success, Notification failure) {
	Notice refused = About(loaded.adUnitId);
	refused.error = "No ad is to be had.";
	AnswerLoad([=] { On(success).Fire(loaded); }, [=] { On(failure).Fire(refused); });
}

// Posts one notification for each step, so listeners hear them in the order of the list, all with
// the same notice.
void Play(const Notice &notice, std::initializer_list<Notification> steps) {
	if (!manner.holdsShows)
		for (Notification step : steps)
			Post(step, notice);
}

// The new status is stored before the capture calls CanCollectPersonalInfo, so listeners get the
// answer that belongs to it. Going from Unknown to Consented posts (Unknown, Consented, true);
// granting again posts nothing.
void SetConsent(ConsentStatus status) {
	ConsentStatus before = std::exchange(s_consent, status);
	if (before != status)
		Post([=, canCollect = CanCollectPersonalInfo()] { OnConsentStatusChanged.Fire(before, status, canCollect); });
}

} // namespace

// An event comes into being when it is first asked for. A map doesn't move its elements, so the
// reference stays good while others are added.
engine::Event<const Notice &> &On(Notification notification) {
	static std::map<Notification, engine::Event<const Notice &>> events;
	return events[notification];
}

void Initialize(const std::string &anyAdUnitId) {
	Note("mediation.Initialize", {anyAdUnitId});
	Post([anyAdUnitId] {
		// The flag goes first, so that a listener of SdkInitialized already finds IsSdkInitialized
		// true.
		s_isInitialized = true;
		On(Notification::SdkInitialized).Fire({.adUnitId = anyAdUnitId});
	});
}

bool IsSdkInitialized() {
	return s_isInitialized;
}

void RequestInterstitial(const std::string &adUnitId, const Targeting &targeting) {
	Note("mediation.RequestInterstitial", {adUnitId, targeting.keywords, targeting.userDataKeywords});
	Load(About(adUnitId), Notification::InterstitialLoaded, Notification::InterstitialFailed);
}

void ShowInterstitial(const std::string &adUnitId) {
	Note("mediation.ShowInterstitial", {adUnitId});
	Play(About(adUnitId), {Notification::InterstitialShown, Notification::InterstitialDismissed});
}

void RequestRewardedVideo(const std::string &adUnitId, const Targeting &targeting) {
	Note("mediation.RequestRewardedVideo",
		 {adUnitId, targeting.keywords, targeting.userDataKeywords, engine::ToText(targeting.latitude),
		  engine::ToText(targeting.longitude), targeting.customerId});
	Load(About(adUnitId), Notification::RewardedVideoLoaded, Notification::RewardedVideoFailed);
}

void ShowRewardedVideo(const std::string &adUnitId) {
	Note("mediation.ShowRewardedVideo", {adUnitId});
	Notice notice = About(adUnitId);
	notice.currencyType = "reward";
	notice.amount = 1;
	Play(notice, {Notification::RewardedVideoShown, Notification::RewardedVideoReceivedReward,
				  Notification::RewardedVideoClosed});
}

void CreateBanner(const std::string &adUnitId, AdPosition position) {
	Note("mediation.CreateBanner", {adUnitId, engine::ToText(position)});
	Notice loaded = About(adUnitId);
	loaded.width = 320;
	loaded.height = 50;
	Load(loaded, Notification::BannerLoaded, Notification::BannerFailed);
}

void ShowBanner(const std::string &adUnitId, bool isShown) {
	Note(isShown ? "mediation.ShowBanner" : "mediation.HideBanner", {adUnitId});
	// Both branches tell whether the set really changed, so showing a banner twice, or hiding one
	// that isn't shown, is noted but posts nothing.
	bool hasChanged = isShown ? s_shownBanners.insert(adUnitId).second : s_shownBanners.erase(adUnitId) > 0;
	if (hasChanged)
		Post(Notification::BannerVisibilityChanged, {.adUnitId = adUnitId, .isVisible = isShown});
}

void DestroyBanner(const std::string &adUnitId) {
	Note("mediation.DestroyBanner", {adUnitId});
	// No visibility change is posted here. Showing the same ad unit later counts as a change
	// again.
	s_shownBanners.erase(adUnitId);
}

bool IsBannerShown(const std::string &adUnitId) {
	return s_shownBanners.contains(adUnitId);
}

// ---- Consent ----

std::optional<bool> IsGdprApplicable() {
	return manner.isGdprApplicable;
}

bool CanCollectPersonalInfo() {
	// The setting can be empty, and an empty optional equals neither false nor true. While the
	// status is Unknown, an empty setting therefore forbids collecting here and also asks for no
	// dialog in ShouldShowConsentDialog.
	return s_consent == ConsentStatus::Consented ||
		   (s_consent == ConsentStatus::Unknown && IsGdprApplicable() == false);
}

ConsentStatus CurrentConsentStatus() {
	return s_consent;
}

bool IsConsentDialogLoaded() {
	return s_isConsentDialogLoaded;
}

bool ShouldShowConsentDialog() {
	return s_consent == ConsentStatus::Unknown && IsGdprApplicable() == true;
}

void LoadConsentDialog() {
	Note("mediation.LoadConsentDialog");
	AnswerLoad(
		[] {
			// Set before the event, so that a listener can show the dialog at once.
			s_isConsentDialogLoaded = true;
			OnConsentDialogLoaded.Fire();
		},
		[] { OnConsentDialogFailed.Fire("The dialog is not to be had."); });
}

void ShowConsentDialog() {
	Note("mediation.ShowConsentDialog");
	// One load serves one showing: a second call without a new load posts nothing.
	if (std::exchange(s_isConsentDialogLoaded, false))
		Post([] { OnConsentDialogShown.Fire(); });
}

void GrantConsent() {
	Note("mediation.GrantConsent");
	SetConsent(ConsentStatus::Consented);
}

void RevokeConsent() {
	Note("mediation.RevokeConsent");
	SetConsent(ConsentStatus::Denied);
}

} // namespace AdMediation
