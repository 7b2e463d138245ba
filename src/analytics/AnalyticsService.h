#pragma once

#include "analytics/IAnalyticsService.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"

#include <memory>
#include <string_view>
#include <vector>

class IAnalyticsAdapter;

// Sends each event to the regional partner, and money and settings to its back ends.
class AnalyticsService final : public AbstractService, public IAnalyticsService {
public:
	// Without back ends of its own, the service takes the makers' client and the attribution service.
	explicit AnalyticsService(std::vector<std::shared_ptr<IAnalyticsAdapter>> implementations = {});

	HwEnvironment Environment() const override { return m_environment; }
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> &implementationEventDelegate() override {
		return m_implementationEventDelegate;
	}
	std::any CreateServerRevenueEvent(const std::string &implementation, int amount,
									  const AnalyticsParameters &parameters) override;
	void TrackRevenue(int amount, const AnalyticsParameters &parameters) override;
	void TrackEvent(const std::string &eventName, const std::optional<AnalyticsParameters> &eventData) override;
	void PublishEvent(std::shared_ptr<const AnalyticsImplementationEvent> event) override;
	void DestroyAnalyticsData() override;
	void AddConfigFromContext(const std::string &key, std::function<std::string()> data) override;
	void RemoveConfigFromContext(const std::string &key) override;
	void Awake() override;
	void Start() override;
	void Destroy() override;

	bool IsReady() const { return m_isReady; }
	std::shared_ptr<IAnalyticsAdapter> GetImplementationById(std::string_view id) const;

private:
	// Logs a refusal and gives false while the service isn't ready.
	bool RequireReady() const;

	ServiceDependency<IPersistencyService> m_persistencyService{*this};
	std::vector<std::shared_ptr<IAnalyticsAdapter>> m_implementations;
	bool m_isReady = false;
	HwEnvironment m_environment = HwEnvironment::UNKNWON;
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> m_implementationEventDelegate;
};
