#pragma once

// The button of the rewards that wait for the camp.
namespace Component_Lumo_LevelLootWorldButton {
// -1 for none.
inline int CurrentLevelRewardCount = -1;
inline void ClearLevelLootCount() {
	CurrentLevelRewardCount = -1;
}
} // namespace Component_Lumo_LevelLootWorldButton
