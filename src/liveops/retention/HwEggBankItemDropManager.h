#pragma once

#include "foundation/values/Ranges.h"

#include <string>
#include <vector>

// One row of what the egg bank's mystery egg can hold.
struct HwEggBankMysteryEggLootData {
	std::string saveId;
	std::string prefabName;
	int weight = 0;
	// How many of the kind it gives.
	RangeI rangeDrop;
};

// Decides when jeweled eggs drop and what is in them.
// NotBuilt("clock rewards"): only what the list of drop rates reads is here.
namespace HwEggBankItemDropManager {

inline std::vector<HwEggBankMysteryEggLootData> MysteryEggLoots;

} // namespace HwEggBankItemDropManager
