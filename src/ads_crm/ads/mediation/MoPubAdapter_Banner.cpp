// The one banner. Its commands wait in a queue while it loads.

#include "ads_crm/ads/mediation/MoPubAdapter.h"
#include "engine/text/Format.h"

bool MoPubAdapter::IsBannerShown() {
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(ActiveBannerType);
	return unit && AdMediation::IsBannerShown(unit->adUnitId);
}

void MoPubAdapter::ShowBanner() {
	// ShowBanner's lambda would repeat the whole call, so nothing more happens here once
	// IsDeferred has taken it. Creating comes before showing: the create locks the queue, and the
	// show then waits for BannerReady or BannerFailed.
	if (!IsDeferred("ShowBanner", [this] { ShowBanner(); }) && _adsEnabled)
		RunBannerCommands({&MoPubAdapter::CreateMoPubBanner, &MoPubAdapter::ShowMoPubBanner});
}

void MoPubAdapter::HideBanner() {
	if (!IsDeferred("HideBanner", [this] { HideBanner(); }))
		RunBannerCommands({&MoPubAdapter::HideMoPubBanner});
}

void MoPubAdapter::DestroyBanner() {
	// The hide goes first because it also clears _bannerVisible, which DestroyMoPubBanner leaves
	// as it is.
	if (!IsDeferred("DestroyBanner", [this] { DestroyBanner(); }))
		RunBannerCommands({&MoPubAdapter::HideMoPubBanner, &MoPubAdapter::DestroyMoPubBanner});
}

// The mediation numbers its positions as the game does.
void MoPubAdapter::SetBannerPosition(BannerPosition position) {
	bool isKnown = position >= BannerPosition::TopLeft && position <= BannerPosition::BottomRight;
	// Only CreateMoPubBanner passes the position on, so this call does not move a banner that
	// already exists.
	bannerPosition = isKnown ? AdMediation::AdPosition(position) : AdMediation::AdPosition::TopLeft;
}

void MoPubAdapter::SetHideBannerWhenInterstitialShown(bool value) {
	_hideBannerWhenInterstitialShown = value;
	if (value && _isInterstitialShown)
		HideBannerForInterstitial();
}

void MoPubAdapter::HideBannerForInterstitial() {
	// HideMoPubBanner clears the flag, so it is set after the hide. In the other order a hide that
	// runs at once would wipe it, and InterstitialDismissed would not bring the banner back.
	HideBanner();
	_bannerHiddenForInterstitial = true;
}

// ---- The commands ----

void MoPubAdapter::RunBannerCommands(std::initializer_list<BannerCommand> more) {
	_bannerCommandQueue.insert(_bannerCommandQueue.end(), more);
	// The lock is tested before each command. For a first ShowBanner, the create runs and locks,
	// the loop ends with the show still queued, and BannerReady later unlocks and runs it. A call
	// without new commands just works off what waits.
	while (!_bannerCommandQueue.empty() && !_bannerLock) {
		BannerCommand command = _bannerCommandQueue.front();
		// The command leaves the queue before it runs, so a nested call can't run it again.
		_bannerCommandQueue.pop_front();
		(this->*command)();
	}
}

void MoPubAdapter::CreateMoPubBanner() {
	if (ActiveBannerType.empty())
		return _logWriter.Critical("Trying to display a banner without setting the banner type! Please set "
								   "MoPubAdapter.ActiveBannerType to the banner unit ID you wish to use!");
	std::optional<AdUnitInfo> unit = GetAdUnitInfo(ActiveBannerType);
	if (!unit)
		return;
	// This return leaves the queue unlocked, so the show queued behind it still runs and shows the
	// existing banner.
	if (_bannerExists)
		return _logWriter.Warning("Trying to create a banner when one already exists! Ignoring request...");
	AdMediation::CreateBanner(unit->adUnitId, bannerPosition);
	_bannerExists = _bannerLock = true;
}

void MoPubAdapter::ShowMoPubBanner() {
	if (std::optional<AdUnitInfo> unit = GetAdUnitInfo(ActiveBannerType)) {
		// This holds what the game wants, not what is on screen. BannerReady reads it to decide
		// whether a loaded banner may stay.
		_bannerVisible = true;
		AdMediation::ShowBanner(unit->adUnitId, true);
	}
}

void MoPubAdapter::HideMoPubBanner() {
	if (std::optional<AdUnitInfo> unit = GetAdUnitInfo(ActiveBannerType)) {
		_bannerVisible = false;
		AdMediation::ShowBanner(unit->adUnitId, false);
		_bannerHiddenForInterstitial = false;
	}
}

void MoPubAdapter::DestroyMoPubBanner() {
	if (std::optional<AdUnitInfo> unit = GetAdUnitInfo(ActiveBannerType)) {
		AdMediation::DestroyBanner(unit->adUnitId);
		_bannerExists = false;
	}
}

// ---- What the mediation tells ----

void MoPubAdapter::BannerReady(const AdUnitInfo &unit, const Notice &notice) {
	FireListeners(AdEvent::BANNER_SHOWN,
				  std::make_shared<AdBannerShownEventData>(unit, notice.networkName, notice.networkData, notice.width,
														   notice.height));
	// Unlocking must come first, or the loop would run nothing. The waiting commands must run
	// before _bannerVisible is read, since a show among them sets it. Otherwise a first banner
	// would be hidden as soon as it had loaded.
	_bannerLock = false;
	RunBannerCommands();
	if (_bannerVisible)
		return Track("impression", unit, notice);
	_logWriter.Warning(
		"Banner tried to be loaded. Banner wanted to be remain hidden by the developer. So gonna hide again.");
	HideBanner();
}

// The banner still counts as existing, until it is destroyed.
void MoPubAdapter::BannerFailed(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Warning("Banner failed to load!");
	FireError(AdEvent::BANNER_FAILED, unit, notice);
	// A failure unlocks the queue too, or later commands would wait without end.
	_bannerLock = false;
	RunBannerCommands();
}

void MoPubAdapter::BannerCollapsed(const AdUnitInfo &unit, const Notice &notice) {
	FireListeners(AdEvent::BANNER_DISMISSED, unit, notice);
}

void MoPubAdapter::BannerClicked(const AdUnitInfo &unit, const Notice &notice) {
	Track("click", unit, notice);
	_logWriter.Debug("Banner clicked for unit id: '" + unit.infoId + "' with network name: " + notice.networkName);
	FireListeners(AdEvent::BANNER_CLICKED, unit, notice);
}

void MoPubAdapter::BannerVisibilityChanged(const AdUnitInfo &unit, const Notice &notice) {
	_logWriter.Debug(engine::Format("Banner visibility changed for unit id: '{0}' with visibility: {1}", unit.infoId,
									notice.isVisible));
	FireListeners(AdEvent::BANNER_VISIBILITY_CHANGED,
				  std::make_shared<AdEventVisibilityData>(unit, notice.isVisible, "", AdEventData::NetworkData()));
}
