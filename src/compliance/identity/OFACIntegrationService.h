#pragma once

#include "compliance/identity/IOFACIntegrationService.h"
#include "engine/core/Routine.h"
#include "framework/AbstractService.h"

class IAnalyticsService;
class IInstrumentsSDKService;
class IOFACAdapter;

namespace OFACIntegrationServiceConsts {
inline constexpr double DEFAULT_REFRESH_CLIENT_OFAC_STATUS_INTERVAL_SECONDS = 600;
}

// Has the risk service screen the device's public address, first at the start. A result holds for ten minutes; after a
// failure the answer is "enabled", and the next caller asks again.
class OFACIntegrationService final : public AbstractService, public IOFACIntegrationService {
public:
	OFACIntegrationService();
	~OFACIntegrationService() override;

	void CheckStatusForClient(engine::Callback<const std::string &> successCallback, engine::Callback<>) override;
	void CheckIP(const std::string &ipToCheck, engine::Callback<const std::string &> successCallback,
				 engine::Callback<>) override;
	void Awake() override;
	void Start() override;
	// The result isn't kept beyond the run.
	void Destroy() override {}

private:
	using Answer = engine::Callback<const std::string &>;

	bool NeedsRemoteCheck() const;
	void CheckRemotely(const Answer &answer);
	engine::Routine Screen(std::string ip, Answer answer);
	// Keeps the status, and tells the caller and the analytics what it means for the player.
	void Conclude(const std::string &status, const Answer &answer);

	ServiceDependency<IInstrumentsSDKService> instrumentsSdkService{*this};
	ServiceDependency<IAnalyticsService> analyticsService{*this};
	// It is empty until the first check has ended.
	std::string internalOFACStatus;
	std::unique_ptr<IOFACAdapter> adapter;
	// When the last remote check began, in unscaled seconds.
	double remoteLastCalledTime = 0;
	// Nothing in this edition sets it.
	bool forceRemoteCheck = false;
};
