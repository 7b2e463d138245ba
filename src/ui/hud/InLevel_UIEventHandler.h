#pragma once

#include "engine/core/Color.h"
#include "foundation/Singleton.h"
#include "ui/hud/LoadTransition.h"

#include <memory>
#include <string>
#include <vector>

class Component_CurrencyBar;
class Component_FirstDragonAnimation;
class Component_FogArea;
class Component_Lumo_Button_ScrollLock;
class Component_Lumo_CRMOfferButton;
class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_EventBar;
class Component_Lumo_GoalProgressPopup;
class Component_Lumo_LevelTimer;
class Component_Lumo_ManualTimedOffer;
class Component_Lumo_ModalBoughtGems;
class Component_Lumo_ModalCollectDailyGems;
class Component_Lumo_ModalDailyPassConfirm;
class Component_Lumo_ModalLevelOptions;
class Component_Lumo_ShopButton;
class Component_Lumo_UITransition;
class Component_Lumo_UberShop;
class Component_ObjectInfoBar;
class Component_ToWinPanel;
class Component_VictoryPopup;
class DrawnObject;
class Goal;
class HUD_Button_Discovery;
class HUD_EventButton;
class HUD_EventCountdown;
class HwCinematicController;
class HwEventDefinition;
class HwIvroHud;
class LevelData;
class Localization_TextObjectToggler;
class Lumo_TomeTipDialog;
class Menu_ItemsDiscovered;
class ModalDialogDefinition;
class Modal_DailyQuest;
class Modal_DecisionEgg;
class Modal_EggBank;
class Modal_Hype;
class Modal_ProgressionDupeOffer;
class Modal_TimedBonus;
class ObjectPool;
class PremiumCurrencyPackDefinition;
class QDCRMOffer;
struct HwAlarmClock;
namespace engine {
class Grid;
class Label;
class Material;
class Sprite;
class SpriteRenderer;
class Widget;
} // namespace engine

// The interface over a level and the camp: points, purse, goals, banners, shops, the win screen, and the screen between
// scenes. Widgets are set by the scene; one that is missing shows nothing.
class InLevel_UIEventHandler : public Singleton<InLevel_UIEventHandler>, public LoadTransition {
public:
	static constexpr int k_NO_ACTIVE_GOAL_PANEL = -1;
	// The colours behind the rows of menus.
	static constexpr engine::Color Color_MenuItemBG_Blue = {0.293f, 0.5f, 1};
	static constexpr engine::Color Color_MenuItemBG_Green = {0.074f, 1, 0.195f};

	// Sets everything up for the level that has just loaded.
	void CurrentLevelReady();
	bool IsAnyShopShowing() const;
	// Shows the text across the screen for a moment.
	void ShowBanner(const std::string &text);
	void ForceUpdateHomeStarTally(bool playFeedback);
	void SetIvroHudActive(bool isActive);
	// Whether the player could have friends now, and has not yet named their camp for them.
	bool ShouldAutoShowCampProfileUI() const;
	// Reports on the player are shown by their own service.
	void CheckPictoloomReports() {}

	// The live event
	// Brings the HUD into the event's mode or out of it; without force only when the mode has changed.
	void UpdateEventUIState(bool force = false);
	// Shows the shop's and the gacha's button as far as the healed land has unlocked them, and opens what is new.
	void CheckHealedCellsTriggers(bool isInitialSetup);
	bool IsShopUnlocked() const;
	bool IsGachaUnlocked() const;
	// Whether enough land was healed in this visit for the event's offer to open by itself.
	bool ShouldEventNotificationShow() const;
	void EventButtonClicked();
	void ToggleEventInfoPanel();

	// Challenges
	void OnChallengeIntroClose();
	void ShowBuyTimePopup();
	void ShowChallengeExit();
	void OnBuyItemsClicked_ChallengeExit() { ShowUberShop(); }
	void OnGetMoreTimeClicked_ChallengeExit() { ShowBuyTimePopup(); }
	void ExitAnyway() { LevelOptionsButtonClicked(true); }

