/*
 * Finds the daily pass button of the current HUD, and on a press has DailyPass hand out the gems.
 */
#include "economy/billing/Component_Lumo_DailyPassHudButton.h"

#include "app/Game.h"
#include "economy/billing/DailyPass.h"
#include "engine/core/Description.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

// The world map and the level or home screen each have their own HUD. The handler's existence is
// checked too, and null means there is no button to use.
engine::Ref<engine::SceneObject> Component_Lumo_DailyPassHudButton::DailyPassButtonObj() {
	if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		return WorldMap_UIEventHandler::Instance()->DailyPassHudButton;
	if (Game::InLevelOrHome() && InLevel_UIEventHandler::Exists())
		return InLevel_UIEventHandler::Instance()->DailyPassHudButton;
	return nullptr;
}

void Component_Lumo_DailyPassHudButton::Pressed() {
	// Collecting comes first, so that the visibility update sees the pass as it is afterwards.
	DailyPass::ShowDailyGemsCollectedDialogAndTryGiveGems();
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
}

void Component_Lumo_DailyPassHudButton::Describe(engine::Description<Component_Lumo_DailyPassHudButton> &d) {
	d.Operation("Pressed", &Component_Lumo_DailyPassHudButton::Pressed);
}
REGISTER_COMPONENT(Component_Lumo_DailyPassHudButton)
