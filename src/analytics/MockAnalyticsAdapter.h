/*
 * Stands in for a real analytics back end by writing a log line for each request. Start marks it
 * ready, and from then on calls leave no trace but their lines. Parameters are left out of the
 * log, so only names, keys and amounts can be checked there.
 */
#pragma once

#include "analytics/AnalyticsAdapters.h"

// A back end that only logs what it is asked, for whoever works on the analytics service.
class MockAnalyticsAdapter final : public AbstractAnalyticsAdapter {
public:
	void Start() override {
		m_isReady = true;
		Log("Mock Analytics starting.");
	}
	void Destroy() override { Log("Mock Analytics destroying."); }
	std::any CreateServerRevenueEvent(int amount, const AnalyticsParameters &) override {
		Log("Creating Server Revenue Event: " + std::to_string(amount));
		// An empty std::any, so a caller must test has_value before casting.
		return {};
	}
	void TrackRevenue(int amount, const AnalyticsParameters &) override {
		Log("Tracking Revenue: " + std::to_string(amount));
	}
	void TrackEvent(const std::string &eventName, const AnalyticsParameters &) override {
		Log("Tracking Event: " + eventName);
	}
	// The function is dropped, so its value is never asked for.
	void AddConfigFromContext(const std::string &key, std::function<std::string()>) override {
		Log("Adding config from context: " + key);
	}
	void RemoveConfigFromContext(const std::string &key) override { Log("Removing config from context: " + key); }
	void DestroyAnalyticsData() override { Log("Destroy Analytics Data called..."); }
	std::string GetImplementationId() const override { return "Mock"; }

private:
	// One level and colour for all lines sets them apart from real back ends.
	void Log(const std::string &line) const { Logger().Log(LogLevel::Custom, line, HwLogger::DEFAULT_MOCK_LOG_COLOR); }
};
