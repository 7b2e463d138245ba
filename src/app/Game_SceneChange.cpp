#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "engine/core/Scenes.h"

void Game::LoadLevel(const std::string &levelID) {
	m_nextLevelID = levelID;
	GameState = GameStateID::LoadingLevel;
	PreSceneChange(false);
	LoadCorvaScene(SceneID::Scene_Level, "");
}

void Game::Request_LoadWorldMap() {
	Request_LoadWorldMap(true);
}

void Game::Request_LoadWorldMap(bool saveState) {
	GameState = GameStateID::LoadingWorldMap;
	PreSceneChange(saveState);
	LoadCorvaScene(SceneID::Scene_WorldMap, "");
}

void Game::Request_LoadHome(bool fallbackToWorld) {
	if (IsCampUnlocked())
		LoadLevel(m_mostRecentHomeID);
	else if (fallbackToWorld)
		Request_LoadWorldMap();
}

void Game::PreSceneChange(bool saveState) {
	if (saveState)
		SaveCurrentSceneAndPlayerData();
	IsChangingScenes = true;
}

void Game::LoadCorvaScene(SceneID scene, const std::string &) {
	SetScene(SceneID::SCENE_SWITCH);
	StartRoutine(LoadScene(std::string(engine::EnumName(scene)), [this, scene] {
		SetScene(scene);
		if (!didFirstSceneLoad) {
			didFirstSceneLoad = true;
			HwAnalyticsHelper::SendLoadEvent("finish", "13");
		}
	}));
}

engine::Routine Game::LoadScene(std::string sceneName, engine::Callback<> onLoad) {
	engine::Scenes::Load(sceneName);
	co_await engine::Until{[sceneName] { return engine::Scenes::Current() == sceneName; }};
	onLoad();
}

void Game::SceneChangeCleanup() {
	IsChangingScenes = false;
}

void Game::FinishLoadingLevel() {
	if (m_currentScene != SceneID::Scene_Level)
		return;
	SceneChangeCleanup();
	GameState = GameStateID::InLevel;
	m_mostRecentLevelID = m_nextLevelID;
}

void Game::FinishLoadingWorldMap() {
	if (m_currentScene == SceneID::SCENE_SWITCH)
		return;
	SceneChangeCleanup();
	GameState = GameStateID::WorldMap;
}

void Game::FinishLoadingFriendCamp() {
	if (m_currentScene == SceneID::SCENE_SWITCH)
		return;
	SceneChangeCleanup();
	GameState = GameStateID::InFriendCamp;
}
