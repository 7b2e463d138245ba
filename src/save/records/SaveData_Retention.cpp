/*
 * Lists the fields of the daily quest, the chests and the events in the order of their bytes, each
 * with its document key and, if it came later, the version that brought it.
 */
#include "save/records/SaveData_Retention.h"

#include "save/records/RecordFields.h"

void SaveData_DailyQuest::Fields(RecordFields &f) {
	f.DocumentVersion(-1, Format);
	f.AnyVersion(Format);
	f(0, numOfTimesPlayerEnteredCamp);
	f(1, numOfQuestsCompleted);
	f(2, isEnabled);
	f(3, hasFeature);
	f(4, playerHasLookedAtQuest);
	f(5, lastRefreshTime);
	f(6, previousQuestId);
	f(7, hasActiveQuest);
	// Without a quest the record ends here, after 8 of its 18 fields, so the flag must be loaded
	// before this choice. On loading, the members below then keep what they had.
	if (!hasActiveQuest)
		return;
	f(8, questId);
	f(9, questTextKey);
	f(10, requestedItemId);
	f(11, requestedItemCount);
	f(12, collectedItemCount);
	f(13, rewardedItemId);
	f(14, rewardItemCount);
	f(15, bonusChance);
	f(16, bonusItemId);
	f(17, bonusItemCount);
}
RECORD_FROM_FIELDS(SaveData_DailyQuest)

void SaveData_VictoryChest::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_chestPrefabName);
	f(1, m_timeUnlockStarted);
	f(2, m_hasStartedUnlocking);
}
RECORD_FROM_FIELDS(SaveData_VictoryChest)

void SaveData_Event::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_eventId);
	f(1, m_eventProgress);
	f(2, m_hasUserStartedEvent);
	f(3, m_timeOfLastFreeGacha);
	f(4, m_timeOfEventEnd);
	f(5, m_hasTeaserBeenShown);
	f(6, m_hasEventStartedBeenShown);
	f(7, m_eventName, 2);
	f(8, m_rewardIds, 2);
	f(9, m_rewardProgressThresholds, 2);
	f(10, m_hasUserSeenEventUpSellPopup, 2);
	f(11, m_hasUserSeenDoubleOffer, 2);
	f.TextOrNull(12, m_eventAtlasName, 3);
	f.TextOrNull(13, m_eventIconName, 3);
	f(14, m_userReceivedFinalMissionReward, 4);
	f.PlaceBehind(14, 6);
}
RECORD_FROM_FIELDS(SaveData_Event)

void SaveData_Event_Challenge::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_leaderboardKey);
	f(1, m_hasPlayerEnteredEvent);
	f(2, m_timeOfEventEnd);
	f(3, m_hasPlayerReceivedFinalReward);
	f(4, m_rawJson);
	// Version 1 lacks the score, so a fresh record keeps -1. SaveData_PlayerData still reserves a
	// list of these, and steps over it by this layout.
	f(5, m_cumulativeScore, 2);
}
RECORD_FROM_FIELDS(SaveData_Event_Challenge)
