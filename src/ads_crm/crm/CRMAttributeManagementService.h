#pragma once

#include "ads_crm/crm/ICRMAttributeManagementService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"

// Keeps none yet.
class CRMAttributeManagementService final : public AbstractService, public ICRMAttributeManagementService {
public:
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
