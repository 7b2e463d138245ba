#pragma once

#include "compliance/identity/IInstrumentsSDKService.h"
#include "engine/core/Routine.h"
#include "framework/AbstractService.h"

class IInstrumentsSDKServiceAPIAdapter;

// Looks the public address up anew for each caller. When the success callback throws, the error callback runs too.
class InstrumentsSDKService final : public AbstractService, public IInstrumentsSDKService {
public:
	InstrumentsSDKService();
	~InstrumentsSDKService() override;

	void GetPublicIP(engine::Callback<const std::string &> successCallback, engine::Callback<> errorCallback) override;
	void Awake() override;
	// The service keeps nothing between two lookups.
	void Start() override {}
	void Destroy() override {}

private:
	engine::Routine LookUp(engine::Callback<const std::string &> successCallback, engine::Callback<> errorCallback);

	std::unique_ptr<IInstrumentsSDKServiceAPIAdapter> adapter;
};
