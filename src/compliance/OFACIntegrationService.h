#pragma once

#include "compliance/IOFACIntegrationService.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Everybody may.
class OFACIntegrationService final : public AbstractService, public IOFACIntegrationService {
public:
	void CheckStatusForClient(engine::Callback<const std::string &> successCallback, engine::Callback<>) override {
		CallNextFrame([successCallback] { successCallback("enabled"); });
	}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
