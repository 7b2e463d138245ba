#include "app/Game.h"

#include "app/player/SaveLoad.h"
#include "cloud/HwCloudSaveManager.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/log/Log.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/Reports.h"
#include "framework/HwNotifications.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventRewardPopupDefinition.h"
#include "play_events/CorvaCustomEventSender.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "sync/HwSyncManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMapManager.h"

void Game::SaveCurrentSceneAndPlayerData(bool) {
	// After a load that has failed the owners hold their start values, and those must never take the player's place.
	// After any other failure the board is gone, and what was played is saved already.
	if (!m_gameDataLoaded || GameState == GameStateID::Error)
		return;
	if (SaveLoad::SAVE_DISABLED() || m_currentScene == SceneID::APP_LOADER || m_currentScene == SceneID::GAME_LOADER)
		return;
	if (m_hasLeftScene)
		HwSaveLoad::SaveEssentials();
	else if (m_currentScene == SceneID::Scene_WorldMap)
		HwSaveLoad::SaveWorldMap(WorldMapManager::GetSaveDataObject());
	else if (m_currentScene == SceneID::Scene_Level)
		TrySaveLevel_OrResetCompletedLevel();
	else
		HwSaveLoad::SaveEssentials();
}

void Game::TrySaveLevel_OrResetCompletedLevel() {
	if (!CurrentLevel)
		return;
	LevelData &data = *CurrentLevel->Data;
	if (!data.Saves) {
		if (DeleteCurrentLevel)
			DeleteCurrentLevelNow();
		return;
	}
	if (!DeleteCurrentLevel && InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->DropOwedRewards();
	if (DeleteCurrentLevel) {
		OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel();
		// What was won there stays, and its board goes.
		HwSaveLoad::InOneWrite([this] {
			HwSaveLoad::SaveEssentials();
			DeleteCurrentLevelNow();
		});
	} else {
		// After a pause, or the start that follows a quit, the player is still here.
		if (IsChangingScenes)
			data.TimesExitedWithoutEnd++;
		if (data.IsAHomeArea)
			HwSaveLoad::SaveCamp(CurrentLevel);
		else
			HwSaveLoad::SaveLevel(CurrentLevel);
	}
	if (HwSyncManager::Instance && HwSyncManager::Instance->IsConnected())
		LevelDataManager::ReTallyNumStarsEarned();
}

void Game::DeleteCurrentLevelNow() {
	if (!DeleteCurrentLevel) {
		Globals::ReportError("Trying to delete the current level's save data (" + CurrentLevel->ID +
							 ") but the variable DeleteCurrentLevel is false");
		return;
	}
	DeleteCurrentLevel = false;
	if (InAHomeArea()) {
		Globals::ReportError(
			"Trying to call DeleteCurrentLevelNow() on a Camp area. This is currently prevented right here so we don't "
			"ever delete a camp. If this is what you really intend, please update this code.");
		return;
	}
	Level::DeleteSaveFileAndBackup(CurrentLevel->ID);
	GoalManager::ResetCurrentGoals();
}

void Game::OnApplicationPause(bool paused) {
	// Before the services run there is nothing to save, and nothing to remind of.
	if (!waitForCoreBootCompleted)
		return;
	if (paused) {
		if (!m_gameDataLoaded)
			return;
		HwEventManager::StorePrizes();
		SaveCurrentSceneAndPlayerData();
		Notifications->ScheduleNotifications();
		CloudSaveManager->OnApplicationPause();
		return;
	}
	Notifications->ClearAllNotifications();
	CorvaCustomEventSender::Application_UnSuspended();
	if (GameState != GameStateID::InFriendCamp)
		Component_MonsterHome::Application_UnSuspended();
	AndroidBackPathItem::ResetAndInitStack();
}

void Game::OnApplicationQuit() {
	ShutdownTasks();
}

void Game::ShutdownTasks() {
	IsShuttingDown = true;
	engine::Log::Info("Shutting Down...");
	EventRewardPopupDefinition::CollectWhatIsLeft();
	HwEventManager::StorePrizes();
	SaveCurrentSceneAndPlayerData();
	if (m_gameDataLoaded && CloudSaveManager)
		CloudSaveManager->PersistData();
}
