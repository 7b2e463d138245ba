#pragma once

#include "ads_crm/ICRMService.h"
#include "framework/AbstractService.h"

// There are no gifts yet, so it never calls back.
class CRMService final : public AbstractService, public ICRMService {
public:
	void RedeemGift(engine::Callback<>, engine::Callback<>) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
