/*
 * Sets up the HUD when a level has loaded, counts the points up from frame to frame, answers taps
 * on the buttons and clears the screen at a win. CurrentLevelReady reads the current level and its
 * data without a test, so both must be in place before it is called. It notes in _isChallengeLevel
 * what kind of level this is, and LevelOptionsButtonClicked later chooses the way out by that. A
 * scene may lack parts of the HUD, so much of the code goes through SetShown or tests a reference
 * first.
 */
#include "ui/hud/InLevel_UIEventHandler.h"

#include "ads_crm/crm/ICRMUserSegmentationService.h"
#include "ads_crm/crm/Modal_Hype.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "devtools/console/DeveloperConsole.h"
#include "economy/bundles/Component_Lumo_ManualTimedOffer.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/DEBUG.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/collections/ObjectPool.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/egg_bank/Component_Lumo_EggBankButton.h"
#include "liveops/event/ui/HUD_EventButton.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_FriendHubButton.h"
#include "sync/backend/GameBackendServiceUtils.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"
#include "ui/hud/Component_ObjectInfoBar.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/buttons/LinkButtons.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/AsTyped.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/TomeTip.h"
#include "world/map/HwIvroHud.h"

#include <algorithm>
#include <utility>

using engine::Ref;
using engine::ToText;

namespace {

constexpr int METERS_AT_HOME = 32;
constexpr int METERS_AWAY = 16;

// A player with a camp of their own reads its name there.
std::string BannerFor(const LevelData &level) {
	// Outside the home camp, or before the services are ready, this stays null and the level's own
	// banner is used. The same happens when the social module is off, no camp profile has been set
	// or the user model is missing.
	ISocialModuleFriendService *friends =
		Game::InHomeCampArea() && HwServices::isReady() ? HwServices::GetFriendService() : nullptr;
	if (friends && friends->IsSocialModuleEnabled() && friends->HasCampProfileBeenSet())
		if (std::shared_ptr<HwUserModel> me = friends->GetMyUserModel())
			return AsTyped(me->CampName);
	return level.LevelBanner();
}

void PushLevelOnBackPath() {
	if (Ref<Level> level = Game::Instance->CurrentLevel)
		AndroidBackPathItem::AddLevel(level->ID);
}

} // namespace

void InLevel_UIEventHandler::Awake() {
	ObjectInfoBar = Get<Component_ObjectInfoBar>();
	for (const Ref<Component_Lumo_GoalProgressPopup> &popup : GoalProgressPopups) {
		if (!popup)
			continue;
		// The popup stays active at alpha 0, so it is invisible without being switched off.
		popup->Object()->SetActive(true);
		popup->Get<engine::Widget>()->SetAlpha(0);
	}
	SetShown(objectiveDisc, true);
	SetIvroHudActive(false);
}

// The points on screen count up to those of the level; bonus points are heard.
void InLevel_UIEventHandler::Update() {
	if (Game::GameState != GameStateID::InLevel || !GuiManager::Exists())
		return;
	Ref<Level> level = Game::Instance->CurrentLevel;
	// Without a level this is false too, so the bonus flag is cleared in that case as well.
	bool hasChanged =
		level && GuiManager::Instance()->UpdateUINumberIncrementally(ScoreLabel_PointsAmount, level->Points, "Points");
	if (hasChanged && GuiManager::s_currentlyTickingBonusPoints)
		AudioManager::PlayAt(&AudioManager::SFX_Points_MeterTickUp_Bonus,
							 GuiManager::GetWorldPositionOfGUI(ScorePointsFlyTarget->Object()));
	// The bonus flag ends with the first frame in which the number stands still, so ordinary
	// points that come later don't tick with the bonus sound.
	if (!hasChanged)
		GuiManager::s_currentlyTickingBonusPoints = false;
}

// ---- A level has loaded ----

