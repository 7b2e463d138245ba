/*
 * Opens the settings dialog from the button on the map.
 */
#include "ui/settings/Modal_Settings.h"
#include "world/map/WorldMap_UIEventHandler.h"

void WorldMap_UIEventHandler::SettingsButtonClicked() {
	Modal_Settings::Show();
}
