// How a chest from a won level comes into its slot.

#include "analytics/HwAnalyticsHelper.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/retention/VictoryChestManager.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_World.h"

#include <algorithm>

namespace VictoryChestManager {

// The tier is the number of thresholds passed: 199 healed gives 0, 200 gives 1 and 375 gives 2.
// Without the camp or its stats it is 0.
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
	// The first free slot is taken, so a chest can land before older ones.
	auto slot = std::ranges::find_if_not(chestsInventory, &VictoryChestVO::IsNotEmpty);
	// When all slots are taken the new chest is dropped: no event is sent and no slot changes.
	if (slot == chestsInventory.end()) {
		Globals::ReportError("Tried to add victory chest to inventory but it's full.");
		return;
	}
	// Sent before the slot is filled, so the count leaves out the new chest: the first one reports
	// 0.
	HwAnalyticsHelper::SendRewardChestEvent("victory", "received", chestPrefabName, NumberOfOccupiedSlots(), -1);
	*slot = VictoryChestVO(chestPrefabName, HwDate::UtcNow(), false);
	// Fired after the slot is filled, so that listeners already find the chest there.
	UpdatedChests.Fire();
	engine::Log::Info("[HOLLOWMIR] Victory Chest: Added chest");
}

// The fraction is cut off, not rounded: 1 day, 5 hours and 50 minutes give 29.
std::string FormatHours(engine::TimeSpan timeSpan) {
	return engine::Format(ScriptLocalization::Script::Time_Hour_Unit(), int(timeSpan.TotalHours()));
}

} // namespace VictoryChestManager
