// How a chest from a won level comes into its slot, unlocks there, and leaves it for the camp.

#include "economy/CampDelivery.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_PlayerData.h"

#include <algorithm>

namespace {

void SavePlayer() {
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

} // namespace

// Both fields are set before the save, so that the written data holds the flag together with its
// start time.
void VictoryChestVO::StartUnlocking() {
	m_hasStartedUnlocking = true;
	m_timeUnlockStarted = HwDate::UtcNow();
	SavePlayer();
}

namespace VictoryChestManager {

// Counts the thresholds that the healed land of the camp exceeds. The comparison is strict: 199
// healed gives tier 0, 200 gives 1, and 375 gives 2. A camp that is missing, or has no stats yet,
// counts as 0 healed.
int GetCurrentTierIndex() {
	engine::Def<LevelData> camp = LevelDataManager::Get(Globals::k_homeLevelID);
	int healed = camp && camp->HomeStats ? camp->HomeStats->m_healedLand : 0;
	return int(std::ranges::count_if(CHEST_THRESHOLDS, [healed](int threshold) { return healed > threshold; }));
}

bool IsThereFreeSpace() {
	return NumberOfOccupiedSlots() < chestCount;
}

int NumberOfOccupiedSlots() {
	return int(std::ranges::count_if(chestsInventory, &VictoryChestVO::IsNotEmpty));
}

// The next save of the player's data keeps it.
void AddNewChestToInventory(const std::string &chestPrefabName) {
	auto slot = std::ranges::find_if_not(chestsInventory, &VictoryChestVO::IsNotEmpty);
	if (slot == chestsInventory.end()) {
		Globals::ReportError("Tried to add victory chest to inventory but it's full.");
		return;
	}
	// Sent before the slot is filled, so the number of occupied slots leaves the new chest out:
	// the first chest reports 0.
	HwAnalyticsHelper::SendRewardChestEvent("victory", "received", chestPrefabName, NumberOfOccupiedSlots(), -1);
	*slot = VictoryChestVO(chestPrefabName, HwDate::UtcNow(), false);
	UpdatedChests.Fire();
	engine::Log::Info("[HOLLOWMIR] Victory Chest: Added chest");
}

// An index outside 0 to 2 throws from at(). That no other chest is unlocking isn't checked here,
// so CanStartUnlocking() has to be asked beforehand.
void StartUnlocking(int chestIndex) {
	VictoryChestVO &slot = chestsInventory.at(size_t(chestIndex));
	slot.StartUnlocking();
	UpdatedChests.Fire();
	HwAnalyticsHelper::SendRewardChestEvent("victory", "unlock_started", slot.m_chestPrefabName,
											NumberOfOccupiedSlots(), -1);
}

void CollectChest(int chestIndex, bool isSkipped) {
	VictoryChestVO &slot = chestsInventory.at(size_t(chestIndex));
	// The event reads the chest's name and time, so it has to go out before SetEmpty(). The count
	// of occupied slots still includes this chest.
	HwAnalyticsHelper::SendRewardChestEvent("victory", isSkipped ? "unlock_skipped" : "collected",
											slot.m_chestPrefabName, NumberOfOccupiedSlots(),
											slot.TimeToUnlockInSeconds());
	slot.SetEmpty();
	SavePlayer();
	UpdatedChests.Fire();
}

// Must run before CollectChest() for the same slot, because the kind is read from the slot and is
// none once that is empty.
void PlaceChest(int chestIndex) {
	DeliverToCamp({chestsInventory.at(size_t(chestIndex)).Kind()});
}

} // namespace VictoryChestManager
