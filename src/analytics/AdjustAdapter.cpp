/*
 * Passes revenue and named events to the attribution kit, and hands the device id that the kit
 * reports back to the analytics service. The tokens read by ReadConfiguration decide what can be
 * sent.
 */
#include "analytics/AdjustAdapter.h"

bool AdjustAdapter::ReadConfiguration() {
	// The checks stop at the first failure. Only the app token is required; each of the others may
	// be absent, but fails when its value has another type.
	if (!RequireContext() || !SetConfigFromContext(m_appToken, "AdjustAppToken", ConfigOptions::Required) ||
		!SetConfigFromContext(m_revenueEventToken, "AdjustRevenueEventToken") ||
		!SetConfigFromContext(m_attributionEventToken, "AdjustAttributionEventToken") ||
		!SetConfigFromContext(m_customEventTokenMap, "AdjustCustomEventTokenMap"))
		return false;
	// Listening begins only after all settings have been read.
	Attribution::SetListener(this);
	return true;
}

// The amount is in hundredths of the currency: 499 becomes 4.99. Without an "isoCurrencyCode" the
// currency is USD.
Attribution::Event AdjustAdapter::RevenueEvent(int amount, const AnalyticsParameters &parameters) const {
	const std::string *currency = FindByKey(parameters, "isoCurrencyCode");
	return {m_revenueEventToken, float(amount) / 100, currency ? *currency : "USD"};
}

std::any AdjustAdapter::CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) {
	return RevenueEvent(amount, parameters);
}

void AdjustAdapter::TrackRevenue(int amount, const AnalyticsParameters &parameters) {
	Attribution::Track(RevenueEvent(amount, parameters));
}

// Only names with a token in the map are sent, and without their parameters.
void AdjustAdapter::TrackEvent(const std::string &eventName, const AnalyticsParameters &) {
	if (auto token = m_customEventTokenMap.find(eventName); token != m_customEventTokenMap.end())
		Attribution::Track({.token = token->second});
	else
		Logger().Debug("Event '" + eventName + "' is not defined for this adapter.");
}

void AdjustAdapter::OnSessionSuccess(const std::string &adId) {
	Logger().Debug("We got adjust adid via session. Publishing event through proxy.");
	// m_service must be set by then. The service drops the event while it isn't ready.
	m_service->PublishEvent(std::make_shared<AdjustAttributionEvent>(adId));
}

void AdjustAdapter::OnEventSuccess(const std::string &adId) {
	Logger().Debug("We got adjust adid via event. Publishing event through proxy.");
	m_service->PublishEvent(std::make_shared<AdjustAttributionEvent>(adId));
}

void AdjustAdapter::OnSessionFailure() {
	Logger().Debug("Ad ID cannot be retrieved because session failed.");
}

void AdjustAdapter::OnEventFailure() {
	Logger().Debug("Ad ID cannot be retrieved because event failed.");
}
