#pragma once

#include "analytics/AnalyticsAdapters.h"
#include "platform/Attribution.h"

#include <map>

// The attribution service, which tells the makers through which advertisement a player came. This edition never starts
// it: the adapter doesn't get ready, and so neither does the analytics service.
class AdjustAdapter final : public AbstractAnalyticsAdapter, private Attribution::Listener {
public:
	~AdjustAdapter() override { Attribution::RemoveListener(this); }

	// Takes the tokens from the context, and listens to the kit from then on. False after a logged problem.
	bool ReadConfiguration();

	// Gives an Attribution::Event.
	std::any CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) override;
	void TrackRevenue(int amount, const AnalyticsParameters &parameters) override;
	void TrackEvent(const std::string &eventName, const AnalyticsParameters &eventData) override;
	std::string GetImplementationId() const override { return "Adjust"; }
	// The kit takes no payload, and keeps nothing of the player here.
	void AddConfigFromContext(const std::string &, std::function<std::string()>) override {}
	void RemoveConfigFromContext(const std::string &) override {}
	void DestroyAnalyticsData() override {}

private:
	Attribution::Event RevenueEvent(int amount, const AnalyticsParameters &parameters) const;
	void OnSessionSuccess(const std::string &adId) override;
	void OnEventSuccess(const std::string &adId) override;
	void OnSessionFailure() override;
	void OnEventFailure() override;

	std::string m_appToken;
	std::string m_revenueEventToken;
	std::string m_attributionEventToken;
	std::map<std::string, std::string> m_customEventTokenMap;
};
