#pragma once

#include "analytics/AnalyticsService.h"
#include "framework/ServiceLocator.h"
#include "support/LoadSteps.h"
#include "support/services/Arrivals.h"

#include <stdexcept>

// Takes the place of the analytics service, to see the events that the partner's report drops, and their names. It
// passes each on to a real service, whose back ends are never started.
class Spy final : public LoadSteps {
public:
	// Call this before the journey.
	static Spy &Hire() {
		auto spy = std::make_shared<Spy>();
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAnalyticsService>(spy));
		return *spy;
	}

	void TrackEvent(const std::string &name, const std::optional<AnalyticsParameters> &data) override {
		heard.emplace_back(name, Report{data.value_or(AnalyticsParameters())});
		if (isBroken)
			throw std::runtime_error("The analytics are broken.");
		m_real.TrackEvent(name, data);
	}

	// The values of those keys in each event of that name.
	std::vector<std::string> Values(const std::string &event, const std::string &keys) const {
		std::vector<std::string> values;
		for (const auto &[name, report] : heard)
			if (name == event)
				values.push_back(report.Values(keys));
		return values;
	}

	InOrder<Report> heard;
	// While this is set, every event throws.
	bool isBroken = false;

private:
	AnalyticsService m_real;
};
