/*
 * Holds nothing, and its three lifecycle calls return without doing any work.
 */
#pragma once

#include "ads_crm/ICRMServiceForOffer.h"
#include "framework/AbstractService.h"

// Asks nobody yet.
class OlvetCRMServiceForOffer final : public AbstractService, public ICRMServiceForOffer {
public:
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
