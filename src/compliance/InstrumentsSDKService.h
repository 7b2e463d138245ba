/*
 * Answers a request for the public IP with a failure, so callers must manage without an address.
 */
#pragma once

#include "compliance/IInstrumentsSDKService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// It can't be asked yet.
class InstrumentsSDKService final : public AbstractService, public IInstrumentsSDKService {
public:
	void GetPublicIP(engine::Callback<const std::string &>, engine::Callback<> errorCallback) override {
		NotBuilt("privacy");
		// Deferred by a frame, so the caller's own code has finished before its error callback
		// runs.
		CallNextFrame(errorCallback);
	}
	void Awake() override { NotBuilt("privacy"); }
	void Start() override { NotBuilt("privacy"); }
	void Destroy() override { NotBuilt("privacy"); }
};
