/*
 * Keeps a screening status for the device's public address and answers callers from it while it is
 * fresh. A remote check fetches the address, passes it to CheckIP, waits for the adapter in Screen
 * and ends in Conclude, which stores the raw status and answers. Awake must come before Start,
 * since the first check needs the adapter.
 */
#include "compliance/identity/OFACIntegrationService.h"

#include "analytics/IAnalyticsService.h"
#include "compliance/identity/IInstrumentsSDKService.h"
#include "compliance/identity/OFACOlvetAdapter.h"
#include "engine/core/Clock.h"
#include "framework/ServiceLocator.h"

using namespace OFACIntegrationServiceConsts;
using namespace CLIENT_OFAC_STATE;

// The constructor and destructor are defined here because the header only declares IOFACAdapter,
// and unique_ptr needs the whole type to delete it.
OFACIntegrationService::OFACIntegrationService() = default;

OFACIntegrationService::~OFACIntegrationService() = default;

void OFACIntegrationService::Awake() {
	adapter = std::make_unique<OFACOlvetAdapter>();
}

void OFACIntegrationService::Start() {
	CheckStatusForClient(
		[this](const std::string &status) {
			logger->Debug("OFAC Olvet initial check result status: " + status +
						  " - internalStatus: " + internalOFACStatus);
		},
		[this] { logger->Debug("OFAC Olvet initial check failed!!!"); });
}

bool OFACIntegrationService::NeedsRemoteCheck() const {
	// With a check begun at second 100, the status still holds at 700 and is asked for again just
	// after.
	return forceRemoteCheck || internalOFACStatus.empty() || internalOFACStatus == ERROR ||
		   engine::Clock::RealNow() - remoteLastCalledTime > DEFAULT_REFRESH_CLIENT_OFAC_STATUS_INTERVAL_SECONDS;
}

void OFACIntegrationService::CheckStatusForClient(Answer successCallback, engine::Callback<>) {
	try {
		if (NeedsRemoteCheck()) {
			// The interval runs from the start of the request, so callers during a refresh get the
			// previous status instead of starting another.
			remoteLastCalledTime = engine::Clock::RealNow();
			CheckRemotely(successCallback);
		} else {
			// The callback gets a copy, which stays as it is even if the callback leads to a new
			// status.
			successCallback(std::string(internalOFACStatus));
		}
		forceRemoteCheck = false;
	} catch (const std::exception &) {
		Conclude(ERROR, successCallback);
	}
}

void OFACIntegrationService::CheckRemotely(const Answer &answer) {
	// The lookup serves the next call. This one ends as an error, which makes NeedsRemoteCheck
	// true again.
	if (!instrumentsSdkService) {
		instrumentsSdkService.Set(ServiceLocator::Instance().GetService<IInstrumentsSDKService>());
		Conclude(ERROR, answer);
		return;
	}
	instrumentsSdkService->GetPublicIP(
		[this, answer](const std::string &ip) {
			CheckIP(ip, [this, answer](const std::string &status) { Conclude(status, answer); }, nullptr);
		},
		[this, answer] { Conclude(ERROR, answer); });
}

void OFACIntegrationService::CheckIP(const std::string &ipToCheck, Answer successCallback, engine::Callback<>) {
	SceneAttachment::AttachCoroutine(Screen(ipToCheck, std::move(successCallback)));
}

// The address is taken by value because the coroutine outlives the call that started it.
engine::Routine OFACIntegrationService::Screen(std::string ip, Answer answer) {
	CheckIPRequest request;
	request.IP = std::move(ip);
	Pending<CheckIPResponse> pending = adapter->CheckIP(request);
	co_await pending;
	answer(pending.Result().ClientOFACStatus());
}

void OFACIntegrationService::Conclude(const std::string &status, const Answer &answer) {
	internalOFACStatus = status;
	// An error is stored as such but given as enabled, so the player isn't held up by a failed
	// check.
	std::string given = status == BLOCKED ? BLOCKED : ENABLED;
	answer(given);
	if (analyticsService)
		analyticsService->TrackEvent("ofac_iap_status", AnalyticsParameters{{"type", given}});
}
