// What the scene binds to the level's interface.

#include "ads_crm/crm/Modal_Hype.h"
#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"
#include "economy/billing/Component_Lumo_ModalCollectDailyGems.h"
#include "economy/billing/Component_Lumo_ModalDailyPassConfirm.h"
#include "economy/bundles/Component_Lumo_ManualTimedOffer.h"
#include "economy/bundles/Modal_ProgressionDupeOffer.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/lists/Grid.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "liveops/alarms/Modal_TimedBonus.h"
#include "liveops/egg_bank/Modal_DecisionEgg.h"
#include "liveops/egg_bank/Modal_EggBank.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "liveops/event/ui/HUD_EventButton.h"
#include "liveops/event/ui/HUD_EventCountdown.h"
#include "liveops/quest/Modal_DailyQuest.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/Component_CurrencyBar.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/buttons/HUD_Button_Discovery.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "world/cinematics/Component_FirstDragonAnimation.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/HwIvroHud.h"

// Registers the members of the level's interface under text names, first the fields and then the
// methods that can be called by name. The other InLevel_UIEventHandler methods work on these
// fields, mostly through SetShown or after a null test, so one interface can serve home, normal,
// challenge and event levels. Some fields are used without such a test and must be bound wherever
// their panel is. The names are the link to the scene's data, so a member and its name have to
// change together with that data.
void InLevel_UIEventHandler::Describe(engine::Description<InLevel_UIEventHandler> &d) {
// The # operator turns the member's name into the text key, so renaming a member also renames its
// key. Members whose key is spelled differently are registered by hand further down.
#define FIELD(name) d.Field(#name, &InLevel_UIEventHandler::name)
	FIELD(ScoreLabel);
	// UpdateEventUIState shows the score's label and the points area outside an event and hides
	// them during one.
	FIELD(ScoreLabel_PointsAmount);
	FIELD(ScorePointsFlyTarget);
	FIELD(Obj_PointsArea);
	FIELD(Bar_Coins);
	FIELD(Bar_Stone);
	FIELD(Bar_Premium);
	FIELD(Bar_Energy);
	// This gives way to the event's bar and countdown for as long as the event's mode lasts.
	FIELD(Obj_ChalicesEnergy);
	FIELD(Obj_ChaliceIcon);
	FIELD(Obj_Bar_Coins);
	FIELD(Obj_Bar_Stone);
	FIELD(Obj_Bar_Premium);
	FIELD(StarTally_Obj);
	FIELD(StarTally_RaysTransitioner);
	FIELD(StarTally_Label);

	FIELD(LoadTransitionProgressLabel);
	FIELD(LoadTransitionProgressBar);
	FIELD(LoadTransitionScreen);
	FIELD(LoadTransitionLabel);
	FIELD(BLOCK_ALL_INPUT_OBJ);
	FIELD(Label_Debug_CameraText);
	FIELD(Label_Debug_CameraState);

	// SetUpBringHomeMenuState hides the banner before it decides whether the take-home menu opens.
	FIELD(Headline_LevelCompleteBanner);
	FIELD(Headline_Defeat);
	// ShowDragonsAsleep tests the two headlines one by one, so a scene may bind either without the
	// other.
	FIELD(Headline_DragonsAsleep_Transitioner);
	FIELD(Headline_DragonsAsleep_WorldMapArrowReminder);
	FIELD(HeadlineGeneric_Label);
	// Opening a goal or fog panel hides this headline at once, and so does closing the intro of a
	// challenge.
	FIELD(HeadlineGeneric_Transitioner);

	// Both lists are read with at() by the goal's index, which throws when the index is out of
	// range. They need an entry for each goal slot, in the same order.
	FIELD(GoalButtons_Empty);
	FIELD(GoalButtons_Full);
	FIELD(GoalStarNewLabels);
	// This list may be shorter than the list of goals, because ShowGoalProgress checks its size
	// before it reads an entry.
	FIELD(GoalProgressPopups);
	// All goals share this one panel, and m_activeGoalInfoPanel tells which of them it is showing.
	FIELD(Universal_Goals_InfoPanel);
	FIELD(Universal_Goals_CompleteStamp);
	FIELD(GoalIcon_Container);
	FIELD(GoalIcon_DrawnObject);
	FIELD(Universal_Goals_GoalTitle);
	FIELD(Universal_Goals_ObjectiveCount);
	FIELD(Universal_Goals_GoalText);
	FIELD(Universal_Goals_GoalTextWide);
	FIELD(Universal_Goals_HelpText);
	FIELD(Universal_Goals_RewardContainerObj);
	FIELD(Universal_Goals_RewardItemName);
	FIELD(UniversalGoals_RewardIcon_DrawnObject);
	FIELD(Universal_Goals_NextGoalButton);
	FIELD(SkipQuestCostLabel);
	FIELD(SkipQuestPanel);
	// A scene that binds this panel must also bind FogGoals_ObjectiveCount, FogGoals_GoalText and
	// FogGoals_HelpText, since TryShowFogGoalInfoPanel tests the panel alone before it writes to
	// all three.
	FIELD(FogGoals_InfoPanel);
	// The object bound here must carry a Component_Lumo_PremiumLand, which is fetched from it and
	// used directly.
	FIELD(FogGoals_PremiumLand_InfoPanel);
	FIELD(CloudDungeon_LockInfoPanel_Transitioner);
	FIELD(FogGoals_ObjectiveCount);
	FIELD(FogGoals_GoalText);
	FIELD(FogGoals_HelpText);
	FIELD(ToWinPanel);
	// The star's object must carry a Component_ToWinStar, because UpdateEventUIState asks it to
	// show the level's goal.
	FIELD(ToWinGoalStar);
	FIELD(ToWinGoalStar_GlowRays);

	FIELD(Obj_HomeArea_ExitToWorldButton);
	FIELD(Obj_NormalLevel_ExitButton);
	// The field may stay empty. Where it is bound, its reset button is switched off during an
	// event.
	FIELD(Modal_LevelOptions);
	FIELD(ScrollLockButton);
	FIELD(ObjectInforBar_Container);
	FIELD(ObjectInfoBar_ShowHideButton);
	FIELD(Obj_DragonBookButton);
	FIELD(DragonBook_Pip);
	FIELD(Label_DragonBook_PipCount);
	FIELD(DropTargetInfo);
	FIELD(DropTargetText);
	FIELD(TomeTipWindowComponent);
	FIELD(TomeTipContainer);

	FIELD(BringHomeMenu_Container);
	FIELD(BringHomeMenu_Grid);
	FIELD(BringHomeMenu_SelectedObjectCount);
	FIELD(Win_AllTimeContainer);
	FIELD(Win_AllScoreContainer);
	FIELD(Win_Label_FastestTime);
	FIELD(Win_Label_YourTime);
	FIELD(Win_Label_HighScore);
	FIELD(Win_Label_SpeedBonusMultiplier);
	FIELD(Win_Label_YourScore);
	FIELD(Win_NewTimeRecordStamp);
	FIELD(Win_NewHighScoreStamp);
	FIELD(Win_PlayerTimeQualityStampLocator);
	FIELD(Win_SpeedBonusQualityStampLocator);
	FIELD(Win_PlayerScoreQualityStampLocator);
	FIELD(Win_Star_Container);
	FIELD(Win_Star1_Empty);
	FIELD(Win_Star2_Empty);
	FIELD(Win_Star3_Empty);
	FIELD(Win_Star1_Full);
	FIELD(Win_Star2_Full);
	FIELD(Win_Star3_Full);

	FIELD(DiscoveryHudButton);
	FIELD(DiscoveryHudButtonObj);
	FIELD(DailyPassHudButton);
	FIELD(Modal_DailyPassConfirm);
	FIELD(Modal_CollectDailyGems);
	FIELD(PremiumMenu_Menu);
	FIELD(LegendaryItemsShowcase);
	// Several rules drive this button: a challenge shows it at its start, healed land decides
	// during an event, and the end of the event's mode sets it back by the kind of level. The
	// latest call wins.
	FIELD(UberShopButton);
	FIELD(UberShop);
	FIELD(TimedShopMenu_Container);
	FIELD(TimedShopMenu_BG);
	FIELD(TimedShopMenu_Grid);
	FIELD(EggMenu_Container);
	FIELD(EggMenu_BG);
	FIELD(EggMenu_Grid);
	FIELD(ShopMenu_Container);
	FIELD(ShopMenu_BG);
	FIELD(ShopMenu_Grid);
	FIELD(BuildMenu_Container);
	FIELD(BuildMenu_BG);
	FIELD(BuildMenu_Grid);
	FIELD(Obj_EggButtonSpendBannerTransitioner);
	FIELD(Obj_BuildButtonSpendBannerTransitioner);
	FIELD(Land2TimedOfferButton);
	FIELD(crmOfferButton);
	FIELD(CRMOffer_Menu);
	FIELD(ModalHype);
	FIELD(Egg_Bank);
	// The key has no trailing underscore but the member does. FIELD uses one spelling for both, so
	// such pairs are written out.
	d.Field("Modal_EggBank", &InLevel_UIEventHandler::Modal_EggBank_);
	d.Field("Modal_DecisionEgg", &InLevel_UIEventHandler::Modal_DecisionEgg_);
	// The event's bar, its countdown and the gacha button are switched together in
	// UpdateEventUIState, though the gacha button also needs its own unlock.
	FIELD(EventProgressBar);
	FIELD(EventButton);
	FIELD(CountdownClock);
	FIELD(GachaButton);
	FIELD(LevelTimer);
	FIELD(TimeUpBanner);
	d.Field("Component_Lumo_ManualTimedOffer", &InLevel_UIEventHandler::Component_Lumo_ManualTimedOffer_);

	d.Field("HwCinematicController", &InLevel_UIEventHandler::HwCinematicController_);
	FIELD(ivroHud);
	FIELD(victoryPopup);
	FIELD(firstDragonAnim);
	d.Field("DailyQuestModal", &InLevel_UIEventHandler::DailyQuestModal);
	d.Field("TimedBonusModal", &InLevel_UIEventHandler::TimedBonusModal);
	d.Field("Modal_ProgressionDupeOffer", &InLevel_UIEventHandler::Modal_ProgressionDupeOffer_);
	// StartWatchingTheEvent records this renderer's sprite, material and colour, and the end of
	// the event's mode puts them back. Whatever the scene sets here is therefore the look outside
	// events.
	FIELD(backgroundRenderer);
	FIELD(objectiveDisc);
#undef FIELD

// As with FIELD, the method's name becomes its key, so renaming a method breaks any binding that
// still uses the old name.
#define OPERATION(name) d.Operation(#name, &InLevel_UIEventHandler::name)
	OPERATION(OnIvroButtonTapped);
	OPERATION(Goal1_InfoPanelToggle);
	OPERATION(Goal2_InfoPanelToggle);
	OPERATION(Goal3_InfoPanelToggle);
	OPERATION(GoalInfoPanelClicked);
	OPERATION(FogGoalInfoPanelClicked);
	OPERATION(SkipQuest);
	OPERATION(OnNextQuestClick);
	OPERATION(ShowToWinInfoPanel);
	OPERATION(HideToWinInfoPanel);
	OPERATION(ToWinGoal_InfoPanelToggle);
	OPERATION(Event_WorldMapButtonClicked);
	OPERATION(LevelOptionsButtonClicked);
	OPERATION(DevConsoleButtonClicked);
	OPERATION(ShowBuyTimePopup);
	OPERATION(StarTallyTapped);
	OPERATION(EventButtonClicked);
	OPERATION(ToggleEventInfoPanel);
	OPERATION(DoneWithBringHomeMenuClicked);
	OPERATION(ShowDragonBook);
	OPERATION(ObjectInfoActionButtonClicked);
#undef OPERATION
}
REGISTER_COMPONENT(InLevel_UIEventHandler)
