// Between the player's record and the running game.

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "creatures/Monster.h"
#include "economy/Currencies.h"
#include "economy/PermaCostIncManager.h"
#include "economy/ShopSaveManager.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/retention/DailyQuestManager.h"
#include "liveops/retention/HwAlarmClockManager.h"
#include "liveops/retention/HwDailyChestsManager.h"
#include "liveops/retention/VictoryChestManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_World.h"

namespace {

uint64_t HighestGuid(const SaveData_DrawnObject &object) {
	uint64_t highest = object.m_guid;
	if (object.m_exists_customLootBundle)
		for (const auto &loot : object.m_customLootData.m_instanceLoot)
			highest = std::max(highest, HighestGuid(*loot));
	if (object.m_exists_monsterData && object.m_monsterData.m_exists_carryObject)
		highest = std::max(highest, HighestGuid(*object.m_monsterData.m_carryObject));
	return highest;
}

} // namespace

std::shared_ptr<SaveData_PlayerData> SaveData_PlayerData::GetSaveDataObject() {
	auto data = std::make_shared<SaveData_PlayerData>();
	data->m_guidCounter = DrawnObject::s_guidCounter;
	data->m_cap_emblems = Currencies::CurrencyCaps[CurrencyID::Emblems];
	data->m_cap_stone = Currencies::CurrencyCaps[CurrencyID::Stone];
	data->m_cap_premium = Currencies::CurrencyCaps[CurrencyID::Premium];
	data->m_cap_energy = Currencies::CurrencyCaps[CurrencyID::Energy];
	data->m_emblems = Currencies::Emblems();
	data->m_stone = Currencies::Stone();
	data->m_premium = Currencies::Premium();
	data->m_energy = Currencies::Energy();
	if (Currencies::s_nextEnergyTime)
		data->m_saveDataNextEnergyTimestamp = Currencies::s_nextEnergyTime->GetSaveDataObject();
	data->m_earnedAdditionalConcurrentHarvesters = Monster::s_earnedAdditionalConcurrentHarvesters;
	data->m_unlockedAnyCamps = Level::UnlockedAnyCamps;
	data->m_wasSavedInLevel = Game::InLevelOrHome() && !Game::IsChangingScenes;
	data->m_campMergeRequiresOverlap = Game::CampMergeRequiresOverlapToInitiate;
	data->m_campAllowChainReactions = Game::CampAllowChainReactions;
	if (const Game *game = Game::Instance.Get()) {
		data->m_mostRecentHomeID = game->m_mostRecentHomeID;
		if (data->m_wasSavedInLevel)
			data->m_savedInLevelID = game->CurrentLevel->ID;
		data->m_showingInfoBar = game->ShowingObjectInfoBar;
		data->m_scrollLockActive = game->ScrollLock_SavedState;
		data->m_notificationsPermission_asked_1 = game->NotificationPermissionPromptShown_1;
		data->m_notificationsPermission_asked_2 = game->NotificationPermissionPromptShown_2;
		if (game->DailyQuestManager_)
			data->m_dailyQuestData = game->DailyQuestManager_->GetSaveDataObject();
	}
	data->m_permaCostIncs = PermaCostIncManager::GetSaveDataObject();
	data->m_shopSaveData = ShopSaveManager::GetSaveDataObject();
	data->m_inviteResetTimestamp.emplace();
	data->m_giftResetTimestamp.emplace();
	data->m_findFriendsResetTimestamp.emplace();

	HwAlarmClockManager::OnSave(*data);
	HwEventManager::OnSave(*data);
	HwDailyChestsManager::OnSave(*data);
	VictoryChestManager::OnSave(*data);
	HwChallengeLevelController::OnSave(*data);
	return data;
}

void SaveData_PlayerData::SkipGuidsInUse() {
	uint64_t &counter = DrawnObject::s_guidCounter;
	if (std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData())
		for (const auto &reward : rewards->m_drawnObjectsData)
			counter = std::max(counter, HighestGuid(*reward) + 1);
	if (std::shared_ptr<SaveData_OwnedMonsters> dragons = HwSaveLoad::LoadMonsters())
		for (const auto &[guid, dragon] : dragons->OwnedMonsters)
			counter = std::max(counter, HighestGuid(*dragon) + 1);
}

void SaveData_PlayerData::InitGameWithLoadedPlayerData() const {
	DrawnObject::s_guidCounter = m_guidCounter;
	SkipGuidsInUse();
	// Caps first: amounts may be cut by them.
	Currencies::CurrencyCaps.Set(CurrencyID::Emblems, m_cap_emblems);
	Currencies::CurrencyCaps.Set(CurrencyID::Stone, m_cap_stone);
	Currencies::CurrencyCaps.Set(CurrencyID::Premium, m_cap_premium);
	Currencies::CurrencyCaps.Set(CurrencyID::Energy, m_cap_energy);
	Currencies::SetEmblems(m_emblems);
	Currencies::SetStone(m_stone);
	Currencies::SetPremium(m_premium);
	Currencies::SetEnergy(m_energy);
	if (m_saveDataNextEnergyTimestamp)
		Currencies::s_nextEnergyTime = TimeStamp(*m_saveDataNextEnergyTimestamp);
	Monster::s_earnedAdditionalConcurrentHarvesters = m_earnedAdditionalConcurrentHarvesters;
	Level::UnlockedAnyCamps = m_unlockedAnyCamps;
	Game::CampMergeRequiresOverlapToInitiate = m_campMergeRequiresOverlap;
	Game::CampAllowChainReactions = m_campAllowChainReactions;
	if (Game *game = Game::Instance.Get()) {
		game->m_mostRecentHomeID = m_mostRecentHomeID;
		if (m_wasSavedInLevel)
			game->GamePreviouslyExitedOnLevelID = m_savedInLevelID;
		game->ShowingObjectInfoBar = m_showingInfoBar;
		game->ScrollLock_SavedState = m_scrollLockActive;
		game->NotificationPermissionPromptShown_1 = m_notificationsPermission_asked_1;
		game->NotificationPermissionPromptShown_2 = m_notificationsPermission_asked_2;
		game->player = HwPlayer();
	}
	if (m_permaCostIncs)
		PermaCostIncManager::InitFromSaveData(*m_permaCostIncs);
	if (m_shopSaveData)
		ShopSaveManager::InitFromSaveData(*m_shopSaveData);

	HwAlarmClockManager::OnLoad(*this);
	HwEventManager::OnLoad(*this);
	HwDailyChestsManager::OnLoad(*this);
	VictoryChestManager::OnLoad(*this);
	HwChallengeLevelController::OnLoad(*this);
}
