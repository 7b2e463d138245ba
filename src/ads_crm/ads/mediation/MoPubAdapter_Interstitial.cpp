// Interstitials, the ads that cover the whole screen.

#include "ads_crm/ads/mediation/MoPubAdapter.h"

void MoPubAdapter::PrepareInterstitial(const std::string &infoId) {
	if (IsDeferred("PrepareInterstitial", [this, infoId] { PrepareInterstitial(infoId); }))
		return;
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(infoId);
	if (!unit)
		return;
	// The maps go by the unit's own infoId. A key that is not there yet gets a false entry on its
	// first lookup.
	const std::string &key = unit->infoId;
	if (_interstitialLoading[key])
		return _logWriter.Debug("Already loading interstitial for type: " + key + ", skipping prepare request...");
	_logWriter.Debug("Loading interstitial: " + key);
	AdMediation::RequestInterstitial(unit->adUnitId);
	// The mark stays until InterstitialReady or InterstitialFailed clears it. Until then further
	// requests for this unit are only logged.
	_interstitialLoading[key] = true;
}

void MoPubAdapter::ShowInterstitial(const std::string &infoId, bool reloadAfterDismiss) {
	if (IsDeferred("ShowInterstitial", [=, this] { ShowInterstitial(infoId, reloadAfterDismiss); }))
		return;
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(infoId);
	if (!unit)
		return;
	const std::string &key = unit->infoId;
	// Without a loaded ad the call becomes a load request. Nothing is shown when that load ends,
	// and reloadAfterDismiss is not kept.
	if (!_interstitialLoaded[key]) {
		_logWriter.Warning("Can't show interstitial of type " + key +
						   " as it hasn't been loaded yet, retrying the load...");
		return PrepareInterstitial(key);
	}
	// Disabled ads stop only the show. The load above is still asked for.
	if (!_adsEnabled)
		return;
	_logWriter.Debug("Showing interstital of type: " + key);
	_isInterstitialShown = true;
	// A banner that is not shown is left alone, so the dismissal won't bring up one that the
	// player did not see before.
	if (_hideBannerWhenInterstitialShown && IsBannerShown())
		HideBannerForInterstitial();
	AdMediation::ShowInterstitial(unit->adUnitId);
	// One flag serves all units, so the latest show decides for whichever interstitial is dropped
	// next.
	_loadInterstitialOnDismissed = reloadAfterDismiss;
}

void MoPubAdapter::ResetInterstitial(const std::string &infoId) {
	if (IsDeferred("ResetInterstitial", [this, infoId] { ResetInterstitial(infoId); }))
		return;
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(infoId);
	// A unit that is still loading is left as it is. Otherwise its loaded mark goes, and
	// DropInterstitial may ask for the next one.
	if (unit && !_interstitialLoading[unit->infoId])
		DropInterstitial(unit->infoId);
}

// The next one is asked for if the last show wanted that.
void MoPubAdapter::DropInterstitial(const std::string &key) {
	_interstitialLoaded[key] = false;
	// Reading and clearing in one step makes one show lead to one reload at most.
	if (std::exchange(_loadInterstitialOnDismissed, false))
		PrepareInterstitial(key);
}

bool MoPubAdapter::IsInterstitialLoaded(const std::string &infoId) {
	return IsSet(_interstitialLoaded, infoId);
}

bool MoPubAdapter::IsInterstitialLoading(const std::string &infoId) {
	return IsSet(_interstitialLoading, infoId);
}

// ---- What the mediation tells ----

void MoPubAdapter::InterstitialReady(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug("Interstitial of type '" + unit.infoId + "' loaded and ready!");
	_interstitialLoaded[unit.infoId] = true;
	_interstitialLoading[unit.infoId] = false;
	FireListeners(AdEvent::INTERSTITIAL_LOADED, unit, notice);
}

void MoPubAdapter::InterstitialFailed(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Warning("Failed to load interstitial of type: " + unit.infoId + " error: " + notice.error);
	// A failed load is not repeated here. With both marks cleared, the next PrepareInterstitial
	// can send a new request.
	_interstitialLoaded[unit.infoId] = _interstitialLoading[unit.infoId] = false;
	FireError(AdEvent::INTERSTITIAL_FAILED, unit, notice, notice.error);
}

void MoPubAdapter::InterstitialShown(const AdUnitInfo &unit, const Notice &notice) {
	Track("impression", unit, notice);
	FireListeners(AdEvent::INTERSTITIAL_SHOWN, unit, notice);
}

void MoPubAdapter::InterstitialExpired(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Warning("Interstitial of type: " + unit.infoId + " expired!");
	_interstitialLoaded[unit.infoId] = false;
	// The replacement is requested whatever the last show wanted about reloading, and before the
	// listeners hear of the expiry.
	PrepareInterstitial(unit.infoId);
	FireError(AdEvent::INTERSTITIAL_EXPIRED, unit, notice);
}

void MoPubAdapter::InterstitialDismissed(const AdUnitInfo &unit, const Notice &notice) {
	_isInterstitialShown = false;
	// Only a banner that was hidden for the interstitial returns, a second later. If the game
	// calls HideBanner meanwhile, HideMoPubBanner clears the flag and the banner stays hidden.
	if (std::exchange(_bannerHiddenForInterstitial, false))
		CallInASecond([this] { ShowBanner(); });
	_logWriter.Debug("Interstitial of type " + unit.infoId + " dismissed!");
	// The loaded mark is cleared before the listeners are told, so one that asks
	// IsInterstitialLoaded does not get the ad that was just used.
	DropInterstitial(unit.infoId);
	FireListeners(AdEvent::INTERSTITIAL_DISMISSED, unit, notice);
}

void MoPubAdapter::InterstitialClicked(const AdUnitInfo &unit, const Notice &notice) {
	Track("click", unit, notice);
	_logWriter.Debug("Interstitial of type " + unit.infoId + " clicked!");
	FireListeners(AdEvent::INTERSTITIAL_CLICKED, unit, notice);
}
