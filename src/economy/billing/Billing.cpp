#include "economy/billing/Billing.h"

#include "economy/PremiumCurrencyPackDefinition.h"
#include "foundation/NotBuilt.h"

void Billing::Initialize() {
	if (!Instance)
		Instance = std::make_unique<Billing>();
	Instance->InitializeInstance();
}

void Billing::InitializeInstance() {
	if (Initialized)
		return;
	PremiumCurrencyPackDefinition::LoadDefinitions();
	Initialized = true;
}

void Billing::TryMakePurchase(Pack) {
	NotBuilt("shops");
}

Billing::Pack Billing::PackBeingPaid() const {
	return m_packBeingPaid;
}

void Billing::RestorePurchases(engine::Callback<bool>) {
	NotBuilt("shops");
}
