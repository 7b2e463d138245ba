/*
 * Answers a GetRUV request only with its failure callback, handed to CallNextFrame instead of
 * being called inside GetRUV; the success callback is never used.
 */
#pragma once

#include "compliance/IRUVService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Nobody has given the player one yet.
class RUVService final : public AbstractService, public IRUVService {
public:
	void GetRUV(engine::Callback<const std::string &>, engine::Callback<> fail) override {
		NotBuilt("privacy");
		CallNextFrame(fail);
	}
	void Awake() override { NotBuilt("privacy"); }
	void Start() override { NotBuilt("privacy"); }
	void Destroy() override { NotBuilt("privacy"); }
};
