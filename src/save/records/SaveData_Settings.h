#pragma once

#include "save/TimeStamp.h"
#include "save/records/SaveRecord.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// What the player has set in the options, their name, and how many videos they have watched for a reward.
struct SaveData_Settings : ISaveFile {
	static constexpr int Format = 8;

	static std::shared_ptr<SaveData_Settings> GetSaveDataObject();
	void InitSettingsFromSaveData() const;

	bool m_soundOn = false;
	bool m_musicOn = false;
	bool m_tutorialOn = false;
	bool m_noPurchaseModeOn = false;
	float m_performanceVsBatteryRatio = 0;
	bool m_tapConfirmOn = false;
	bool m_campAutonomyOn = false;
	std::string m_playerName;
	// Times are file times in UTC.
	int m_rvChaliceWatchCount = 0;
	int64_t m_rvChaliceWatchTime = 0;
	int m_rvDragonSleepWatchCount = 0;
	int64_t m_rvDragonSleepWatchTime = 0;
	bool m_isDorviEnabled = false;
	bool m_preferDragonMerge = false;

	RECORD_OPERATIONS
};

// Which tips the player has seen, so that none comes twice.
struct SaveData_Tutorial : ISaveFile {
	static constexpr int Format = 1;
	static constexpr const char *SaveFileNameStart = "Tutorial";

	std::vector<std::string> m_tipsShownBefore;

	RECORD_OPERATIONS
};

// What the game knows of the player as a customer. InnerMetrics holds it while the game runs.
struct SaveData_InnerMetrics : ISaveFile {
	static constexpr int Format = 8;
	static constexpr const char *k_saveFileName = "_InnerMetrics";

	int GemsSpent = 0;
	int GemsPurchased = 0;
	int NumPurchasesMade = 0;
	int NumAdsWatched = 0;
	bool MetricsOn = true;
	TimeStamp TimeStamp_FirstSession;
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

// Which kinds of objects the player has seen and tapped.
struct SaveData_ObjectDefState : ISaveFile {
	static constexpr int Format = 2;
	static constexpr const char *k_saveFileName = "_ObjectDefState";

	static std::shared_ptr<SaveData_ObjectDefState> GetSaveDataObject();
	void InitObjectDefStateFromSaveData() const;

	std::vector<std::string> m_discoveredItems;
	std::vector<std::string> m_justDiscoveredItems;
	std::vector<std::string> m_everTappedForTapArrows;

	RECORD_OPERATIONS
};

// Which breeds the player has discovered, and which of them they have looked at in the book of dragons.
struct SaveData_DragonBook : ISaveFile {
	static constexpr int Format = 1;

	std::vector<std::string> seenBreeds;
	std::vector<std::string> discoveredBreeds;

	RECORD_OPERATIONS
};
