#pragma once

#include <string>

// Milestones of the player that the makers' advertisers count.
namespace AdjustEvents {
inline void OnLaunch() {}
inline void OnDragonPowerIncrease(int value) {}
inline void OnLevelComplete(const std::string &levelId) {}
inline void OnHomeUnlock() {}
inline void OnChestOpenedWithGem() {}
} // namespace AdjustEvents
