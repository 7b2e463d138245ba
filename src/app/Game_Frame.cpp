/*
 * Drives the game frame by frame. Update waits behind three gates in turn, a pending scene load,
 * the core boot and the game data, and only then runs the loading step or the level that GameState
 * asks for. LateUpdate follows with input, camera and event prizes.
 */
#include "app/Game.h"
#include "engine/log/Log.h"
#include "level/Level.h"
#include "liveops/event/HwEventManager.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

void Game::Update() {
	if (_isWaitingForFlushToLoadScene) {
		if (!_didReceiveFlushToLoadLevel)
			return;
		// Cleared before the load, so one flush starts one load.
		_isWaitingForFlushToLoadScene = false;
		LoadCorvaScene(_loadSceneIdAfterFlush, _waitingForFlushLoadingText);
	}
	if (!waitForCoreBootCompleted)
		return;
	if (!m_gameDataStartedLoading) {
		// Set before the routine starts: m_gameDataLoaded stays false for many frames, and each of
		// them would start another load.
		m_gameDataStartedLoading = true;
		StartRoutine(LoadGameData(), "LoadGameData");
	}
	if (!m_gameDataLoaded)
		return;

	switch (GameState) {
	case GameStateID::LoadingLevel:
		Update_FinishLevelLoad();
		break;
	case GameStateID::LoadingWorldMap:
		Update_FinishLoadingWorldMap();
		break;
	case GameStateID::LoadingFriendCamp:
		Update_FinishLoadingFriendCamp();
		break;
	case GameStateID::InLevel:
		if (CurrentLevel) {
			CurrentLevel->Update();
		} else {
			engine::Log::Error("Something has gone horribly wrong: GameState == InLevel but CurrentLevel == null!");
			Request_LoadWorldMap(false);
		}
		break;
	default:
		break;
	}
	Update_AndroidBackButtonPress();
}

// In a friend's camp HwCamp takes these steps.
void Game::LateUpdate() {
	// In the error state neither input handler runs, but the camera and the steps after it still
	// do. While something loads, nothing here runs.
	if (GameState == GameStateID::InLevel)
		InputManager::LateUpdate_PlayingState();
	else if (GameState == GameStateID::WorldMap)
		InputManager::LateUpdate_WorldMap();
	else if (GameState != GameStateID::Error)
		return;
	if (CameraManager::Instance)
		CameraManager::Instance->LateUpdate_Custom();
	InputManager::FinalUpdate();
	HwEventManager::StorePrizes();
}
