#pragma once

#include "engine/core/Ref.h"
#include "engine/time/DateTime.h"

#include <optional>
#include <string>

class MatchObjectDefinition;
struct SaveData_DailyQuest;

// What the merchant asks for now, and what he pays.
struct DailyQuestActiveInfo {
	std::string questId;
	std::string questTextKey;
	std::string requestedItemId;
	int requestedItemCount = 0;
	int collectedItemCount = 0;
	std::string rewardedItemId;
	int rewardItemCount = 0;
	// In percent.
	float bonusChance = 0;
	std::string bonusItemId;
	int bonusItemCount = 0;
};

struct DailyQuest {
	int numOfTimesPlayerEnteredCamp = 0;
	int numOfQuestsCompleted = 0;
	bool isEnabled = false;
	bool hasFeature = true;
	bool playerHasLookedAtQuest = false;
	// In UTC; 1970 is never.
	engine::DateTime lastRefreshTime = engine::DateTime::FromUnixSeconds(0);
	std::optional<DailyQuestActiveInfo> activeQuestInfo;
	std::string previousQuestId;
};

// The travelling merchant's request of the day.
class DailyQuestManager {
public:
	DailyQuestManager() = default;
	explicit DailyQuestManager(const SaveData_DailyQuest &data);
	SaveData_DailyQuest GetSaveDataObject() const;

	void OnEnterCamp(bool forceSpawn);
	// The ship was tapped: the quest's dialog opens.
	void OnTap();
	bool IsEnabled() const { return quest.isEnabled; }
	// Until the next refresh, and below 0 once that is due or when the clock was set back.
	engine::TimeSpan GetTimeRemaining() const;
	bool HasQuest() const { return quest.activeQuestInfo.has_value(); }
	engine::Def<MatchObjectDefinition> GetRequestedItemDefinition() const;

	DailyQuest quest;
};
