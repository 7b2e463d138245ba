#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"
#include "ui/hud/LoadTransition.h"

#include <string>

class Component_Lumo_LevelInfoPanel;
class Component_Lumo_ModalRateApp;
class Component_VictoryPopup;
class HwCinematicController;
class HwIvroHud;
class Lumo_TomeTipDialog;
class WorldMapLocation;
namespace engine {
class Label;
} // namespace engine

// The interface over the world map: stars, the way to the camp, the panel of a level, and the screen between scenes.
class WorldMap_UIEventHandler : public Singleton<WorldMap_UIEventHandler>, public LoadTransition {
public:
	void UpdateUI() { UpdateStarCount(); }
	void UpdateStarCount();
	void UpdateDebugState();
	void ToggleCampLevelButtonArrow(bool on);

	// Buttons
	void CampButtonClicked();
	void Event_StarCountPressed();
	void UnlockAllLevelsButtonClicked();
	void SkipToLastLevelButtonClicked();
	void DeleteSavesButtonClicked();

	// What these belong to isn't there yet, and their buttons don't show.
	void UpdateRateButtonState() { NotBuilt("world map"); }
	void HideRateButton() { NotBuilt("world map"); }
	static void ShowRateAppModal() { NotBuilt("world map"); }
	void UpdateRewardedVideoButton() { NotBuilt("world map"); }
	void SettingsButtonClicked();
	void CloudButtonClicked() { NotBuilt("cloud"); }
	void EventButtonClicked() { NotBuilt("world map"); }
	void RateButtonClicked() { NotBuilt("world map"); }

	static void Describe(engine::Description<WorldMap_UIEventHandler> &d);

	engine::Ref<engine::Label> Label_StarCount;
	engine::Ref<engine::SceneObject> OldStarCountContainer;
	engine::Ref<engine::SceneObject> ChaliceObj;
	engine::Ref<engine::SceneObject> rewardedVideoButton;
	engine::Ref<engine::SceneObject> levelLootChest;
	engine::Ref<Component_Lumo_LevelInfoPanel> LevelInfoPanelScript;
	engine::Ref<WorldMapLocation> Location_Home;
	engine::Ref<engine::SceneObject> CampLevelMarker;
	engine::Ref<engine::SceneObject> CampLevelArrow;
	engine::Ref<engine::SceneObject> CampUIButtonArrow;
	engine::Ref<WorldMapLocation> IvrosLevel;
	engine::Ref<engine::SceneObject> IvrosLevelArrow;
	engine::Ref<Component_Lumo_ModalRateApp> Modal_RateApp;
	engine::Ref<engine::SceneObject> RateButtonObj;
	engine::Ref<engine::SceneObject> CloudButtonObj;
	engine::Ref<engine::SceneObject> DiscussButtonObj;
	engine::Ref<engine::SceneObject> TwitterButtonObj;
	engine::Ref<engine::SceneObject> DailyPassHudButton;
	engine::Ref<engine::SceneObject> CheatUnlockAllLButtonObj;
	engine::Ref<engine::SceneObject> CheatTestPurchaseButtonObj;
	engine::Ref<engine::SceneObject> CheatDeleteDataButtonObj;
	engine::Ref<engine::Label> Label_Debug_CameraText;
	engine::Ref<engine::Label> Label_Debug_CameraState;
	engine::Ref<Lumo_TomeTipDialog> TomeTipWindowComponent;
	engine::Ref<HwCinematicController> HwCinematicController_;
	engine::Ref<HwIvroHud> ivroHud;
	engine::Ref<Component_VictoryPopup> victoryPopup;

private:
	void Start() override;
};