void InLevel_UIEventHandler::CurrentLevelReady() {
	Ref<Level> level = Game::Instance->CurrentLevel;
	const LevelData &data = *level->Data;
	ShowWaysOutAndShops(data);
	Component_Lumo_VictoryChestsEntryButton::ShowChestHUD(false);
	StartWatchingTheEvent(data);
	ShowBanner(BannerFor(data));
	SetUpDragonBookButton();
	if (ObjectInfoBar) {
		ObjectInfoBar->ClearInfo();
		ObjectInfoBar->UpdateVisibilityOfInfoBarBasedOnCurrentState(false);
	}
	SetShown(Label_Debug_CameraText, DEBUG::CameraDebugCoordsEnabled);
	SetShown(Label_Debug_CameraState, DEBUG::CameraDebugStateEnabled);
	TryUpdateHomeStarTally(false);
	// This comes after the info bar has updated its own visibility, so for a player without a win
	// the hiding overrides that call.
	if (LevelDataManager::GetNumLevelsWon() == 0) {
		// Little to look at while everything is new.
		SetShown(ObjectInforBar_Container, false);
		SetShown(ObjectInfoBar_ShowHideButton, false);
		SetShown(ScrollLockButton, false);
	}
	// Set anew for each level, so an ordinary level after a challenge does not keep the
	// challenge's exit dialog.
	_isChallengeLevel = data.IsChallenge;
	if (_isChallengeLevel)
		StartChallenge(data);
	else
		StartWithoutClock(data);
	if (data.IsEventLevel_Type2_ScorePuzzle())
		engine::Log::Error("Competition events are deprecated!");
	SetIvroHudActive(false);
	// The reset comes before the checker starts, so it can't undo what the checker decides.
	SetShown(Land2TimedOfferButton, false);
	TryToStartLandOfferChecker();
	// Egg_Bank is a plain scene object, so its button has to be looked up. A missing object and a
	// missing component both end as null.
	if (auto eggBank = Egg_Bank ? Egg_Bank->Get<Component_Lumo_EggBankButton>() : nullptr)
		eggBank->OnLevelReady();
	if (auto friends = Game::InHomeCampArea() ? Object()->GetBelow<Component_Lumo_FriendHubButton>(true) : nullptr)
		friends->OnLevelReady();
	MakeMeters(data);
	if (Game::InHomeCampArea() && ModalHype && HwServices::isReady())
		ModalHype->Show(HwServices::GetCRMUserSegmentationService()->GetUserSegments());
}

void InLevel_UIEventHandler::ShowWaysOutAndShops(const LevelData &level) {
	// One flag drives both exits in opposite ways: a home area shows the way to the world, another
	// level the ordinary exit.
	SetShown(Obj_HomeArea_ExitToWorldButton, level.IsAHomeArea);
	SetShown(Obj_NormalLevel_ExitButton, !level.IsAHomeArea);
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
	SetShown(UberShopButton, level.IsAHomeArea);
	SetShown(Component_Lumo_ManualTimedOffer_, level.IsAHomeArea);
	if (level.IsAHomeArea && Component_Lumo_ManualTimedOffer_)
		Component_Lumo_ManualTimedOffer_->Init();
}

// Each call that finds the prefab replaces the pool, with 32 as its size argument in a home area
// and 16 elsewhere. Without the prefab the field keeps what it had.
void InLevel_UIEventHandler::MakeMeters(const LevelData &level) {
	if (Ref<engine::Template> meter = PrefabDB::GetPrefab(PrefabDB::kPrefabName_ProgressBar_InWorld_HealLand))
		progressBarPool = std::make_shared<ObjectPool>(Board::InWorldUIRoot(), meter,
													   level.IsAHomeArea ? METERS_AT_HOME : METERS_AWAY);
}

// ---- Banner and stars ----

void InLevel_UIEventHandler::ShowBanner(const std::string &text) {
	// Only the transitioner is tested, so a scene that has it must have the label too.
	if (!HeadlineGeneric_Transitioner)
		return;
	HeadlineGeneric_Label->SetText(text);
	HeadlineGeneric_Transitioner->Show(false);
}

void InLevel_UIEventHandler::ForceUpdateHomeStarTally(bool playFeedback) {
	TryUpdateHomeStarTally(playFeedback);
}

void InLevel_UIEventHandler::TryUpdateHomeStarTally(bool playFeedback) {
	int stars = LevelDataManager::TotalStarsEarned();
	// With 0 stars the tally is hidden even in a home area; with 7 it shows there, but not in
	// other levels.
	bool isShown = Game::InAHomeArea() && stars != 0;
	SetShown(StarTally_Obj, isShown);
	if (!isShown || !StarTally_Label)
		return;
	StarTally_Label->SetText(ToText(stars));
	// Loading a level passes false, which refreshes the number without rays, sound or punch.
	if (!playFeedback)
		return;
	StarTally_RaysTransitioner->Show();
	AudioManager::PlayAtGui(&AudioManager::SFX_HomeStarCountIncreased, StarTally_Obj);
	Tween::PunchScale(StarTally_Label->Object(), "PunchStarTally");
}

void InLevel_UIEventHandler::StarTallyTapped() {
	TellStarsEarned();
}

// ---- Buttons ----

void InLevel_UIEventHandler::Event_WorldMapButtonClicked() {
	HwAnalyticsHelper::SendUIEvent("InLevel", "WorldMapButton");
	// Noted before the world map is requested, while CurrentLevel is still the level being left.
	PushLevelOnBackPath();
	Game::Instance->Request_LoadWorldMap();
}

void InLevel_UIEventHandler::LevelOptionsButtonClicked(bool challengePurchaseRejected) {
	// In a challenge a plain tap gets the exit dialog and returns before the event is sent.
	// ExitAnyway passes true, which leads past this to the options.
	if (_isChallengeLevel && !challengePurchaseRejected) {
		ShowChallengeExit();
		return;
	}
	HwAnalyticsHelper::SendUIEvent("InLevel", "LevelOptionsButton");
	BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
	Modal_LevelOptions->Show();
}

void InLevel_UIEventHandler::ObjectInfoActionButtonClicked() {
	HwAnalyticsHelper::SendUIEvent("InLevel", "ObjectInfo");
	ObjectInfoBar->TryTriggerObjectAction();
}

