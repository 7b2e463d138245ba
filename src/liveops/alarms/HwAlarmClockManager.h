#pragma once

#include "engine/core/Ref.h"
#include "liveops/alarms/HwAlarmClock.h"

#include <array>
#include <set>
#include <string>
#include <vector>

class Component_AlarmBonus;
class LootOrb;
struct SaveData_PlayerData;

// The alarm clocks that shorten the dragons' sleep: which were bought, and at which counts of stars one has appeared.
// At each such count an offer drops into the camp, and binds itself to an alarm that is neither bought nor on offer.
namespace HwAlarmClockManager {

using Alarm = engine::Def<const HwAlarmClock>;

extern const std::array<HwAlarmClock, 3> alarmClocks;
// Counts of the camp's stars.
inline constexpr std::array<int, 9> starGoals = {10, 15, 22, 40, 55, 70, 125, 135, 145};

extern std::set<std::string> purchasedAlarmIds;
extern std::set<int> spawnedStarGoals;
// In percent.
inline int totalSleepReduction = 0;

inline int GetSleepReduction() {
	return totalSleepReduction;
}
// Each is none for an id that no alarm has.
Alarm GetAlarmClockWithId(const std::string &id);
Alarm GetAlarmClockWithStoreId(const std::string &storeId);
bool IsPurchased(const HwAlarmClock &alarm);
bool HasRemainingAlarms();
bool HasRemainingStarGoals();
void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);

// ---- In the camp ----

bool IsEnabled();
bool IsInHome();
int GetStarCount();
std::vector<engine::Ref<Component_AlarmBonus>> GetAlarmBonusesOnBoard();
std::vector<engine::Ref<LootOrb>> GetAlarmBonusesInsideOrbs();
// The offers that are out, on a square or in an orb.
int GetAlarmBonusCountOnBoard();
engine::Ref<Component_AlarmBonus> GetInGameAlarmBonusWithId(const std::string &id);
// The first alarm that is neither bought nor bound to an offer on a square.
Alarm GetNextAlarmClock();
bool CanSpawnAlarm();
// The unused counts that so many stars have reached, but no more of them than alarms are left to offer.
std::vector<int> GetAwardingStarGoals(int stars);
void SpawnFor(int starGoal);

void OnStarCountUpdated();
void OnEnterHome();
// The alarm clock of that pack has been paid for. The billing calls this inside its one write.
void OnPurchaseAlarm(const std::string &packID);
void OnAlarmsMerge();

} // namespace HwAlarmClockManager