	// Goals
	bool SupportsGoal(int goalUIIndex) const { return goalUIIndex < int(GoalButtons_Empty.size()); }
	void GoalProgressedButNotComplete(int uiIndex, bool playProgressFeedback, engine::Def<Goal> goal);
	// The star fills after that many seconds, and its reward drops after as many again.
	void CompleteGoal(int uiIndex, engine::Def<Goal> goal, float delay);
	// Rewards that are still to come fall at once, so that a save holds them.
	void DropOwedRewards();
	void ShowToWinInfoPanel();
	void HideToWinInfoPanel();
	void TryShowFogGoalInfoPanel(engine::Ref<Component_FogArea> fogArea);
	// Keep the open panel up to date. Both leave a panel alone that tells of another area.
	void FogCountChanged(engine::Ref<Component_FogArea> fogArea);
	void FogBeginsToClear(engine::Ref<Component_FogArea> fogArea);
	void TryShowPremiumLandFogGoalInfoPanel(bool isGoalComplete, const std::string &premiumLandId);
	void ToggleGoalInfoPanel(int index);
	void ShowGoalInfoPanel(int index);
	void HideGoalInfoPanel();
	// Hides the panel of fog, and that of land that is for sale.
	void HideFogPanels();

	// Buttons
	void Goal1_InfoPanelToggle() { ToggleGoalInfoPanel(0); }
	void Goal2_InfoPanelToggle() { ToggleGoalInfoPanel(1); }
	void Goal3_InfoPanelToggle() { ToggleGoalInfoPanel(2); }
	void GoalInfoPanelClicked();
	void FogGoalInfoPanelClicked() { HideFogPanels(); }
	void SkipQuest();
	void OnNextQuestClick();
	void OnIvroButtonTapped();
	void ToWinGoal_InfoPanelToggle();
	void Event_WorldMapButtonClicked();
	void LevelOptionsButtonClicked(bool challengePurchaseRejected = false);
	void StarTallyTapped();
	void ObjectInfoActionButtonClicked();
	void DevConsoleButtonClicked();

	// Shops
	void ShowUberShop();
	// The pips and sashes of the shop button and of the panel's tabs, from the shops' last counts.
	void RefreshUberShop();

	// Offers
	// These three clear the fog of a bought piece of land, where the home area has it.
	void CompletePremiumLandPurchase();
	void CompletePremiumLandPurchase2();
	void CompletePremiumLandPurchase3();
	void ShowPremiumLand2TimedOffer(bool isGoalComplete);
	void ShowDailyPassConfirmation(engine::Def<PremiumCurrencyPackDefinition> def);
	void ShowProgressionDupeOffer(engine::Ref<DrawnObject> glassCase, const std::string &itemInsideCase);
	// A button that shows already keeps its offer.
	void ShowCRMOfferButton(std::shared_ptr<QDCRMOffer> offer);
	void HideCRMOfferButton();
	void OpenGacha();

	// Dialogs that things on the board open
	void ShowTimedBonusObjectOffer(engine::Def<const HwAlarmClock> alarmClock, float timeRemaining);
	void ShowEggBank();
	void HideEggBank();
	// The choice of an egg takes the egg bank's place, and gives it back.
	void ShowDecisionEggSelection();
	void HideDecisionEggSelection();

	// Dragons
	void ShowDragonBook();
	// Tells the player that the last dragon of the camp has gone to bed.
	void ShowDragonsAsleep();

	// The end of a level
	void HideNonLevelWinUI();
	// Nobody leaves an ended level halfway, or starts it over.
	void CloseWaysOut();
	static void SetUpBringHomeMenuState();
	static bool ShouldShowBringHomeMenu();
	void DoneWithBringHomeMenuClicked();
	void OnTomeTipFinish();

	// Celebrations
	// Celebrates something rare with a headline. The text is translated already.
	void ShowVictoryAnimation(const std::string &victoryText);
	// Lets off one firework in the middle, and two around it.
	void PlayIvroFireworks();
	void PlaySingleFirework(bool offset);
	// Celebrates the first dragon in a home area. At its end the player is asked for the dragon's name.
	void PlayFirstDragonAnimation();

	static void Describe(engine::Description<InLevel_UIEventHandler> &d);

