#pragma once

#include "ads_crm/ICRMService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are no gifts yet, so it never calls back.
class CRMService final : public AbstractService, public ICRMService {
public:
	void RedeemGift(engine::Callback<>, engine::Callback<>) override { NotBuilt("offers"); }
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
