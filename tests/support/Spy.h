#pragma once

#include "analytics/AnalyticsService.h"
#include "framework/ServiceLocator.h"
#include "support/Arrivals.h"
#include "support/LoadSteps.h"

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
		m_real.TrackEvent(name, data);
	}

	InOrder<Report> heard;

private:
	AnalyticsService m_real;
};
