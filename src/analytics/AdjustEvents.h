#pragma once

// Milestones of the player that the makers' advertisers count.
namespace AdjustEvents {
inline void OnLaunch() {}
inline void OnDragonPowerIncrease(int value) {}
} // namespace AdjustEvents
