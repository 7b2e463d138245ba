// The adapter's life and start, and what its three formats have in common.

#include "ads_crm/ads/mediation/MoPubAdapter.h"

#include "ads_crm/ads/mediation/GDPRManager.h"
#include "compliance/data_policy/GDPRClientServiceConsts.h"
#include "compliance/data_policy/IGDPRClientService.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"

using AdMediation::Notification;
using GDPRClientServiceConsts::EVENT__CONSENT_CHANGE;

MoPubAdapter::MoPubAdapter(const std::vector<AdUnitInfo> &adUnitIds, std::string defaultBannerInfoId,
						   bool usingRewardedVideo, std::vector<std::string> interstitialsToPreload,
						   std::vector<std::string> rewardedVideosToPreload, bool testMode,
						   const std::vector<AdUnitInfo> &customTestIdList, bool hideBannerWhenInterstitialShown)
	: ActiveBannerType(std::move(defaultBannerInfoId)), _adUnitIdStore(adUnitIds, testMode),
	  _hideBannerWhenInterstitialShown(hideBannerWhenInterstitialShown),
	  _interstitialsToPreload(std::move(interstitialsToPreload)), _rewardedVideosEnabled(usingRewardedVideo),
	  _rewardedVideosToPreload(std::move(rewardedVideosToPreload)) {
	// An empty list is skipped, so that testMode alone decides the mode then.
	if (!customTestIdList.empty())
		SetCustomTestModeIdList(customTestIdList);
}

void MoPubAdapter::Awake() {
	// Pairs each notification about an ad unit with its handler. Clicked and expanded banners
	// share one, so an expansion is handled as a click.
	static constexpr std::pair<Notification, Handler> HANDLERS[] = {
		{Notification::BannerLoaded, &MoPubAdapter::BannerReady},
		{Notification::BannerFailed, &MoPubAdapter::BannerFailed},
		{Notification::BannerCollapsed, &MoPubAdapter::BannerCollapsed},
		{Notification::BannerClicked, &MoPubAdapter::BannerClicked},
		{Notification::BannerExpanded, &MoPubAdapter::BannerClicked},
		{Notification::BannerVisibilityChanged, &MoPubAdapter::BannerVisibilityChanged},
		{Notification::InterstitialLoaded, &MoPubAdapter::InterstitialReady},
		{Notification::InterstitialDismissed, &MoPubAdapter::InterstitialDismissed},
		{Notification::InterstitialFailed, &MoPubAdapter::InterstitialFailed},
		{Notification::InterstitialShown, &MoPubAdapter::InterstitialShown},
		{Notification::InterstitialExpired, &MoPubAdapter::InterstitialExpired},
		{Notification::InterstitialClicked, &MoPubAdapter::InterstitialClicked},
		{Notification::RewardedVideoFailedToPlay, &MoPubAdapter::OnRewardedVideoFailedToPlay},
		{Notification::RewardedVideoFailed, &MoPubAdapter::OnRewardedVideoFailed},
		{Notification::RewardedVideoLoaded, &MoPubAdapter::OnRewardedVideoReady},
		{Notification::RewardedVideoClosed, &MoPubAdapter::OnRewardedVideoClosed},
		{Notification::RewardedVideoShown, &MoPubAdapter::OnRewardedVideoShown},
		{Notification::RewardedVideoReceivedReward, &MoPubAdapter::OnRewardedVideoReceivedReward},
		{Notification::RewardedVideoExpired, &MoPubAdapter::OnRewardedExpired},
	};
	// Nothing carries over from an earlier life: queued commands are dropped, and a placement
	// without a flag counts as neither loaded nor loading.
	_bannerCommandQueue.clear();
	_lateCommandQueue.clear();
	for (Flags *flags : {&_interstitialLoaded, &_interstitialLoading, &_rewardedVideoLoaded, &_rewardedVideoLoading})
		flags->clear();

	EventDispatcher::AddEventListener(EVENT__CONSENT_CHANGE, {this, &MoPubAdapter::OnConsentStatusChanged});
	// This one concerns no single ad unit, so it bypasses the lookup that the table's rows go
	// through.
	Subscribe(Notification::SdkInitialized, {this, &MoPubAdapter::OnSdkInitialized});
	for (const auto &row : HANDLERS)
		Subscribe(row.first, [this, handler = row.second](const Notice &notice) {
			// Handlers get the store's record and not the bare unit id. A notice whose unit the
			// store doesn't know reaches no handler and leaves only a warning.
			if (std::optional<AdUnitInfo> unit = _adUnitIdStore.GetAdUnitInfoByAdUnitId(notice.adUnitId))
				(this->*handler)(*unit, notice);
			else
				_logWriter.Warning("The mediation speaks of an unknown ad unit: " + notice.adUnitId);
		});
	// Listeners added before Awake are lost here, so they have to be added after it.
	ResetListeners();
	_logWriter.Debug("MoPub Adapter awake!");
}

