/*
 * Carries the bought alarms, the star goals already used and the sleep reduction between the
 * player's save and the running game.
 */
#include "liveops/retention/HwAlarmClockManager.h"

#include "foundation/NotBuilt.h"
#include "save/records/SaveData_PlayerData.h"

std::set<std::string> HwAlarmClockManager::purchasedAlarmIds;
std::set<int> HwAlarmClockManager::spawnedStarGoals;

namespace HwAlarmClockManager {

// Replaces what was there instead of adding to it. The sets drop any duplicates of the saved
// lists.
void OnLoad(const SaveData_PlayerData &data) {
	spawnedStarGoals = {data.spawnedStarGoals.begin(), data.spawnedStarGoals.end()};
	purchasedAlarmIds = {data.purchasedAlarmIds.begin(), data.purchasedAlarmIds.end()};
	totalSleepReduction = data.totalSleepReduction;
}

// The lists are written over, in the ascending order of the sets.
void OnSave(SaveData_PlayerData &data) {
	data.spawnedStarGoals = {spawnedStarGoals.begin(), spawnedStarGoals.end()};
	data.purchasedAlarmIds = {purchasedAlarmIds.begin(), purchasedAlarmIds.end()};
	data.totalSleepReduction = totalSleepReduction;
}

} // namespace HwAlarmClockManager

// No clock rings in the camp yet.
void HwAlarmClockManager::OnEnterHome() {
	NotBuilt("clock rewards");
}

void HwAlarmClockManager::OnStarCountUpdated() {
	NotBuilt("clock rewards");
}
