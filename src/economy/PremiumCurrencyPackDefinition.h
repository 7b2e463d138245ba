#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

#include <string>

// A product that is paid for with money, from one row of the catalogue.
class PremiumCurrencyPackDefinition {
public:
	// None when the catalogue lacks it.
	static engine::Def<PremiumCurrencyPackDefinition> GetStarterPackDefinition() {
		NotBuilt("shops");
		return nullptr;
	}

	// The product's id in the store.
	std::string CorvaID;
	std::string DebugAnalyticsStoreItemName;
};
