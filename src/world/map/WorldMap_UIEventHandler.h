#pragma once

#include "engine/core/Callback.h"
#include "foundation/Singleton.h"
#include "ui/hud/LoadTransition.h"

#include <any>
#include <memory>
#include <string>

class Component_Lumo_CRMOfferButton;
class Component_Lumo_LevelInfoPanel;
class Component_Lumo_ModalCollectDailyGems;
class Component_Lumo_ModalDailyPassConfirm;
class Component_Lumo_ModalRateApp;
class Component_VictoryPopup;
class HwCinematicController;
class HwEventDefinition;
class HwIvroHud;
class Lumo_TomeTipDialog;
class Modal_CRMCodeRedeemPopup;
class PremiumCurrencyPackDefinition;
class QDCRMOffer;
class WorldMapLocation;
namespace engine {
class Label;
} // namespace engine

// The interface over the world map: stars, the way to the camp, the panel of a level, the buttons that other features
// have there, and the screen between scenes.
class WorldMap_UIEventHandler : public Singleton<WorldMap_UIEventHandler>, public LoadTransition {
public:
	void UpdateUI();
	void UpdateStarCount();
	void UpdateDebugState();
	void ToggleCampLevelButtonArrow(bool on);

	// Buttons
	void CampButtonClicked();
	void Event_StarCountPressed();
	void SettingsButtonClicked();

	// The developers' buttons
	void UnlockAllLevelsButtonClicked();
	void SkipToLastLevelButtonClicked();
	void TestPurchaseButtonClicked();
	void DeleteSavesButtonClicked();

	// Rating the game
	void UpdateRateButtonState();
	void HideRateButton();
	void RateButtonClicked();
	// This edition opens no dialog here; it only complains when the game is rated already.
	static void ShowRateAppModal();

	// The live event
	void EventButtonClicked();
	void EventConfirmationCancelled();
	// Competitions are gone, so there is nothing to show at the end of one.
	void ShowChallengeEventOverPopup(const std::string &leaderboardId, std::shared_ptr<HwEventDefinition> eventData,
									 engine::Callback<> onSuccess) {}

	// Energy for a video
	static bool IsChaliceUnderThreshold(int amount);
	static bool IsChaliceFull();
	void UpdateRewardedVideoButton();
	void WatchRewardedVideoButtonClicked();
	void WatchRewardedVideoConfirmed();
	// The reward is given also when the map has gone during the video.
	static void OnVideoWatched(const std::string &tag, const std::any &data);

	// The social network and the cloud copy
	void CloudButtonClicked();
	void OnFacebookLogin();
	void OnFacebookLogout();
	static void Event_GenericConnection_Fail();
	// This only complains, and signs in anew, when the friend service doesn't know the player.
	void ShowEditCampPopup();

	// The makers' offers
	void ShowCRMOfferButton(std::shared_ptr<QDCRMOffer> offer);
	void HideCRMOfferButton();
	void ShowForPremiumCurrencySubscription(engine::Def<PremiumCurrencyPackDefinition> definition);
	void ShowCRMCodeRedeemPopup();

	static void Describe(engine::Description<WorldMap_UIEventHandler> &d);

	engine::Ref<engine::Label> Label_StarCount;
	engine::Ref<engine::SceneObject> OldStarCountContainer;
	engine::Ref<engine::SceneObject> ChaliceObj;
	engine::Ref<engine::SceneObject> rewardedVideoButton;
	engine::Ref<engine::SceneObject> levelLootChest;
	engine::Ref<Component_Lumo_CRMOfferButton> crmOfferButton;
	engine::Ref<engine::SceneObject> CRMOffer_Menu;
	engine::Ref<Modal_CRMCodeRedeemPopup> CRMCodeRedeemPopup;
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
	engine::Ref<Component_Lumo_ModalDailyPassConfirm> Modal_DailyPassConfirm;
	engine::Ref<Component_Lumo_ModalCollectDailyGems> Modal_CollectDailyGems;
	engine::Ref<engine::SceneObject> PremiumMenu_Menu;
	engine::Ref<engine::SceneObject> CheatUnlockAllLButtonObj;
	engine::Ref<engine::SceneObject> CheatSkipToLastLevelButtonObj;
	engine::Ref<engine::SceneObject> CheatTestPurchaseButtonObj;
	engine::Ref<engine::SceneObject> CheatDeleteDataButtonObj;
	engine::Ref<engine::Label> Label_Debug_CameraText;
	engine::Ref<engine::Label> Label_Debug_CameraState;
	engine::Ref<Lumo_TomeTipDialog> TomeTipWindowComponent;
	engine::Ref<HwCinematicController> HwCinematicController_;
	engine::Ref<HwIvroHud> ivroHud;
	engine::Ref<Component_VictoryPopup> victoryPopup;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void OnApplicationPause(bool paused) override;
	void OnDestroy() override;
	engine::Routine SetUp();
	// Shows the live event's teaser or its promo, when one is due.
	void AnnounceEvent();
	bool IsQuiet() const;

	engine::Callback<> m_ratingDelegate = ShowRateAppModal;
};
