#pragma once

#include "foundation/NotBuilt.h"

// The button of the rewards that wait for the camp.
namespace Component_Lumo_LevelLootWorldButton {
// -1 until they have been counted.
inline int CurrentLevelRewardCount = -1;
inline void ClearLevelLootCount() {
	NotBuilt("world map"); // There is no button to refresh.
	CurrentLevelRewardCount = 0;
}
} // namespace Component_Lumo_LevelLootWorldButton
