#pragma once

#include "analytics/AnalyticsParameters.h"
#include "engine/core/Callback.h"
#include "framework/HwApp.h"
#include "framework/IService.h"

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

// News that one back end of the analytics passes on to the others, such as the id by which it knows this device.
struct AnalyticsImplementationEvent {
	explicit AnalyticsImplementationEvent(std::string type) : type(std::move(type)) {}
	virtual ~AnalyticsImplementationEvent() = default;

	const std::string type;
	std::any data;
};

// The one way in which the game reports what happens. Amounts of money are in hundredths.
class IAnalyticsService : public virtual IService {
public:
	virtual HwEnvironment Environment() const = 0;
	virtual engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> &implementationEventDelegate() = 0;
	virtual std::any CreateServerRevenueEvent(const std::string &implementation, int amount,
											  const AnalyticsParameters &parameters) = 0;
	virtual void TrackRevenue(int amount, const AnalyticsParameters &parameters) = 0;
	// Never waits, and never throws. An event without a map is dropped; one with an empty map is sent.
	virtual void TrackEvent(const std::string &eventName, const std::optional<AnalyticsParameters> &eventData) = 0;
	virtual void PublishEvent(std::shared_ptr<const AnalyticsImplementationEvent> event) = 0;
	virtual void DestroyAnalyticsData() = 0;
	// Adds a field to every payload from now on. Its value is asked for each time.
	virtual void AddConfigFromContext(const std::string &key, std::function<std::string()> data) = 0;
	virtual void RemoveConfigFromContext(const std::string &key) = 0;
};
