#pragma once

#include "save/records/SaveRecord.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

struct VictoryChestVO;

// The merchant's quest. Times are file times in UTC.
struct SaveData_DailyQuest {
	static constexpr int Format = 1;

	int numOfTimesPlayerEnteredCamp = 0;
	int numOfQuestsCompleted = 0;
	bool isEnabled = false;
	bool hasFeature = false;
	bool playerHasLookedAtQuest = false;
	int64_t lastRefreshTime = 0;
	std::string previousQuestId;
	// Whether he asks for something now. What follows counts only then.
	bool hasActiveQuest = false;
	std::string questId;
	std::string questTextKey;
	std::string requestedItemId;
	int requestedItemCount = 0;
	int collectedItemCount = 0;
	std::string rewardedItemId;
	int rewardItemCount = 0;
	float bonusChance = 0;
	std::string bonusItemId;
	int bonusItemCount = 0;

	RECORD_OPERATIONS
};

// The stored form of a slot for a chest from a won level. The time is a file time in UTC.
struct SaveData_VictoryChest {
	static constexpr int Format = 1;

	VictoryChestVO ToVictoryChestVO() const;

	std::string m_chestPrefabName;
	int64_t m_timeUnlockStarted = 0;
	bool m_hasStartedUnlocking = false;

	RECORD_OPERATIONS
};

// The file of the egg bank. It has no fields of its own: it writes and reads the HwEggBankManager itself.
struct SaveData_EggBank : ISaveFile {
	static std::shared_ptr<SaveData_EggBank> GetSaveDataObject();

	RECORD_OPERATIONS
};

// The player's way through one live event. It outlives the event, for what is offered at its end.
struct SaveData_Event {
	static constexpr int Format = 4;

	// The server's time decides.
	bool IsEventOver() const;

	std::string m_eventId;
	int m_eventProgress = 0;
	bool m_hasUserStartedEvent = false;
	// A file time in UTC; 0 is never.
	int64_t m_timeOfLastFreeGacha = 0;
	// Unix seconds.
	int64_t m_timeOfEventEnd = 0;
	bool m_hasTeaserBeenShown = false;
	bool m_hasEventStartedBeenShown = false;
	bool m_userReceivedFinalMissionReward = false;
	std::string m_eventName;
	std::vector<std::string> m_rewardIds;
	std::vector<int> m_rewardProgressThresholds;
	bool m_hasUserSeenEventUpSellPopup = false;
	bool m_hasUserSeenDoubleOffer = false;
	std::optional<std::string> m_eventAtlasName;
	std::optional<std::string> m_eventIconName;

	RECORD_OPERATIONS
};

// The player's way through a competition, an earlier kind of event. The game has none any more, but player files still
// hold such records.
struct SaveData_Event_Challenge {
	static constexpr int Format = 2;

	bool IsEventOver() const;

	std::string m_leaderboardKey;
	bool m_hasPlayerEnteredEvent = false;
	int64_t m_timeOfEventEnd = 0;
	bool m_hasPlayerReceivedFinalReward = false;
	std::string m_rawJson;
	int m_cumulativeScore = -1;

	RECORD_OPERATIONS
};
