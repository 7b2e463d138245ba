#pragma once

#include "ads_crm/offers/ICRMServiceForOffer.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// Asks nobody yet.
class OlvetCRMServiceForOffer final : public AbstractService, public ICRMServiceForOffer {
public:
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
