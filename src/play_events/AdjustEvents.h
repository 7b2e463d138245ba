#pragma once

#include <string>

// The milestones of a player that the attribution service counts. Each is reported once per save: its flag in the
// player's metrics is set even though the analytics service drops the event.
namespace AdjustEvents {

// Reports a start on the seventh or the thirtieth day after the first session.
void OnLaunch();
// Call this once the purchase is counted in the player's metrics.
void OnPurchase();
void OnLevelComplete(const std::string &levelId);
void OnHomeUnlock();
void OnChestOpenedWithGem();
// Takes the new total. One that jumps over 30 is never reported.
void OnDragonPowerIncrease(int value);

} // namespace AdjustEvents
