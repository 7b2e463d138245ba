#pragma once

#include "save/records/SaveData_Retention.h"
#include "save/records/SaveData_Shop.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// The player: the wallet, the counter of GUIDs, what was bought, and where they were.
struct SaveData_PlayerData : ISaveFile {
	static constexpr int Format = 18;

	// These read the record from the running game, and put it back.
	static std::shared_ptr<SaveData_PlayerData> GetSaveDataObject();
	void InitGameWithLoadedPlayerData() const;
	// Rewards and dragons are also saved without the player. After a crash their GUIDs may be ahead of the player's
	// counter, or that is lost, and whoever got one of them again would take their place.
	static void SkipGuidsInUse();

	bool m_showingInfoBar = false;
	bool m_scrollLockActive = false;
	bool m_optOutFromAnalytics = false;
	uint64_t m_guidCounter = 0;
	int m_cap_emblems = 0;
	int m_cap_stone = 0;
	int m_cap_premium = 0;
	int m_cap_energy = 0;
	int m_emblems = 0;
	int m_stone = 0;
	int m_premium = 0;
	int m_energy = 0;
	std::optional<SaveData_TimeStamp> m_saveDataNextEnergyTimestamp;
	int m_earnedAdditionalConcurrentHarvesters = 0;
	std::string m_mostRecentHomeID;
	bool m_unlockedAnyCamps = false;
	bool m_wasSavedInLevel = false;
	std::string m_savedInLevelID;
	std::optional<SaveData_PermaCostIncs> m_permaCostIncs;
	std::optional<SaveData_Shop> m_shopSaveData;
	std::optional<SaveData_PurpleStarManager> m_purpleStarManagerData;
	std::optional<SaveData_DailyQuest> m_dailyQuestData;
	bool m_notificationsPermission_asked_1 = false;
	bool m_notificationsPermission_asked_2 = false;
	std::vector<int> spawnedStarGoals;
	std::vector<std::string> purchasedAlarmIds;
	int totalSleepReduction = 0;
	int eventCurrencyValue = 0;
	int64_t timeOfLastFreeGacha = 0;
	std::vector<std::string> startedEvents;
	int64_t timeOfEventEnd = 0;
	int64_t timeOfLastDailyChest = 0;
	int totalDailyChestsReceived = 0;
	std::vector<SaveData_VictoryChest> victoryChestsInventory;
	std::vector<std::shared_ptr<SaveData_Event>> eventsData;
	bool HasReceivedFreeTimeBoost = false;
	bool m_campMergeRequiresOverlap = false;
	bool m_campAllowChainReactions = true;
	std::optional<SaveData_TimeStamp> m_dragonWakingTimestamp;
	int m_totalDragonActions = -1;
	int m_socialDragonClaimed = 0;
	int m_invitesSent = 0;
	std::optional<SaveData_TimeStamp> m_inviteResetTimestamp;
	int m_giftsSent = 0;
	std::optional<SaveData_TimeStamp> m_giftResetTimestamp;
	std::optional<SaveData_TimeStamp> m_findFriendsResetTimestamp;
	std::vector<std::string> m_cachedFindFriendsIds;

	RECORD_OPERATIONS
};

// A wallet by itself, in which nothing is stored any more.
struct SaveData_Wallet : ISaveFile {
	int m_emblems = 0;
	int m_stone = 0;
	int m_premium = 0;
	int m_energy = 0;
	int m_cap_emblems = 0;
	int m_cap_stone = 0;
	int m_cap_premium = 0;
	int m_cap_energy = 0;

	RECORD_OPERATIONS
};
