#pragma once

#include "compliance/IInstrumentsSDKService.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// It can't be asked yet.
class InstrumentsSDKService final : public AbstractService, public IInstrumentsSDKService {
public:
	void GetPublicIP(engine::Callback<const std::string &>, engine::Callback<> errorCallback) override {
		CallNextFrame(errorCallback);
	}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