	// Points and currencies
	engine::Ref<engine::Label> ScoreLabel;
	engine::Ref<engine::Label> ScoreLabel_PointsAmount;
	engine::Ref<engine::Widget> ScorePointsFlyTarget;
	engine::Ref<engine::SceneObject> Obj_PointsArea;
	engine::Ref<Component_CurrencyBar> Bar_Coins;
	engine::Ref<Component_CurrencyBar> Bar_Stone;
	engine::Ref<Component_CurrencyBar> Bar_Premium;
	engine::Ref<Component_CurrencyBar> Bar_Energy;
	engine::Ref<engine::SceneObject> Obj_ChalicesEnergy;
	engine::Ref<engine::SceneObject> Obj_ChaliceIcon;
	engine::Ref<engine::SceneObject> Obj_Bar_Coins;
	engine::Ref<engine::SceneObject> Obj_Bar_Stone;
	engine::Ref<engine::SceneObject> Obj_Bar_Premium;
	engine::Ref<engine::SceneObject> StarTally_Obj;
	engine::Ref<Component_Lumo_UITransition> StarTally_RaysTransitioner;
	engine::Ref<engine::Label> StarTally_Label;

	engine::Ref<engine::SceneObject> BLOCK_ALL_INPUT_OBJ;
	engine::Ref<engine::Label> Label_Debug_CameraText;
	engine::Ref<engine::Label> Label_Debug_CameraState;

	// Headlines
	engine::Ref<engine::SceneObject> Headline_LevelCompleteBanner;
	engine::Ref<engine::SceneObject> Headline_Defeat;
	engine::Ref<Component_Lumo_UITransition> Headline_DragonsAsleep_Transitioner;
	engine::Ref<Component_Lumo_UITransition> Headline_DragonsAsleep_WorldMapArrowReminder;
	engine::Ref<engine::Label> HeadlineGeneric_Label;
	engine::Ref<Component_Lumo_UITransition> HeadlineGeneric_Transitioner;

	// Goals, by slot
	std::vector<engine::Ref<engine::SceneObject>> GoalButtons_Empty;
	std::vector<engine::Ref<engine::SceneObject>> GoalButtons_Full;
	std::vector<engine::Ref<engine::SceneObject>> GoalStarNewLabels;
	std::vector<engine::Ref<Component_Lumo_GoalProgressPopup>> GoalProgressPopups;
	engine::Ref<engine::SceneObject> Universal_Goals_InfoPanel;
	engine::Ref<engine::SceneObject> Universal_Goals_CompleteStamp;
	engine::Ref<engine::SceneObject> GoalIcon_Container;
	engine::Ref<Component_Lumo_DrawnObjectIcon> GoalIcon_DrawnObject;
	engine::Ref<engine::Label> Universal_Goals_GoalTitle;
	engine::Ref<engine::Label> Universal_Goals_ObjectiveCount;
	engine::Ref<engine::Label> Universal_Goals_GoalText;
	engine::Ref<engine::Label> Universal_Goals_GoalTextWide;
	engine::Ref<engine::Label> Universal_Goals_HelpText;
	engine::Ref<engine::SceneObject> Universal_Goals_RewardContainerObj;
	engine::Ref<engine::Label> Universal_Goals_RewardItemName;
	engine::Ref<Component_Lumo_DrawnObjectIcon> UniversalGoals_RewardIcon_DrawnObject;
	engine::Ref<engine::SceneObject> Universal_Goals_NextGoalButton;
	engine::Ref<engine::Label> SkipQuestCostLabel;
	engine::Ref<engine::SceneObject> SkipQuestPanel;
	engine::Ref<engine::SceneObject> FogGoals_InfoPanel;
	engine::Ref<engine::SceneObject> FogGoals_PremiumLand_InfoPanel;
	engine::Ref<engine::Label> FogGoals_ObjectiveCount;
	engine::Ref<engine::Label> FogGoals_GoalText;
	engine::Ref<engine::Label> FogGoals_HelpText;
	engine::Ref<Component_Lumo_UITransition> CloudDungeon_LockInfoPanel_Transitioner;
	engine::Ref<Component_ToWinPanel> ToWinPanel;
	engine::Ref<engine::SceneObject> ToWinGoalStar;
	engine::Ref<engine::SceneObject> ToWinGoalStar_GlowRays;
	engine::Ref<engine::Label> EventMissionProgressLabel;

