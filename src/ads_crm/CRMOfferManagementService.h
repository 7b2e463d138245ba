#pragma once

#include "ads_crm/ICRMOfferManagementService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are none yet.
class CRMOfferManagementService final : public AbstractService, public ICRMOfferManagementService {
public:
	void LoadOffers() override { NotBuilt("offers"); }
	bool ShowOffer(const std::string &) override {
		NotBuilt("offers");
		return false;
	}
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
