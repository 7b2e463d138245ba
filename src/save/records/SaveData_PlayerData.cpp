/*
 * Lays out the player record for all its forms in one list, and stores the wallet by hand as a
 * document. In the list the order of the calls is the order in the bytes, the number in front is
 * the key in a document, and a number at the end is the version that brought the field. Moving a
 * call would therefore misread older saves, while the keys need not ascend.
 */
#include "save/records/SaveData_PlayerData.h"

#include "save/records/RecordFields.h"

void SaveData_PlayerData::Fields(RecordFields &f) {
	f.AnyVersion(Format);
	f(3, m_guidCounter);
	f(4, m_cap_emblems);
	f(5, m_cap_stone);
	f(6, m_cap_premium);
	f(7, m_cap_energy);
	f(8, m_emblems);
	f(9, m_stone);
	f(10, m_premium);
	f(11, m_energy);
	f(12, m_saveDataNextEnergyTimestamp);
	f(13, m_earnedAdditionalConcurrentHarvesters);
	f(14, m_mostRecentHomeID);
	f(15, m_unlockedAnyCamps);
	f(2, m_optOutFromAnalytics);
	f(16, m_wasSavedInLevel);
	// The bytes hold the level's ID just when the flag is true, so the flag has to be loaded
	// first.
	if (f.IsDocument() || m_wasSavedInLevel)
		f(17, m_savedInLevelID);
	f(0, m_showingInfoBar);
	f(1, m_scrollLockActive);
	f(18, m_permaCostIncs);
	f(55, m_shopSaveData);
	// Of the bytes, only those of version 1 hold this; taking it from later ones would shift the
	// fields behind it.
	if (f.IsDocument() || f.StoredVersion() == 1)
		f(19, m_purpleStarManagerData);
	f(21, m_notificationsPermission_asked_1, 3);
	f(22, m_notificationsPermission_asked_2, 3);
	f(23, spawnedStarGoals, 4);
	f(24, purchasedAlarmIds, 4);
	f(25, totalSleepReduction, 4);
	f(26, eventCurrencyValue, 5);
	f(27, timeOfLastFreeGacha, 6);
	f(28, startedEvents, 7);
	f(29, timeOfEventEnd, 8);
	f(30, timeOfLastDailyChest, 9);
	f(31, totalDailyChestsReceived, 9);
	f(32, victoryChestsInventory, 9);
	f(20, m_dailyQuestData, 9);
	f.KeyedIfAny(33, eventsData, [](const SaveData_Event &event) { return event.m_eventId; }, 10);
	f(34, HasReceivedFreeTimeBoost, 11);
	// Competitions and lives, which are no more.
	f.Reserved<int>(12);
	f.Reserved<int>(12);
	f.Reserved<SaveData_TimeStamp>(12);
	f.Reserved<int>(12);
	f.Reserved<int>(12);
	f.Reserved<std::vector<SaveData_Event_Challenge>>(12);
	// With the six above these make nine places, as many as the keys 35 to 43 that the list leaves
	// out. They keep the fields of version 14 and later where the bytes have them.
	for (int i = 0; i < 3; i++)
		f.Reserved<int>(13);
	f(44, m_campMergeRequiresOverlap, 14);
	f(45, m_campAllowChainReactions, 14);
	f.AlwaysInBytes(46, m_dragonWakingTimestamp, 15);
	f(47, m_totalDragonActions, 16);
	f(48, m_socialDragonClaimed, 17);
	f(49, m_invitesSent, 17);
	f(50, m_inviteResetTimestamp, 17);
	f(51, m_giftsSent, 17);
	f(52, m_giftResetTimestamp, 17);
	f(53, m_findFriendsResetTimestamp, 18);
	f(54, m_cachedFindFriendsIds, 18);
	f.PlaceBehind(55, 18);
}
RECORD_FROM_FIELDS(SaveData_PlayerData)

// The wallet is stored as a document only.
void SaveData_Wallet::Write(HwBinaryWriter &writer) const {}
// Write puts down nothing, not even a version, so Read must take nothing.
void SaveData_Wallet::Read(HwBinaryReader &reader) {}

HwSyncObject SaveData_Wallet::Export() const {
	HwSyncObject document;
	document.SetValue("emblems", m_emblems);
	document.SetValue("premium", m_premium);
	document.SetValue("stone", m_stone);
	document.SetValue("energy", m_energy);
	document.SetValue("cap_emblems", m_cap_emblems);
	document.SetValue("cap_stone", m_cap_stone);
	document.SetValue("cap_premium", m_cap_premium);
	document.SetValue("cap_energy", m_cap_energy);
	return document;
}

// Looks for the same text keys that Export sets, so both must change together.
void SaveData_Wallet::Import(const HwSyncObject &document) {
	m_emblems = document.GetInt("emblems");
	m_premium = document.GetInt("premium");
	m_stone = document.GetInt("stone");
	m_energy = document.GetInt("energy");
	m_cap_emblems = document.GetInt("cap_emblems");
	m_cap_stone = document.GetInt("cap_stone");
	m_cap_premium = document.GetInt("cap_premium");
	m_cap_energy = document.GetInt("cap_energy");
}
