#pragma once

#include "compliance/IRUVService.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Nobody has given the player one yet.
class RUVService final : public AbstractService, public IRUVService {
public:
	void GetRUV(engine::Callback<const std::string &>, engine::Callback<> fail) override { CallNextFrame(fail); }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
