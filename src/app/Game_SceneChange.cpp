#include "app/Game.h"
#include "engine/core/Scenes.h"

void Game::LoadLevel(const std::string &levelID) {
	PreSceneChange(false);
	m_nextLevelID = levelID;
	GameState = GameStateID::LoadingLevel;
	SetScene(SceneID::SCENE_SWITCH);
	engine::Scenes::Load(engine::EnumName(SceneID::Scene_Level));
}

void Game::Request_LoadWorldMap() {
	Request_LoadWorldMap(true);
}

void Game::Request_LoadWorldMap(bool saveState) {
	PreSceneChange(saveState);
	GameState = GameStateID::LoadingWorldMap;
	SetScene(SceneID::SCENE_SWITCH);
	engine::Scenes::Load(engine::EnumName(SceneID::Scene_WorldMap));
}

void Game::Request_LoadHome(bool fallbackToWorld) {
	if (IsCampUnlocked())
		LoadLevel(m_mostRecentHomeID);
	else if (fallbackToWorld)
		Request_LoadWorldMap();
}

void Game::PreSceneChange(bool) {
	IsChangingScenes = true;
}
