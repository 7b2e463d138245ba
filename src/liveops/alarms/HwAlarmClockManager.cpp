#include "liveops/alarms/HwAlarmClockManager.h"

#include "foundation/assets/PrefabNames.h"
#include "save/records/SaveData_PlayerData.h"

#include <algorithm>

namespace HwAlarmClockManager {

namespace {

Alarm Find(const std::string &value, std::string HwAlarmClock::*field) {
	auto alarm = std::ranges::find(alarmClocks, value, field);
	return alarm == alarmClocks.end() ? nullptr : &*alarm;
}

HwAlarmClock Offer(const char *id, int timeout, int discount) {
	return {.id = id,
			.iapId = id,
			.prefabName = PrefabDB::kPrefabName_AlarmBonus_0,
			.sleepReduction = 15,
			.timeout = timeout,
			.discount = discount};
}

} // namespace

const std::array<HwAlarmClock, 3> alarmClocks = {
	Offer("alarm_bonus_1", 30 * 60, 75), Offer("alarm_bonus_2", 2 * 3600, 25), Offer("alarm_bonus_3", 24 * 3600, 0)};
std::set<std::string> purchasedAlarmIds;
std::set<int> spawnedStarGoals;

Alarm GetAlarmClockWithId(const std::string &id) {
	return Find(id, &HwAlarmClock::id);
}

Alarm GetAlarmClockWithStoreId(const std::string &storeId) {
	return Find(storeId, &HwAlarmClock::iapId);
}

bool IsPurchased(const HwAlarmClock &alarm) {
	return purchasedAlarmIds.contains(alarm.id);
}

bool HasRemainingAlarms() {
	return purchasedAlarmIds.size() < alarmClocks.size();
}

bool HasRemainingStarGoals() {
	return spawnedStarGoals.size() < starGoals.size();
}

void OnLoad(const SaveData_PlayerData &data) {
	spawnedStarGoals = {data.spawnedStarGoals.begin(), data.spawnedStarGoals.end()};
	purchasedAlarmIds = {data.purchasedAlarmIds.begin(), data.purchasedAlarmIds.end()};
	totalSleepReduction = data.totalSleepReduction;
}

void OnSave(SaveData_PlayerData &data) {
	data.spawnedStarGoals = {spawnedStarGoals.begin(), spawnedStarGoals.end()};
	data.purchasedAlarmIds = {purchasedAlarmIds.begin(), purchasedAlarmIds.end()};
	data.totalSleepReduction = totalSleepReduction;
}

} // namespace HwAlarmClockManager
