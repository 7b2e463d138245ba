#pragma once

#include "analytics/AnalyticsParameters.h"
#include "framework/IService.h"

#include <any>
#include <map>

class IAnalyticsService;

// Tells analytics what becomes of the mediation's ads. It is silent until it is given the analytics service.
class AdUtility final : public IHasOPDependency<IAnalyticsService> {
public:
	void RegisterProvider(IAnalyticsService *provider) override { m_analytics = provider; }
	// These go with every event, and never replace one of the event's own.
	void SetExtraAnalyticParameters(AnalyticsParameters parameters) { m_extraParameters = std::move(parameters); }
	void TrackAdEvent(const std::string &type, const std::string &adUnitID, const std::string &networkType,
					  const std::map<std::string, std::any> &networkData) const;

private:
	IAnalyticsService *m_analytics = nullptr;
	AnalyticsParameters m_extraParameters;
};
