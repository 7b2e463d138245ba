#pragma once

#include "ads_crm/crm/ICRMUserSegmentationService.h"
#include "analytics/IAnalyticsService.h"
#include "framework/AbstractService.h"
#include "framework/user/IUserService.h"

class ICRMServiceAPIAdapter;

// Fetches the player's segments from the CRM, and keeps them for this run. A fetch that fails changes nothing.
class CRMUserSegmentationService final : public AbstractService, public ICRMUserSegmentationService {
public:
	void FetchUserSegments(engine::Callback<> onSuccess, engine::Callback<> onError) override;
	std::vector<std::string> GetUserSegments() override { return localUserSegmentsCache; }

	void Awake() override;
	// The service has nothing to start or to free.
	void Start() override {}
	void Destroy() override {}

private:
	void TakeSegments(const std::vector<std::string> &segments);

	std::vector<std::string> localUserSegmentsCache;
	std::shared_ptr<ICRMServiceAPIAdapter> adapter;
	ServiceDependency<IUserService> userService{*this};
	ServiceDependency<IAnalyticsService> analyticsService{*this};
};
