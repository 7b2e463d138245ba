#pragma once

#include "engine/time/DateTime.h"

#include <string>

struct SaveData_PlayerData;

// The chest that the camp gives every 23 hours.
namespace HwDailyChestsManager {

inline const engine::TimeSpan dailyChestInterval = engine::TimeSpan::FromHours(23);
// In UTC; five days ago in a new game, so that a chest is ready.
extern engine::DateTime _timeOfLastDailyChest;
inline int _totalDailyFreeChestsReceived = 0;

bool IsDailyChestUnlocked();
engine::TimeSpan GetTimeUntilDailyChestUnlocked();
// The share of the wait that has passed, whatever the name says.
float GetFractionOfTimeLeft();
std::string GetIdOfNextDailyChest();
inline int GetTotalChestsCollected() {
	return _totalDailyFreeChestsReceived;
}
// A chest is ready, and the sheet names one.
bool CanClaimChest();
// Counts the chest and saves the player data.
void ResetDailyChestTimer();
// Empty when none is ready.
std::string TryClaimChest();
void FastForwardToNextChest();
void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);

} // namespace HwDailyChestsManager
