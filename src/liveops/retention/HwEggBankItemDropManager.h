#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/NotBuilt.h"
#include "foundation/values/Ranges.h"

#include <string>
#include <vector>

// What drops jeweled eggs.
enum class HwEggBankItemDropEvent { None, DailyChest, Mirt };
ENUM_NAMES(HwEggBankItemDropEvent, None, DailyChest, Mirt)

// One row of what the egg bank's mystery egg can hold.
struct HwEggBankMysteryEggLootData {
	std::string saveId;
	std::string prefabName;
	int weight = 0;
	// How many of the kind it gives.
	RangeI rangeDrop;
};

// Decides when jeweled eggs drop and what is in them.
namespace HwEggBankItemDropManager {

inline std::vector<HwEggBankMysteryEggLootData> MysteryEggLoots;

// One name for each egg that drops this time.
inline std::vector<std::string> TrySpawnEggBankItems(HwEggBankItemDropEvent dropEvent) {
	NotBuilt("clock rewards");
	return {};
}

} // namespace HwEggBankItemDropManager
