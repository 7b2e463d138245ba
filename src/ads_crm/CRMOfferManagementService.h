#pragma once

#include "ads_crm/ICRMOfferManagementService.h"
#include "framework/AbstractService.h"

// There are none yet.
class CRMOfferManagementService final : public AbstractService, public ICRMOfferManagementService {
public:
	void LoadOffers() override {}
	bool ShowOffer(const std::string &) override { return false; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
