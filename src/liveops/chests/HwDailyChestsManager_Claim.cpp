// How the daily chest is claimed.

#include "foundation/values/HwDate.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"

void HwDailyChestsManager::ResetDailyChestTimer() {
	_timeOfLastDailyChest = HwDate::UtcNow();
	_totalDailyFreeChestsReceived++;
	// Comes last, so that the time and the count have both changed before the save.
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

std::string HwDailyChestsManager::TryClaimChest() {
	if (!CanClaimChest())
		return {};
	// Must be read before the reset, which raises the count that picks the row; read afterwards,
	// it would name the following chest.
	std::string id = GetIdOfNextDailyChest();
	ResetDailyChestTimer();
	HwAnalyticsHelper::SendRewardChestEvent("loyalty", "collected", id, -1, -1);
	return id;
}
