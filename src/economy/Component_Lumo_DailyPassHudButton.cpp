/*
 * Finds the daily pass button of the HUD in use, the world map's or the level's, and gives null
 * when that HUD doesn't exist.
 */
#include "economy/Component_Lumo_DailyPassHudButton.h"

#include "app/Game.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

engine::Ref<engine::SceneObject> Component_Lumo_DailyPassHudButton::DailyPassButtonObj() {
	if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		return WorldMap_UIEventHandler::Instance()->DailyPassHudButton;
	if (Game::InLevelOrHome() && InLevel_UIEventHandler::Exists())
		return InLevel_UIEventHandler::Instance()->DailyPassHudButton;
	return nullptr;
}