	// Buttons and what they open
	engine::Ref<engine::SceneObject> Obj_HomeArea_ExitToWorldButton;
	engine::Ref<engine::SceneObject> Obj_NormalLevel_ExitButton;
	engine::Ref<Component_Lumo_ModalLevelOptions> Modal_LevelOptions;
	engine::Ref<Component_Lumo_Button_ScrollLock> ScrollLockButton;
	engine::Ref<engine::SceneObject> ObjectInforBar_Container;
	engine::Ref<Component_ObjectInfoBar> ObjectInfoBar;
	engine::Ref<engine::SceneObject> ObjectInfoBar_ShowHideButton;
	engine::Ref<engine::SceneObject> Obj_DragonBookButton;
	engine::Ref<engine::SceneObject> DragonBook_Pip;
	engine::Ref<engine::Label> Label_DragonBook_PipCount;
	engine::Ref<engine::SceneObject> DropTargetInfo;
	engine::Ref<Localization_TextObjectToggler> DropTargetText;
	engine::Ref<Lumo_TomeTipDialog> TomeTipWindowComponent;
	engine::Ref<engine::SceneObject> TomeTipContainer;
	engine::Ref<engine::SceneObject> DiscoveryHudButtonObj;
	engine::Ref<HUD_Button_Discovery> DiscoveryHudButton;
	engine::Ref<Menu_ItemsDiscovered> DiscoveryMenu;

	// The live event and challenges
	engine::Ref<Component_Lumo_EventBar> EventProgressBar;
	engine::Ref<HUD_EventButton> EventButton;
	engine::Ref<HUD_EventCountdown> CountdownClock;
	engine::Ref<engine::SceneObject> GachaButton;
	engine::Ref<Component_Lumo_LevelTimer> LevelTimer;

	// Rewards by the clock
	engine::Ref<engine::SceneObject> Egg_Bank;
	engine::Ref<Modal_EggBank> Modal_EggBank_;
	engine::Ref<Modal_DecisionEgg> Modal_DecisionEgg_;
	engine::Ref<Modal_TimedBonus> TimedBonusModal;
	engine::Ref<Modal_DailyQuest> DailyQuestModal;

	// Offers
	engine::Ref<engine::SceneObject> DailyPassHudButton;
	engine::Ref<Component_Lumo_ModalDailyPassConfirm> Modal_DailyPassConfirm;
	engine::Ref<Component_Lumo_ModalCollectDailyGems> Modal_CollectDailyGems;
	engine::Ref<engine::SceneObject> Land2TimedOfferButton;
	engine::Ref<Component_Lumo_ManualTimedOffer> Component_Lumo_ManualTimedOffer_;
	engine::Ref<Modal_ProgressionDupeOffer> Modal_ProgressionDupeOffer_;
	engine::Ref<Component_Lumo_CRMOfferButton> crmOfferButton;
	engine::Ref<engine::SceneObject> CRMOffer_Menu;
	engine::Ref<Modal_Hype> ModalHype;

	// Shops
	engine::Ref<Component_Lumo_UberShop> UberShop;
	engine::Ref<Component_Lumo_ShopButton> UberShopButton;
	engine::Ref<Component_Lumo_ModalBoughtGems> BoughtGemsModal;
	engine::Ref<Component_Lumo_UITransition> Obj_EggButtonSpendBannerTransitioner;
	engine::Ref<Component_Lumo_UITransition> Obj_BuildButtonSpendBannerTransitioner;
	engine::Ref<engine::Widget> BuildMenu_Container;
	engine::Ref<engine::Widget> BuildMenu_BG;
	engine::Ref<engine::Grid> BuildMenu_Grid;
	engine::Ref<engine::SceneObject> PremiumMenu_Menu;
	engine::Ref<engine::Widget> ShopMenu_Container;
	engine::Ref<engine::Widget> ShopMenu_BG;
	engine::Ref<engine::Grid> ShopMenu_Grid;
	engine::Ref<engine::Widget> EggMenu_Container;
	engine::Ref<engine::Widget> EggMenu_BG;
	engine::Ref<engine::Grid> EggMenu_Grid;
	engine::Ref<engine::Widget> TimedShopMenu_Container;
	engine::Ref<engine::Widget> TimedShopMenu_BG;
	engine::Ref<engine::Grid> TimedShopMenu_Grid;
	engine::Ref<engine::Widget> BringHomeMenu_Container;
	engine::Ref<engine::Grid> BringHomeMenu_Grid;
	engine::Ref<engine::Label> BringHomeMenu_SelectedObjectCount;

