#pragma once

#include "engine/core/Ref.h"
#include "engine/time/DateTime.h"

#include <optional>

class PremiumCurrencyPackDefinition;
struct SaveData_DailyPass;

// Gems for every day of a subscription, to be collected once a day. Days without a visit are lost.
class DailyPass {
public:
	// The player's pass, or none without a subscription.
	static std::optional<DailyPass> Instance;

	static void NewDailyPassPurchased(engine::Def<PremiumCurrencyPackDefinition> pack);
	static void CRM_CreditDailyGemPack();
	// Takes off the days that were missed, and tells whether today's gems wait.
	static bool HasGemsToCollectToday();
	// Answers the same, but leaves the days to be taken off later. Counted bit by bit they would come out fewer.
	static bool AreGemsWaiting();
	static void ShowDailyGemsCollectedDialogAndTryGiveGems();
	static std::optional<SaveData_DailyPass> GetSaveDataObject();
	static void InitFromSaveData(const SaveData_DailyPass &data);
	static void Debug_ClearDailyPass();
	static void Debug_SetDaysLeft(int days);
	static void Debug_SetTodayAsNotCollected();

	void TryGiveTodaysGems();
	void UpdateMissedDays();
	int DaysMissed() const { return TotalDaysStartedWith - DaysCollected - DaysLeftToCollect; }
	bool CollectedToday() const;

	int GemsPerDay = 0;
	int TotalDaysStartedWith = 0;
	int DaysCollected = 0;
	int DaysLeftToCollect = 0;
	// The time of the purchase, in UTC.
	engine::DateTime CreationTime;
	engine::DateTime LastCollectedTime;
	engine::DateTime LastUpdatedTime;

private:
	// The missed days that UpdateMissedDays hasn't taken off yet.
	int DaysToTakeOff() const;
};
inline std::optional<DailyPass> DailyPass::Instance;
