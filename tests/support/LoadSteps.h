/*
 * Stands in for the analytics service and keeps the "load" events as lines of text, in the order
 * in which they come. Other events and revenue are dropped, and nothing here raises the
 * implementation event.
 */
#pragma once

#include "analytics/IAnalyticsService.h"

#include <any>
#include <string>
#include <vector>

// In place of the analytics service: writes down the steps of the start.
class LoadSteps : public IAnalyticsService {
public:
	void TrackEvent(const std::string &eventName, const std::optional<AnalyticsParameters> &data) override {
		// A "load" event must bring at least two parameters. The second one's value comes first:
		// "a" and "b" are written down as "b a".
		if (eventName == "load")
			steps.push_back(data->at(1).second + " " + data->at(0).second);
	}
	HwEnvironment Environment() const override { return HwEnvironment::TEST; }
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> &implementationEventDelegate() override {
		return m_event;
	}
	std::any CreateServerRevenueEvent(const std::string &, int, const AnalyticsParameters &) override { return {}; }
	void TrackRevenue(int, const AnalyticsParameters &) override {}
	void PublishEvent(std::shared_ptr<const AnalyticsImplementationEvent>) override {}
	void DestroyAnalyticsData() override {}
	void AddConfigFromContext(const std::string &, std::function<std::string()>) override {}
	void RemoveConfigFromContext(const std::string &) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	std::vector<std::string> steps;

private:
	// Kept as a member because the delegate is handed out by reference.
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> m_event;
};
