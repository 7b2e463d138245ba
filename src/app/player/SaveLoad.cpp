#include "app/player/SaveLoad.h"

#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/Monster.h"
#include "creatures/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "economy/PermaCostIncManager.h"
#include "economy/PurchaseHistoryManager.h"
#include "economy/ShopSaveManager.h"
#include "foundation/Reports.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwLeaderboardController.h"
#include "liveops/retention/DailyQuestManager.h"
#include "liveops/retention/HwAlarmClockManager.h"
#include "liveops/retention/HwDailyChestsManager.h"
#include "liveops/retention/HwEggBankManager.h"
#include "liveops/retention/VictoryChestManager.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_World.h"
#include "sync/HwSyncManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/TomeTip.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

namespace SaveLoad {

namespace {

void ResetDiscoveries() {
	for (auto &[name, kind] : MatchObjectDefinition::Definitions) {
		kind->m_discoveryState = DiscoveryItemStateID::Undiscovered;
		kind->EverTapped = false;
	}
	MatchObjectDefinition::TapArrow_EverTappedList.clear();
	Menu_ItemsDiscovered::NewDiscoveryList.clear();
}

void ResetGame() {
	Game::TutorialOn = Game::CampAutonomyOn = Game::CampAllowChainReactions = true;
	Game::NoPurchaseModeOn = Game::TapConfirmSettingOn = Game::PreferDragonMerge5 = false;
	Game::CampMergeRequiresOverlapToInitiate = false;
	Game *game = Game::Instance.Get();
	if (!game)
		return;
	game->m_mostRecentHomeID.clear();
	game->GamePreviouslyExitedOnLevelID.clear();
	game->ShowingObjectInfoBar = game->ScrollLock_SavedState = true;
	game->NotificationPermissionPromptShown_1 = game->NotificationPermissionPromptShown_2 = false;
	game->player = HwPlayer();
	game->DailyQuestManager_ = std::make_shared<DailyQuestManager>();
}

// Everyone who holds something of the player's, and how they begin. Whoever joins them, joins here.
void (*const START_VALUES[])() = {
	[] { Currencies::Init(); },
	[] { ShopSaveManager::Reset(); },
	[] { PermaCostIncManager::PermaIncrements.Clear(); },
	[] { PurchaseHistoryManager::PurchaseHistory.Clear(); },
	[] { HwAlarmClockManager::OnLoad({}); },
	[] { HwEventManager::OnLoad({}); },
	[] { HwChallengeLevelController::OnLoad({}); },
	[] {
		HwDailyChestsManager::_timeOfLastDailyChest = {};
		HwDailyChestsManager::_totalDailyFreeChestsReceived = 0;
	},
	[] { VictoryChestManager::DeleteChestsInventory(); },
	[] { HwEggBankManager::CollectedEggs.clear(); },
	[] { HwLeaderboardController::PlayerName.clear(); },
	[] { Level::UnlockedAnyCamps = false; },
	[] { DrawnObject::s_guidCounter = 1; },
	[] { Monster::s_earnedAdditionalConcurrentHarvesters = 0; },
	[] { OwnedMonsterManager::Forget(); },
	[] { InnerMetrics::Init(nullptr); },
	[] { TomeTip::ResetAllProgress(); },
	[] { Modal_Battery::IsHighPerformance = true; },
	[] { AudioManager::IsSoundOn = MusicManager::IsMusicOn = true; },
	[] { Component_Lumo_LevelLootWorldButton::ClearLevelLootCount(); },
	ResetDiscoveries,
	ResetGame,
};

} // namespace

void SetStartValues() {
	for (auto set : START_VALUES)
		set();
}

void DELETE_ALL_SAVES() {
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   "WARNING!", "Do you want to delete ALL SAVE DATA? This includes your balance of currencies!",
						   "DELETE SAVES", true, [] { DELETE_ALL_SAVES_CONFIRMED(); }),
					   PopupAdditionMode::STACK);
}

void DELETE_ALL_SAVES_CONFIRMED() {
	HwSaveLoad::localManager->DeleteAllBinaryFiles();
	if (HwSyncManager::IsEnabled && HwSyncManager::Instance)
		HwSyncManager::Instance->ClearAllData();
	SetStartValues();
	if (Game::Instance)
		Game::Instance->ReloadFromSave();
}

void ProcessRewardObjectForSave(engine::Ref<DrawnObject> obj) {
	if (obj->IsAMonster())
		obj->AsMonster()->m_currentLevelID.clear();
}

std::shared_ptr<SaveData_DrawnObject> AddItemToSavedBringHomeRewards(const std::string &prefabName) {
	std::shared_ptr<SaveData_DrawnObject> reward;
	if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(prefabName))
		reward = DrawnObject::Create_SaveData(*kind);
	if (reward)
		AddItemToSavedBringHomeRewards(reward);
	else
		Globals::ReportError("There is no reward of the kind " + prefabName);
	return reward;
}

void AddItemToSavedBringHomeRewards(std::shared_ptr<SaveData_DrawnObject> reward) {
	std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData();
	if (!rewards)
		rewards = std::make_shared<SaveData_BringHome>();
	rewards->m_drawnObjectsData.push_back(std::move(reward));
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = int(rewards->m_drawnObjectsData.size());
	HwSaveLoad::SaveBringHomeData(std::move(rewards));
}

} // namespace SaveLoad
