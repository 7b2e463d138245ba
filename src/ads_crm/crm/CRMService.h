#pragma once

#include "ads_crm/crm/ICRMService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are no gifts yet, so it never calls back.
class CRMService final : public AbstractService, public ICRMService {
public:
	void RedeemGift(engine::Callback<>, engine::Callback<>) override { NotBuilt("offers"); }
	void RedeemPromoCode(const std::string &, engine::Callback<>, engine::Callback<>) override { NotBuilt("offers"); }
	void GetServerUserAttributes(engine::Callback<const engine::Json &>, engine::Callback<> onError) override {
		NotBuilt("offers");
		onError();
	}
	void SetUserAttributesEnabled(bool enabled) override { isServerAttributesEnabled = enabled; }
	bool IsUserAttributesEnabled() override { return isServerAttributesEnabled; }
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }

private:
	bool isServerAttributesEnabled = false;
};
