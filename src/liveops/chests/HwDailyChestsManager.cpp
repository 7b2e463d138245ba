/*
 * Keeps the time of the last daily chest and the count of chests given. The time plus the interval
 * decides when the next is ready, and the count decides which one it is. No timer runs here: each
 * answer is worked out from the current UTC time.
 */
#include "liveops/chests/HwDailyChestsManager.h"

#include "foundation/values/HwDate.h"
#include "liveops/chests/DailyChestDefinition.h"
#include "save/records/SaveData_PlayerData.h"

namespace HwDailyChestsManager {

engine::DateTime _timeOfLastDailyChest;

bool IsDailyChestUnlocked() {
	return HwDate::UtcNow() > _timeOfLastDailyChest + dailyChestInterval;
}

engine::TimeSpan GetTimeUntilDailyChestUnlocked() {
	// Negative once the chest is overdue; HwDailyChestView tells by the sign which label to show.
	return _timeOfLastDailyChest + dailyChestInterval - HwDate::UtcNow();
}

float GetFractionOfTimeLeft() {
	// After 5.75 of the 23 hours 17.25 are left, which gives 1 - 0.75 = 0.25.
	return float(1 - GetTimeUntilDailyChestUnlocked().TotalSeconds() / dailyChestInterval.TotalSeconds());
}

std::string GetIdOfNextDailyChest() {
	// The count of chests received is also the index of the next: 0 gives the first row.
	engine::Def<DailyChestDefinition> row =
		DailyChestDefinition::GetChestDefinitionAfterDays(_totalDailyFreeChestsReceived);
	return row ? row->ChestId : "";
}

bool CanClaimChest() {
	return IsDailyChestUnlocked() && !DailyChestDefinition::Definitions.empty();
}

void FastForwardToNextChest() {
	_timeOfLastDailyChest = HwDate::UtcNow() - dailyChestInterval;
}

void OnLoad(const SaveData_PlayerData &data) {
	_timeOfLastDailyChest = HwDate::Mend(HwDate::FromSavedFileTime(data.timeOfLastDailyChest));
	_totalDailyFreeChestsReceived = data.totalDailyChestsReceived;
}

void OnSave(SaveData_PlayerData &data) {
	// A default time means that none was set. This changes the running value too, not just the
	// record.
	if (_timeOfLastDailyChest == engine::DateTime())
		_timeOfLastDailyChest = HwDate::UtcNow() - engine::TimeSpan::FromDays(5);
	data.timeOfLastDailyChest = _timeOfLastDailyChest.FileTime();
	data.totalDailyChestsReceived = _totalDailyFreeChestsReceived;
}

} // namespace HwDailyChestsManager
