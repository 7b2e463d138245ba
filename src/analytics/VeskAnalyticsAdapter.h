#pragma once

#include "analytics/AnalyticsAdapters.h"
#include "analytics/client/ZvConfig.h"

#include <memory>

// Configures and starts the makers' own client, and hands it what the analytics service passes on.
class VeskAnalyticsAdapter final : public AbstractAnalyticsAdapter {
public:
	void SetService(IAnalyticsService *service) override;
	// Gives a Zv::Event, or nothing while there is no client.
	std::any CreateServerRevenueEvent(int amount, const AnalyticsParameters &parameters) override;
	void TrackRevenue(int amount, const AnalyticsParameters &parameters) override;
	void TrackEvent(const std::string &eventName, const AnalyticsParameters &eventData) override;
	void AddConfigFromContext(const std::string &key, std::function<std::string()> data) override;
	void RemoveConfigFromContext(const std::string &key) override;
	void Start() override;
	void Destroy() override { SetService(nullptr); }
	std::string GetImplementationId() const override { return "VeskAnalytics"; }
	void DestroyAnalyticsData() override;

private:
	bool ReadConfiguration();
	void OnImplementationEventReceived(const AnalyticsImplementationEvent &event);

	// The client shares it, for an A/B test adds to the payload after the client has started.
	std::shared_ptr<ZvConfig> m_config = std::make_shared<ZvConfig>();
	engine::ListenerHandle m_listener = 0;
};
