#pragma once

#include "compliance/IPictoloomService.h"
#include "framework/AbstractService.h"

// All clear.
class PictoloomService final : public AbstractService, public IPictoloomService {
public:
	UserStateData GetUserState() override { return {.state = "CLEAR"}; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
