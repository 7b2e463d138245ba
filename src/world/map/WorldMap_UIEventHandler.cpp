#include "world/map/WorldMap_UIEventHandler.h"

#include "analytics/HwAnalyticsHelper.h"
#include "app/player/SaveLoad.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/DEBUG.h"
#include "foundation/NotBuilt.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelDataManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/HudParts.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/Component_Lumo_ModalRateApp.h"
#include "world/map/HwCinematicController.h"
#include "world/map/HwIvroHud.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

namespace Script = ScriptLocalization::Script;

void WorldMap_UIEventHandler::Start() {
	NotBuilt("world map");     // The set-up routine, the frame step, pause and resume.
	NotBuilt("clock rewards"); // The chest button, and the server time at pause and resume.
	NotBuilt("live event");    // WaitAndFetchEventData starts.
	UpdateUI();
	UpdateDebugState();
}

void WorldMap_UIEventHandler::UpdateStarCount() {
	if (Label_StarCount)
		Label_StarCount->SetText(engine::ToText(LevelDataManager::TotalStarsEarned()));
	SetShown(OldStarCountContainer, true);
}

void WorldMap_UIEventHandler::UpdateDebugState() {
	SetShown(Label_Debug_CameraText, DEBUG::CameraDebugCoordsEnabled);
	SetShown(Label_Debug_CameraState, DEBUG::CameraDebugStateEnabled);
}

// ---- Buttons ----

void WorldMap_UIEventHandler::ToggleCampLevelButtonArrow(bool on) {
	SetShown(CampUIButtonArrow, on);
}

void WorldMap_UIEventHandler::CampButtonClicked() {
	if (CampLevelMarker && CampLevelMarker->IsActive())
		WorldMapManager::Instance()->LevelClicked(Location_Home);
	else
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_CampButtonFail_Title(),
																				 Script::Dialog_CampButtonFail_Body()),
						   PopupAdditionMode::STACK);
	ToggleCampLevelButtonArrow(false);
}

void WorldMap_UIEventHandler::Event_StarCountPressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "StarCount");
	TellStarsEarned();
}

void WorldMap_UIEventHandler::UnlockAllLevelsButtonClicked() {
	DEBUG::UnlockAllLevels = !DEBUG::UnlockAllLevels;
	WorldMapManager::Instance()->DEBUG_SHOW_ALL_LOCATIONS();
}

void WorldMap_UIEventHandler::SkipToLastLevelButtonClicked() {
	WorldMapManager::Instance()->JumpToHighestUnlockedLevel();
}

void WorldMap_UIEventHandler::DeleteSavesButtonClicked() {
	SaveLoad::DELETE_ALL_SAVES();
}

void WorldMap_UIEventHandler::Describe(engine::Description<WorldMap_UIEventHandler> &d) {
	using Hud = WorldMap_UIEventHandler;
	d.Field("LoadTransitionScreen", &Hud::LoadTransitionScreen);
	d.Field("LoadTransitionLabel", &Hud::LoadTransitionLabel);
	d.Field("LoadTransitionProgressBar", &Hud::LoadTransitionProgressBar);
	d.Field("LoadTransitionProgressLabel", &Hud::LoadTransitionProgressLabel);
	d.Field("Label_StarCount", &Hud::Label_StarCount);
	d.Field("OldStarCountContainer", &Hud::OldStarCountContainer);
	d.Field("ChaliceObj", &Hud::ChaliceObj);
	d.Field("Modal_RateApp", &Hud::Modal_RateApp);
	d.Field("LevelInfoPanelScript", &Hud::LevelInfoPanelScript);
	d.Field("Location_Home", &Hud::Location_Home);
	d.Field("CampLevelMarker", &Hud::CampLevelMarker);
	d.Field("CampLevelArrow", &Hud::CampLevelArrow);
	d.Field("CampUIButtonArrow", &Hud::CampUIButtonArrow);
	d.Field("IvrosLevel", &Hud::IvrosLevel);
	d.Field("IvrosLevelArrow", &Hud::IvrosLevelArrow);
	d.Field("Label_Debug_CameraText", &Hud::Label_Debug_CameraText);
	d.Field("Label_Debug_CameraState", &Hud::Label_Debug_CameraState);
	d.Field("TomeTipWindowComponent", &Hud::TomeTipWindowComponent);
	d.Field("HwCinematicController", &Hud::HwCinematicController_);
	d.Field("ivroHud", &Hud::ivroHud);
	d.Field("victoryPopup", &Hud::victoryPopup);
	d.Operation("CampButtonClicked", &Hud::CampButtonClicked);
	d.Operation("SettingsButtonClicked", &Hud::SettingsButtonClicked);
	d.Operation("Event_StarCountPressed", &Hud::Event_StarCountPressed);
	d.Operation("UnlockAllLevelsButtonClicked", &Hud::UnlockAllLevelsButtonClicked);
	d.Operation("SkipToLastLevelButtonClicked", &Hud::SkipToLastLevelButtonClicked);
	d.Operation("DeleteSavesButtonClicked", &Hud::DeleteSavesButtonClicked);
}
REGISTER_COMPONENT(WorldMap_UIEventHandler)
