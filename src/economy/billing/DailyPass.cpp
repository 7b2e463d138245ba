/*
 * Keeps the day count of the player's pass and converts it to and from its saved form. Missed days
 * are worked out from LastUpdatedTime and taken off on loading or when HasGemsToCollectToday asks,
 * so the count may lag until then.
 */
#include "economy/billing/DailyPass.h"

#include "foundation/Globals.h"
#include "foundation/values/HwDate.h"
#include "save/records/SaveData_Shop.h"

#include <algorithm>

bool DailyPass::CollectedToday() const {
	return DaysCollected > 0 && Globals::IsToday(LastCollectedTime);
}

bool DailyPass::HasGemsToCollectToday() {
	if (Instance && !Instance->CollectedToday())
		Instance->UpdateMissedDays();
	return AreGemsWaiting();
}

bool DailyPass::AreGemsWaiting() {
	// Days not yet taken off are allowed for: with 2 of them, 5 days left still give gems, but 2
	// left give none.
	return Instance && !Instance->CollectedToday() && Instance->DaysLeftToCollect > Instance->DaysToTakeOff();
}

int DailyPass::DaysToTakeOff() const {
	// The last day doesn't count as missed: 3 days ago makes 2, yesterday 0. A time ahead of the
	// clock gives 0 too.
	return std::max(0, Globals::DaysAgo(LastUpdatedTime) - 1);
}

void DailyPass::UpdateMissedDays() {
	if (int days = DaysToTakeOff(); days > 0) {
		DaysLeftToCollect -= days;
		LastUpdatedTime = HwDate::UtcNow();
	}
}

std::optional<SaveData_DailyPass> DailyPass::GetSaveDataObject() {
	// Missed days can push the count below zero, and such a pass isn't saved.
	if (!Instance || Instance->DaysLeftToCollect < 1)
		return std::nullopt;
	return SaveData_DailyPass{Instance->GemsPerDay,        Instance->TotalDaysStartedWith, Instance->DaysCollected,
							  Instance->DaysLeftToCollect, Instance->CreationTime,         Instance->LastCollectedTime,
							  Instance->LastUpdatedTime};
}

void DailyPass::InitFromSaveData(const SaveData_DailyPass &data) {
	Instance.emplace();
	Instance->GemsPerDay = data.GemsPerDay;
	Instance->TotalDaysStartedWith = data.TotalDaysStartedWith;
	Instance->DaysCollected = data.DaysCollected;
	Instance->DaysLeftToCollect = data.DaysLeftToCollect;
	Instance->CreationTime = data.CreationTime;
	Instance->LastCollectedTime = data.LastCollectedTime;
	Instance->LastUpdatedTime = data.LastUpdatedTime;
	Instance->UpdateMissedDays();
}