void MoPubAdapter::Subscribe(Notification notification, engine::Callback<const Notice &> listener) {
	// The handle is kept beside its notification because Destroy needs both to unsubscribe.
	m_subscriptions.emplace_back(notification, AdMediation::On(notification).Add(std::move(listener)));
}

void MoPubAdapter::Destroy() {
	// The destructor calls Destroy too, so a second call has to be harmless. No subscriptions
	// means that Awake hasn't run or that the work is done already.
	if (m_subscriptions.empty())
		return;
	// The object and method must be the same as in Awake for the listener to be found.
	EventDispatcher::RemoveEventListener(
		EVENT__CONSENT_CHANGE, EventDispatcher::EventDispatchAction(this, &MoPubAdapter::OnConsentStatusChanged));
	// The exchange empties the member before the first removal, so a further call to Destroy
	// returns at once.
	for (auto [notification, handle] : std::exchange(m_subscriptions, {}))
		AdMediation::On(notification).Remove(handle);
}

void MoPubAdapter::SetExtraAnalyticParameters(AnalyticsParameters parameters) {
	_adUtility.SetExtraAnalyticParameters(std::move(parameters));
}

// ---- The start ----

void MoPubAdapter::OnSdkInitialized(const Notice &) {
	_logWriter.Debug("MoPub SDK Initialized.");
	// Consent goes first, so that the mediation knows the player's answer before the preloads ask
	// for ads. The result is ignored: a player who hasn't answered doesn't hold up the start.
	notifyConsentStatusChange();
	finishSdkInitialization();
}

void MoPubAdapter::OnConsentStatusChanged(const std::string &, const EventDispatcher::EventPayload &) {
	// A change that comes this early isn't lost, since OnSdkInitialized reads the status afresh.
	if (!AdMediation::IsSdkInitialized())
		return;
	notifyConsentStatusChange();
	// The mediation may be running although the adapter hasn't finished its own start; the change
	// of consent then completes it.
	if (!_sdkReady)
		finishSdkInitialization();
}

// False while the player hasn't answered, for then there is nothing to tell.
bool MoPubAdapter::notifyConsentStatusChange() {
	// A short-lived manager without listeners, used only to pass the answer on. It subscribes to
	// the mediation and unsubscribes again within this call.
	GDPRManager manager;
	ConsentStatus status = HwServices::GetGDPRService()->GetConsentStatus();
	if (status != ConsentStatus::ACCEPT && status != ConsentStatus::DENY)
		return false;
	_logWriter.Debug("Notifying MoPub for Consent as " + engine::ToText(status));
	if (status == ConsentStatus::ACCEPT)
		manager.GrantConsent();
	else
		manager.RevokeConsent();
	return true;
}