void InLevel_UIEventHandler::DevConsoleButtonClicked() {
	HwAnalyticsHelper::SendUIEvent("InLevel", "DevConsoleButton");
	DeveloperConsole::ShowConsoleButtonPressed = true;
}

// A missing container counts as closed. The premium menu is a scene object, not a widget, so it
// can't join the list and is tested by itself.
bool InLevel_UIEventHandler::IsAnyShopShowing() const {
	for (const Ref<engine::Widget> &shop :
		 {ShopMenu_Container, BuildMenu_Container, EggMenu_Container, TimedShopMenu_Container})
		if (shop && shop->Object()->IsActive())
			return true;
	return PremiumMenu_Menu && PremiumMenu_Menu->IsActive();
}

bool InLevel_UIEventHandler::ShouldAutoShowCampProfileUI() const {
	// One of these is enough for a no: no backend, SD_CampWelcome not among the tips shown, or the
	// friend requirement unmet. The friend service is fetched only after they pass.
	if (!GameBackendServiceUtils::IsAvailable() ||
		std::ranges::count(TomeTip::TipsShownBefore, "SD_CampWelcome") == 0 ||
		!HwFriendUtils::IsFriendModeRequirementMet())
		return false;
	ISocialModuleFriendService *friends = HwServices::GetFriendService();
	return friends && friends->IsAuthenticated() && friends->IsSocialModuleEnabled() &&
		   !friends->HasCampProfileBeenSet();
}

// ---- The guide ----

void InLevel_UIEventHandler::SetIvroHudActive(bool isActive) {
	SetShown(ivroHud, isActive);
}

void InLevel_UIEventHandler::ShowGoalBubble() {
	const LevelData &level = *Game::Instance->CurrentLevel->Data;
	if (ivroHud)
		ivroHud->ShowGoalBubble(level.LevelCompletion_PrefabName, level.LevelCompletion_PrefabAmount);
	// Set even when the scene has no ivroHud, so OnTomeTipFinish does not try again after each
	// later tip.
	didShowIvroHudQuestDialog = true;
}

void InLevel_UIEventHandler::OnTomeTipFinish() {
	// The exchange empties the field before Show runs, so the next tip to finish finds null and
	// the dialog is not shown twice.
	if (_waitingForTutorialComplete)
		PopupManager::Show(std::exchange(_waitingForTutorialComplete, nullptr), PopupAdditionMode::STACK);
	if (!didShowIvroHudQuestDialog)
		ShowGoalBubble();
}

// ---- The end of a level ----

void InLevel_UIEventHandler::HideNonLevelWinUI() {
	// A braced list needs one element type, so only scene objects stand here. The score label and
	// the scroll lock are components and go through the other SetShown.
	for (const Ref<engine::SceneObject> &part :
		 {Obj_DragonBookButton, ObjectInfoBar_ShowHideButton, ObjectInforBar_Container, TomeTipContainer, Obj_Bar_Coins,
		  Obj_Bar_Stone, Obj_ChalicesEnergy, Obj_PointsArea})
		SetShown(part, false);
	SetShown(ScoreLabel, false);
	SetShown(ScrollLockButton, false);
	// The list holds pointers, so the three vectors are walked without being copied.
	for (const auto *parts : {&GoalStarNewLabels, &GoalButtons_Empty, &GoalButtons_Full})
		for (const Ref<engine::SceneObject> &part : *parts)
			SetShown(part, false);
	// What these arrows point at is hidden now, or won.
	BouncingArrow::Disable(HelpArrowTypeID::QuestStar);
	BouncingArrow::Disable(HelpArrowTypeID::LevelWinGoal);
	SetShown(UberShopButton, false);
	if (Discuss_Button::Exists())
		SetShown(Discuss_Button::Instance()->ButtonContainerObj, false);
	if (EventButton) {
		SetShown(EventButton->button, false);
		// It would show itself again a second later.
		EventButton->SetEnabled(false);
	}
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->HideAll();

	CloseWaysOut();
	// The celebration needs the place.
	if (UberShop && UberShop->IsShowing())
		UberShop->CloseShopClicked();
	// Hiding the goal buttons does not close a panel they opened, so the panels are closed
	// separately.
	HideGoalInfoPanel();
	HideFogPanels();
}

void InLevel_UIEventHandler::CloseWaysOut() {
	SetShown(Obj_HomeArea_ExitToWorldButton, false);
	SetShown(Obj_NormalLevel_ExitButton, false);
	if (Modal_LevelOptions && Modal_LevelOptions->Object()->IsActive())
		Modal_LevelOptions->Hide();
	// Hiding the options is not enough: ExitAnyway would show them again through
	// LevelOptionsButtonClicked(true). So these dialogs are withdrawn by name as well.
	for (const char *question : {"ModalChallengeExit", "ModalBuyTime", "ModalDialogConfirmPurchase"})
		PopupManager::Withdraw(question);
}
