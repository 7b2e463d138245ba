/*
 * Fills the place of the attribute service without any state: its three lifecycle calls do
 * nothing.
 */
#pragma once

#include "ads_crm/ICRMAttributeManagementService.h"
#include "framework/AbstractService.h"

// Keeps none yet.
class CRMAttributeManagementService final : public AbstractService, public ICRMAttributeManagementService {
public:
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
