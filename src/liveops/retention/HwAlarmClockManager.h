#pragma once

#include "foundation/NotBuilt.h"

#include <set>
#include <string>
#include <vector>

struct SaveData_PlayerData;

// The alarm clocks that shorten the dragons' sleep: which were bought, and at which counts of stars one has appeared.
namespace HwAlarmClockManager {

extern std::set<std::string> purchasedAlarmIds;
extern std::set<int> spawnedStarGoals;
// In percent.
inline int totalSleepReduction = 0;

inline int GetSleepReduction() {
	return totalSleepReduction;
}
void OnStarCountUpdated();
void OnEnterHome();
// The alarm clock of that pack has been paid for.
inline void OnPurchaseAlarm(const std::string &packID) {
	NotBuilt("clock rewards");
}
void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);

} // namespace HwAlarmClockManager
