// The player chooses a level: the pawn, the view and the panel go there.
#include "engine/core/Clock.h"
#include "engine/widgets/Widget.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <cmath>

using engine::Ref;

// Turns a click on a level into a move of the pawn, the camera and the info panel. A click on a
// location is passed on with its active level ID. The first click on a level opens the panel
// through ShowInfoFor, and a quick second one does what the panel's play button does. The panel
// tells whether it already shows the level, while m_lastClickedLevel and lastClickTime tell
// whether the second click came in time.
void WorldMapManager::LevelClicked(Location location) {
	LevelClicked(location->ActiveLevelID());
}

void WorldMapManager::LevelClicked(const std::string &levelID) {
	Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
	if (hud->IvrosLevel && hud->IvrosLevel->m_levelID == levelID) {
		SetShown(hud->IvrosLevelArrow, false);
	} else if (hud->Location_Home && hud->Location_Home->m_levelID == levelID) {
		SetShown(hud->CampLevelArrow, false);
		SetShown(hud->CampUIButtonArrow, false);
	}
	if (!hud->LevelInfoPanelScript->IsShowingFor(levelID)) {
		// The time is taken when a click opens the panel, so k_DOUBLE_CLICK_TIME runs from that
		// click and later ones don't extend it.
		lastClickTime = engine::Clock::Now();
		m_lastClickedLevel = levelID;
		ShowInfoFor(GetLocationForLevelID(levelID));
		hud->LevelInfoPanelScript->LetPlayAtOnce();
	} else if (levelID == m_lastClickedLevel && engine::Clock::Now() - lastClickTime <= k_DOUBLE_CLICK_TIME) {
		hud->LevelInfoPanelScript->PlayLevelButtonClicked();
	}
}

void WorldMapManager::ShowInfoFor(Location location) {
	std::string levelID = location->ActiveLevelID();
	MovePawnTo(levelID);
	MoveCameraTo(levelID);
	WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->ShowForLevel(levelID);
	PlaySelectSound(location);
}

void WorldMapManager::PlaySelectSound(const Location &location) {
	if (location->IsSecret())
		AudioManager::Play(&AudioManager::SFX_SelectSecretLevel);
	else
		AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
}

void WorldMapManager::MoveCameraTo(const std::string &levelID) {
	// After a win a location may still be sliding out, so the camera aims at m_originalPosition,
	// where the slide ends. The panel's width goes in as a negative number of whole pixels: 250.7
	// becomes -250.
	engine::Vec3 place = GetLocationForLevelID(levelID)->m_originalPosition;
	float panelWidth =
		WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->CameraScreenOffsetWidthMarker->Width();
	cameraManager->SwoopTo(place.x, place.y, 0, -std::trunc(GuiManager::GuiPixelsToScreenPixels(panelWidth)), 0, 0);
}
