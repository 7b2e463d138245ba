// Rewarded videos through the mediation.

#include "ads_crm/ads/mediation/MoPubAdapter.h"

namespace {

std::string About(const AdUnitInfo &unit) {
	// The text ends in a space, so callers can add their verb directly.
	return "Rewarded video for unit id: '" + unit.infoId + "' ";
}

} // namespace

void MoPubAdapter::EnableRewardedVideo() {
	_logWriter.Debug(RewardedVideosInitialized ? "Rewarded videos already enabled!" : "Rewarded videos enabled!");
	// Nothing here turns this off again, so a repeated call changes only the log line.
	RewardedVideosInitialized = true;
}

// Before videos are enabled there is no unit, and the placement fails as after a refused load.
std::optional<AdUnitInfo> MoPubAdapter::GetRewardedUnit(const std::string &infoId) {
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(infoId);
	// An unknown id returns empty without any event. Only a known unit gets past this line while
	// videos are not enabled, so the unit can be dereferenced for the failure below.
	if (!unit || RewardedVideosInitialized)
		return unit;
	_logWriter.Warning("Can't perform rewarded operations when rewarded videos aren't initialized!");
	OnRewardedVideoFailed(*unit, {});
	return std::nullopt;
}

void MoPubAdapter::PrepareRewardedVideo(const std::string &infoId) {
	if (IsDeferred("PrepareRewardedVideo", [this, infoId] { PrepareRewardedVideo(infoId); }))
		return;
	std::optional<AdUnitInfo> unit = GetRewardedUnit(infoId);
	if (!unit)
		return;
	const std::string &key = unit->infoId;
	// A second request while one runs is only logged. OnRewardedVideoReady and both failure
	// notices clear the mark.
	if (_rewardedVideoLoading[key])
		return _logWriter.Debug("Already loading rewarded video for ad unit: " + key + "! Skipping prepare request...");
	_logWriter.Debug("Preparing rewarded video: '" + key + "'!");
	AdMediation::RequestRewardedVideo(unit->adUnitId);
	_rewardedVideoLoading[key] = true;
}

void MoPubAdapter::ShowRewardedVideo(const std::string &infoId, bool reloadAfterDismiss) {
	if (IsDeferred("ShowRewardedVideo", [=, this] { ShowRewardedVideo(infoId, reloadAfterDismiss); }))
		return;
	std::optional<AdUnitInfo> unit = GetRewardedUnit(infoId);
	if (!unit)
		return;
	const std::string &key = unit->infoId;
	// As with interstitials, a show without a loaded video only starts a load. The video does not
	// play by itself later, and the reload wish is dropped.
	if (!_rewardedVideoLoaded[key]) {
		_logWriter.Warning("[MoPubAdapter] Can't show rewarded of type " + key +
						   " as it hasn't been loaded yet, retrying the load...");
		return PrepareRewardedVideo(key);
	}
	_logWriter.Debug("Showing rewarded video: '" + key + "'!");
	// Unlike ShowInterstitial, this does not ask _adsEnabled, so rewarded videos still play when
	// other ads are switched off.
	AdMediation::ShowRewardedVideo(unit->adUnitId);
	// The wish is shared by all units. A show with false withdraws one that an earlier show left.
	_loadRewardedVideoOnDismissed = reloadAfterDismiss;
}

bool MoPubAdapter::IsRewardedVideoLoaded(const std::string &infoId) {
	return IsSet(_rewardedVideoLoaded, infoId);
}

bool MoPubAdapter::IsRewardedVideoLoading(const std::string &infoId) {
	return IsSet(_rewardedVideoLoading, infoId);
}

// ---- What the mediation tells ----

void MoPubAdapter::OnRewardedVideoReady(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug(About(unit) + "loaded and ready!");
	_rewardedVideoLoaded[unit.infoId] = true;
	_rewardedVideoLoading[unit.infoId] = false;
	FireListeners(AdEvent::REWARDED_LOADED, unit, notice);
}

void MoPubAdapter::OnRewardedVideoFailed(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug(About(unit) + "failed!");
	// GetRewardedUnit also comes here without a request having been sent, so listeners see a
	// refused placement as they see a failed load.
	_rewardedVideoLoaded[unit.infoId] = _rewardedVideoLoading[unit.infoId] = false;
	FireListeners(AdEvent::REWARDED_FAILED, unit, notice);
}

void MoPubAdapter::OnRewardedVideoFailedToPlay(const AdUnitInfo &unit, const Notice &notice) {
	Track("failedToPlay", unit, notice);
	_logWriter.Warning(About(unit) + "failed to play!");
	// A video that could not play is not kept for another try. The next ShowRewardedVideo finds
	// nothing loaded and starts with a load.
	_rewardedVideoLoaded[unit.infoId] = _rewardedVideoLoading[unit.infoId] = false;
	FireListeners(AdEvent::REWARDED_FAILED_TO_PLAY, unit, notice);
}

void MoPubAdapter::OnRewardedVideoShown(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug("Rewarded video shown for unit id: '" + notice.adUnitId + "'");
	Track("impression", unit, notice);
	FireListeners(AdEvent::REWARDED_SHOWN, unit, notice);
}

void MoPubAdapter::OnRewardedVideoReceivedReward(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug(About(unit) + "returned a reward!");
	// The reward has its own notice, apart from the close. A video that closes without it fires
	// only REWARDED_DISMISSED.
	FireListeners(AdEvent::REWARDED_REWARD_RECEIVED,
				  std::make_shared<RewardReceivedEventData>(unit, notice.networkName, notice.networkData,
															notice.currencyType, notice.amount));
}

void MoPubAdapter::OnRewardedVideoClosed(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug(About(unit) + "closed!");
	// This comes before the listeners are told, so a listener that asks for another show starts a
	// load instead of replaying the video that has just closed.
	_rewardedVideoLoaded[unit.infoId] = false;
	FireListeners(AdEvent::REWARDED_DISMISSED, unit, notice);
	if (_loadRewardedVideoOnDismissed)
		CallInASecond([this, key = unit.infoId] {
			PrepareRewardedVideo(key);
			_loadRewardedVideoOnDismissed = false;
		});
}

void MoPubAdapter::OnRewardedExpired(const AdUnitInfo &unit, const Notice &notice) {
	Track("expire", unit, notice);
	_logWriter.Debug("Rewarded of type: " + unit.infoId + " expired!");
	_rewardedVideoLoaded[unit.infoId] = false;
	// An expired video is replaced without looking at the reload wish. If a load for this unit is
	// already under way, PrepareRewardedVideo sends no second request.
	PrepareRewardedVideo(unit.infoId);
	FireError(AdEvent::REWARDED_EXPIRED, unit, notice);
}
