/*
 * Keeps purchase counters, time stamps and milestone flags together, with the values that a new
 * player starts from. The order of the members has no effect on saves, since Fields sets the
 * layout.
 */
#pragma once

#include "save/TimeStamp.h"
#include "save/records/SaveRecord.h"

#include <optional>

// What the game knows of the player as a customer. InnerMetrics holds it while the game runs.
struct SaveData_InnerMetrics : ISaveFile {
	static constexpr int Format = 8;
	static constexpr const char *k_saveFileName = "_InnerMetrics";

	int GemsSpent = 0;
	int GemsPurchased = 0;
	int NumPurchasesMade = 0;
	int NumAdsWatched = 0;
	// Starts as true, unlike the other flags here.
	bool MetricsOn = true;
	TimeStamp TimeStamp_FirstSession;
	// Empty as long as no spend is known. It is mutable because the const Write fills it in when
	// purchases are counted without a stamp.
	mutable std::optional<TimeStamp> TimeStamp_MostRecentSpend;
	TimeStamp TimeStamp_MostRecentAdDialog;
	bool PurchaseFlag = false;
	int DollarsSpent = 0;
	int DollarsSpentCounted = 0;
	int chestOpenWithGem = 0;
	// Milestones that were reported already.
	bool eventSentLevel1Complete = false;
	bool eventSentLevel5Complete = false;
	bool eventSentLevel10Complete = false;
	bool eventSentLevel15Complete = false;
	bool eventSentLevel20Complete = false;
	bool eventSentLevel30Complete = false;
	bool eventSentLevel100Complete = false;
	bool eventSentFirstPurchase = false;
	bool eventSentDay7 = false;
	bool eventSentDay30 = false;
	bool eventSentHomeUnlocked = false;
	bool eventSent5PlusChestsOpenedWithGem = false;
	bool eventSent7PlusChestsOpenedWithGem = false;
	bool eventSentDragonPower30Reached = false;

	RECORD_OPERATIONS
};
