#pragma once

#include "framework/AbstractService.h"
#include "sync/IGameBackendService.h"

// Out of reach, so far.
class GameBackendService final : public AbstractService, public IGameBackendService {
public:
	bool IsAuthenticated() override { return false; }
	bool IsAvailable() override { return false; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