	// The win screen
	engine::Ref<engine::Widget> Win_AllTimeContainer;
	engine::Ref<engine::Widget> Win_AllScoreContainer;
	engine::Ref<engine::Label> Win_Label_FastestTime;
	engine::Ref<engine::Label> Win_Label_YourTime;
	engine::Ref<engine::Label> Win_Label_HighScore;
	engine::Ref<engine::Label> Win_Label_SpeedBonusMultiplier;
	engine::Ref<engine::Label> Win_Label_YourScore;
	engine::Ref<engine::Widget> Win_NewTimeRecordStamp;
	engine::Ref<engine::Widget> Win_NewHighScoreStamp;
	engine::Ref<engine::Widget> Win_PlayerTimeQualityStampLocator;
	engine::Ref<engine::Widget> Win_SpeedBonusQualityStampLocator;
	engine::Ref<engine::Widget> Win_PlayerScoreQualityStampLocator;
	engine::Ref<engine::SceneObject> Win_Star_Container;
	engine::Ref<engine::SceneObject> Win_Star1_Empty;
	engine::Ref<engine::SceneObject> Win_Star2_Empty;
	engine::Ref<engine::SceneObject> Win_Star3_Empty;
	engine::Ref<engine::SceneObject> Win_Star1_Full;
	engine::Ref<engine::SceneObject> Win_Star2_Full;
	engine::Ref<engine::SceneObject> Win_Star3_Full;

	// Around it
	engine::Ref<engine::SpriteRenderer> backgroundRenderer;
	engine::Ref<engine::SceneObject> objectiveDisc;
	engine::Ref<engine::SceneObject> LegendaryItemsShowcase;
	engine::Ref<engine::SceneObject> TimeUpBanner;
	engine::Ref<HwCinematicController> HwCinematicController_;
	engine::Ref<HwIvroHud> ivroHud;
	engine::Ref<Component_VictoryPopup> victoryPopup;
	engine::Ref<Component_FirstDragonAnimation> firstDragonAnim;
	// The meters of dead land that heals.
	std::shared_ptr<ObjectPool> progressBarPool;

	// The slot whose panel is open.
	int m_activeGoalInfoPanel = k_NO_ACTIVE_GOAL_PANEL;
	engine::Ref<Component_FogArea> m_currentFogAreaForGoalPanel;
	bool didShowIvroHudQuestDialog = false;
	bool _isChallengeLevel = false;
	bool _isEvent = false;
	// A dialog that waits until the tip is read.
	std::shared_ptr<ModalDialogDefinition> _waitingForTutorialComplete;

private:
	void Awake() override;
	void Update() override;
	void SetUpDragonBookButton();
	void OnApplicationPause(bool paused) override;
	void ShowWaysOutAndShops(const LevelData &level);
	void MakeMeters(const LevelData &level);
	void TryUpdateHomeStarTally(bool playFeedback);
	// The goal whose panel is open, or none.
	engine::Def<Goal> OpenGoal() const;
	void RefillOpenGoalPanel(int uiIndex);
	void ShowGoalProgress(int uiIndex, const Goal &goal);
	engine::Routine GoalProgressFeedback(int uiIndex, engine::Def<Goal> goal);
	engine::Routine GoalCompleteFeedback(int uiIndex, engine::Def<Goal> goal, float delay);
	void DropOwedReward(engine::Def<Goal> goal);
	engine::Routine ReTallyStars(float delay);
	void StartChallenge(const LevelData &level);
	void StartWithoutClock(const LevelData &level);
	void ShowGoalBubble();
	void StartWatchingTheEvent(const LevelData &level);
	void EnterEventMode(const HwEventDefinition &event);
	engine::Routine EventStatusChecker();
	engine::Routine CheckEventPopups();
	void CheckToShowLegendaryShowcase();
	void TryToStartLandOfferChecker();
	engine::Routine LandOfferChecker();
	engine::Routine IvroFireworks();

	std::vector<engine::Def<Goal>> m_owedRewards;
	// The backdrop as the scene has it, for when the event is over.
	engine::Ref<engine::Sprite> _originalBackgroundSprite;
	engine::Ref<engine::Material> _originalBackgroundShader;
	engine::Color _originalBackgroundColor;
	// The event whose mode the HUD is in. A newer one may have become the current one since.
	std::shared_ptr<HwEventDefinition> m_eventOfMode;
	// It stays true until the event has looked at the healed land for the first time.
	bool _initialCheck = true;
};