void MoPubAdapter::finishSdkInitialization() {
	// Set before anything else, because IsDeferred would otherwise queue the requests made below
	// instead of letting them through.
	_sdkReady = true;
	_logWriter.Debug("MoPub Adapter initialized.");
	// Listeners hear of the start before the preloads and the queued requests run, and what they
	// ask for in response is no longer deferred.
	FireListeners(AdEvent::INITIALIZED, std::make_shared<AdEventData>());
	for (const std::string &infoId : _interstitialsToPreload)
		PrepareInterstitial(infoId);
	if (_rewardedVideosEnabled) {
		EnableRewardedVideo();
		for (const std::string &infoId : _rewardedVideosToPreload)
			PrepareRewardedVideo(infoId);
	}
	if (!_lateCommandQueue.empty())
		_logWriter.Debug("Flushing Queue for API calls.");
	// Requests run in the order in which they came, after the preloads. The queue is emptied
	// first, so the loop walks a list of its own that nothing called from it can change.
	for (const std::function<void()> &request : std::exchange(_lateCommandQueue, {}))
		request();
}

// On true the caller has to stop, for the request will run from finishSdkInitialization. On false
// the request is discarded unused and the caller carries on itself.
bool MoPubAdapter::IsDeferred(const std::string &operation, std::function<void()> request) {
	if (_sdkReady)
		return false;
	_logWriter.Debug("SDK is not ready. " + operation + "() Putting into queue.");
	_lateCommandQueue.push_back(std::move(request));
	return true;
}

// ---- What all formats use ----

std::optional<AdUnitInfo> MoPubAdapter::GetAdUnitInfo(const std::string &infoId) const {
	bool isKnown = false;
	std::optional<AdUnitInfo> unit = _adUnitIdStore.GetAdUnitInfo(infoId, isKnown);
	// A placement that is known but has an empty unit gives none without a warning; only an
	// unregistered name is reported.
	if (!unit && !isKnown)
		_logWriter.Warning("This Info Id (" + infoId + ") is not registered to AdUnitIDStore. Please check your code!");
	return unit;
}

std::string MoPubAdapter::GetAbsoluteInfoId(const std::string &infoId) const {
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(infoId);
	// In test mode the record found may bear another name than the one asked for, and flags are
	// kept under the record's name. A placement without a unit keeps the name it came with.
	return unit ? unit->infoId : infoId;
}

bool MoPubAdapter::IsSet(const Flags &flags, const std::string &infoId) const {
	// Uses find, so that asking about a placement doesn't create a flag for it. A missing flag
	// reads as false.
	auto found = flags.find(GetAbsoluteInfoId(infoId));
	return found != flags.end() && found->second;
}

void MoPubAdapter::AddListener(AdEvent event, AdListener callback, bool singleFire) {
	if (!m_listeners.Holds(event, callback, singleFire))
		m_listeners.Add(event, std::move(callback), singleFire);
}

void MoPubAdapter::FireListeners(AdEvent event, const std::shared_ptr<const AdEventData> &data) {
	_logWriter.Debug("Firing " + engine::ToText(event) + " event!");
	m_listeners.Fire(event, data);
}

void MoPubAdapter::FireListeners(AdEvent event, const AdUnitInfo &unit, const Notice &notice) {
	FireListeners(event, std::make_shared<AdEventData>(unit, notice.networkName, notice.networkData));
}

void MoPubAdapter::FireError(AdEvent event, const AdUnitInfo &unit, const Notice &notice, const std::string &error) {
	FireListeners(event, std::make_shared<AdErrorEventData>(unit, notice.networkName, notice.networkData, error));
}

void MoPubAdapter::Track(const std::string &type, const AdUnitInfo &unit, const Notice &notice) const {
	// The info id is what goes into the event's ad_unit_id, so analytics sees the placement's name
	// there.
	_adUtility.TrackAdEvent(type, unit.infoId, notice.networkName, notice.networkData);
}

engine::Routine MoPubAdapter::DelayedCall(float seconds, engine::Callback<> action) {
	// The action is a parameter by value, so it lives in the coroutine's own frame and outlasts
	// the caller during the wait.
	co_await engine::Seconds{seconds};
	action();
}

void MoPubAdapter::CallInASecond(std::function<void()> action) {
	// The reference to the adapter goes with the action and not with the routine: DelayedCall is
	// static and touches no member, so it can finish its wait without the adapter.
	SceneAttachment::AttachCoroutine(DelayedCall(1, {engine::Ref(this), std::move(action)}));
}
