/*
 * Reports the state "CLEAR" for the player at once, without asking a service.
 */
#pragma once

#include "compliance/IPictoloomService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// All clear.
class PictoloomService final : public AbstractService, public IPictoloomService {
public:
	UserStateData GetUserState() override {
		NotBuilt("privacy");
		// Only the state is named here; any other field takes its default.
		return {.state = "CLEAR"};
	}
	void Awake() override { NotBuilt("privacy"); }
	void Start() override { NotBuilt("privacy"); }
	void Destroy() override { NotBuilt("privacy"); }
};
