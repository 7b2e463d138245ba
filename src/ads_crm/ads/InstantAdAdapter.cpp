/*
 * Answers requests for banners and interstitials with a log line and, where one fits, the events
 * that a real ad would cause. No ad is drawn and no state changes, so a listener has to be added
 * before the request that it wants to hear about.
 */
#include "ads_crm/ads/InstantAdAdapter.h"

#include "engine/log/Log.h"

void InstantAdAdapter::ShowBanner() {
	Log("Showing banner");
	m_listeners.Fire(AdEvent::BANNER_SHOWN);
}

void InstantAdAdapter::HideBanner() {
	Log("Hiding banner");
	m_listeners.Fire(AdEvent::BANNER_DISMISSED);
}

void InstantAdAdapter::SetBannerPosition(BannerPosition position) {
	Log("Banner position is set to: " + engine::ToText(position));
}

void InstantAdAdapter::ShowInterstitial(const std::string &placement, bool) {
	Log("Showing interstitial of type: " + placement);
	// One call fires both events, in the order of a real ad, so a game that waits for the
	// dismissal can go on.
	m_listeners.Fire(AdEvent::INTERSTITIAL_SHOWN);
	m_listeners.Fire(AdEvent::INTERSTITIAL_DISMISSED);
}

void InstantAdAdapter::PrepareInterstitial(const std::string &placement) {
	Log("Preparing interstitial of type: " + placement);
	m_listeners.Fire(AdEvent::INTERSTITIAL_LOADED);
}

void InstantAdAdapter::AddListener(AdEvent event, AdListener callback, bool singleFire) {
	m_listeners.Add(event, std::move(callback), singleFire);
}

void InstantAdAdapter::Log(const std::string &text) const {
	engine::Log::Info(_prefix + text);
}
