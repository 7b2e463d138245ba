#pragma once

#include "ads_crm/ICRMOfferManagementService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// There are none yet.
class CRMOfferManagementService final : public AbstractService, public ICRMOfferManagementService {
public:
	std::vector<std::shared_ptr<QDCRMOffer>> GetOffers() override {
		NotBuilt("offers");
		return {};
	}
	int GetShowCount(const std::string &) override {
		NotBuilt("offers");
		return 1;
	}
	void LoadOffers() override { NotBuilt("offers"); }
	bool ShowOffer(const std::string &) override {
		NotBuilt("offers");
		return false;
	}
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
