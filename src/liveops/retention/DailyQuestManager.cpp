/*
 * Turns the saved record of the daily quest into the live one and back, and answers what is asked
 * for and how long it still stands. Whether a quest is active rests on one thing, the optional
 * activeQuestInfo: the constructor fills it when the record says so, and HasQuest guards the reads
 * of it here.
 */
#include "liveops/retention/DailyQuestManager.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/NotBuilt.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"
#include "save/records/SaveData_Retention.h"

DailyQuestManager::DailyQuestManager(const SaveData_DailyQuest &data) {
	quest.numOfTimesPlayerEnteredCamp = data.numOfTimesPlayerEnteredCamp;
	quest.numOfQuestsCompleted = data.numOfQuestsCompleted;
	quest.isEnabled = data.isEnabled;
	quest.playerHasLookedAtQuest = data.playerHasLookedAtQuest;
	quest.previousQuestId = data.previousQuestId;
	quest.lastRefreshTime = HwDate::FromSavedFileTime(data.lastRefreshTime);
	// The values go in by position, so they must keep the order of DailyQuestActiveInfo's fields.
	// Two neighbouring counts in the wrong order would still compile.
	if (data.hasActiveQuest)
		quest.activeQuestInfo = {data.questId,
								 data.questTextKey,
								 data.requestedItemId,
								 data.requestedItemCount,
								 data.collectedItemCount,
								 data.rewardedItemId,
								 data.rewardItemCount,
								 data.bonusChance,
								 data.bonusItemId,
								 data.bonusItemCount};
}

SaveData_DailyQuest DailyQuestManager::GetSaveDataObject() const {
	SaveData_DailyQuest data;
	data.numOfTimesPlayerEnteredCamp = quest.numOfTimesPlayerEnteredCamp;
	data.numOfQuestsCompleted = quest.numOfQuestsCompleted;
	data.isEnabled = quest.isEnabled;
	data.hasFeature = quest.hasFeature;
	data.playerHasLookedAtQuest = quest.playerHasLookedAtQuest;
	data.lastRefreshTime = quest.lastRefreshTime.FileTime();
	data.previousQuestId = quest.previousQuestId;
	data.hasActiveQuest = HasQuest();
	// Without a quest the record keeps its default values for the rest, and the empty optional
	// below must not be dereferenced.
	if (!HasQuest())
		return data;
	const DailyQuestActiveInfo &active = *quest.activeQuestInfo;
	data.questId = active.questId;
	data.questTextKey = active.questTextKey;
	data.requestedItemId = active.requestedItemId;
	data.requestedItemCount = active.requestedItemCount;
	data.collectedItemCount = active.collectedItemCount;
	data.rewardedItemId = active.rewardedItemId;
	data.rewardItemCount = active.rewardItemCount;
	data.bonusChance = active.bonusChance;
	data.bonusItemId = active.bonusItemId;
	data.bonusItemCount = active.bonusItemCount;
	return data;
}

// Null without a quest, so callers have to check before they use the kind.
engine::Def<MatchObjectDefinition> DailyQuestManager::GetRequestedItemDefinition() const {
	return HasQuest() ? MatchObjectDefinition::Definitions[quest.activeQuestInfo->requestedItemId] : nullptr;
}

// With a refresh time of 24 hours and 5 hours passed, 19 are left; after 30 hours the result is 6
// below 0.
engine::TimeSpan DailyQuestManager::GetTimeRemaining() const {
	engine::TimeSpan passed = HwDate::UtcNow() - quest.lastRefreshTime;
	// A last refresh at this very moment or in the future gives the lowest span there is.
	// Otherwise a clock that was set back would lengthen the wait.
	if (passed <= engine::TimeSpan())
		return engine::TimeSpan(INT64_MIN);
	return engine::TimeSpan::FromHours(BrightmarrowAppConfig::MIRT_REFRESH_TIME()) - passed;
}

// No quest is given before its ship has somewhere to moor.
void DailyQuestManager::OnEnterCamp(bool forceSpawn) {
	NotBuilt("clock rewards");
}

void DailyQuestManager::OnTap() {
	NotBuilt("clock rewards");
}
