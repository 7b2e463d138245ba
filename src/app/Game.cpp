/*
 * Keeps track of the current and the previous scene, and answers whether scrolling is locked and
 * whether the player may buy.
 */
#include "app/Game.h"

#include "engine/core/Description.h"
#include "engine/graphics/Camera.h"
#include "foundation/Globals.h"
#include "framework/BrightmarrowAppConfig.h"

void Game::SetScene(SceneID scene) {
	// The switch scene never counts as the previous one. Going from a level through SCENE_SWITCH
	// to the map leaves the level as the previous scene.
	if (m_currentScene != SceneID::SCENE_SWITCH)
		m_previousScene = m_currentScene;
	m_currentScene = scene;
	Globals::RecordKey("scene_current", engine::EnumName(m_currentScene));
	Globals::RecordKey("scene_prev", engine::EnumName(m_previousScene));
}

bool Game::ScrollLockActive() const {
	// A score puzzle is locked whatever the saved state says.
	return ScrollLock_SavedState || InAnEventArea_Type2_ScorePuzzle();
}

bool Game::CanMakePurchase() {
	return !BrightmarrowAppConfig::CHILD_MODE_ON() && !NoPurchaseModeOn;
}

void Game::Describe(engine::Description<Game> &d) {
	d.Field("startsServices", &Game::startsServices);
	d.Field("fatalFailurePopup", &Game::fatalFailurePopup);
	d.Field("enableAfterLoading", &Game::_enableAfterLoading);
	d.Field("UIVFX_Camera", &Game::UIVFX_Camera);
}
REGISTER_COMPONENT(Game)
