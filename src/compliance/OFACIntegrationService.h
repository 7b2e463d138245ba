/*
 * Answers a check of the player with "enabled", whoever asks.
 */
#pragma once

#include "compliance/IOFACIntegrationService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Everybody may.
class OFACIntegrationService final : public AbstractService, public IOFACIntegrationService {
public:
	void CheckStatusForClient(engine::Callback<const std::string &> successCallback, engine::Callback<>) override {
		NotBuilt("privacy");
		// The lambda captures its own copy, because the parameter is gone by the next frame. The
		// error callback is never used, so callers see only success.
		CallNextFrame([successCallback] { successCallback("enabled"); });
	}
	void Awake() override { NotBuilt("privacy"); }
	void Start() override { NotBuilt("privacy"); }
	void Destroy() override { NotBuilt("privacy"); }
};
