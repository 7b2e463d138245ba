/*
 * Reports each call, those of the service's life cycle included, through NotBuilt. Both questions
 * get false, so callers see a backend that is neither signed in nor available.
 */
#pragma once

#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "sync/IGameBackendService.h"

// Out of reach, so far.
class GameBackendService final : public AbstractService, public IGameBackendService {
public:
	bool IsAuthenticated() override {
		NotBuilt("cloud");
		return false;
	}
	bool IsAvailable() override {
		NotBuilt("cloud");
		return false;
	}
	void Awake() override { NotBuilt("cloud"); }
	void Start() override { NotBuilt("cloud"); }
	void Destroy() override { NotBuilt("cloud"); }
};
