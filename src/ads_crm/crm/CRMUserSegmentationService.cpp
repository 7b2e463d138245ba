/*
 * Fetches the player's segments from the CRM, keeps the latest list and reports it to analytics.
 * The list is taken before onSuccess runs, so the caller already finds the new one. Awake must
 * come first, as it makes the adapter.
 */
#include "ads_crm/crm/CRMUserSegmentationService.h"

#include "ads_crm/crm/CRMServiceAPIAdapter.h"

void CRMUserSegmentationService::Awake() {
	adapter = std::make_shared<HollowmirCRMServiceAPIAdapter>();
}

void CRMUserSegmentationService::FetchUserSegments(engine::Callback<> onSuccess, engine::Callback<> onError) {
	if (!CRMCalls::Admit(bool(onSuccess), onError, "FetchUserSegments", "CRMUserSegmentationService"))
		return;
	FetchUserSegmentsRESTRequest request;
	CRMCalls::FillCommonFields(request, userService->GetUserID());
	// Uses the service itself, which must therefore outlive the request.
	auto onReply = [=, this](const FetchUserSegmentsRESTResponse &reply, const std::string &) {
		if (!reply.Validate())
			return onError();
		TakeSegments(reply.UserSegments);
		onSuccess();
	};
	adapter->FetchUserSegments(request, onReply, [=](const HwRESTErrorResponse &, const std::string &) { onError(); });
}

void CRMUserSegmentationService::TakeSegments(const std::vector<std::string> &segments) {
	// An empty list replaces the old one too, but sends no event.
	localUserSegmentsCache = segments;
	if (!segments.empty() && analyticsService)
		analyticsService->TrackEvent("segment", AnalyticsParameters{{"segments", HwJson::Serialize(segments)}});
}
