#include "ui/hud/InLevel_UIEventHandler.h"

#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/DEBUG.h"
#include "foundation/NotBuilt.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/collections/ObjectPool.h"
#include "framework/HwServices.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"
#include "ui/hud/Component_ObjectInfoBar.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/BouncingArrow.h"

using engine::Ref;
using engine::ToText;

namespace {

constexpr int METERS_AT_HOME = 32;
constexpr int METERS_AWAY = 16;

// A player with a camp of their own reads its name there.
std::string BannerFor(const LevelData &level) {
	ISocialModuleFriendService *friends =
		Game::InHomeCampArea() && HwServices::isReady() ? HwServices::GetFriendService() : nullptr;
	if (friends && friends->IsSocialModuleEnabled() && friends->HasCampProfileBeenSet())
		if (std::shared_ptr<HwUserModel> me = friends->GetMyUserModel())
			return me->CampName;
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
	bool hasChanged =
		level && GuiManager::Instance()->UpdateUINumberIncrementally(ScoreLabel_PointsAmount, level->Points, "Points");
	if (hasChanged && GuiManager::s_currentlyTickingBonusPoints && AudioManager::Exists())
		AudioManager::Instance()->PlayAt(AudioManager::Instance()->SFX_Points_MeterTickUp_Bonus,
										 GuiManager::GetWorldPositionOfGUI(ScorePointsFlyTarget->Object()));
	if (!hasChanged)
		GuiManager::s_currentlyTickingBonusPoints = false;
}

// ---- A level has loaded ----

void InLevel_UIEventHandler::CurrentLevelReady() {
	Ref<Level> level = Game::Instance->CurrentLevel;
	const LevelData &data = *level->Data;
	ShowLevelParts(data);
	NotBuilt("screen");        // The shared spot, the shop and offer buttons, the backdrop, the event checkers.
	NotBuilt("clock rewards"); // The chest button is set up.
	ShowBanner(BannerFor(data));
	SetUpDragonBookButton();
	if (ObjectInfoBar) {
		ObjectInfoBar->ClearInfo();
		ObjectInfoBar->UpdateVisibilityOfInfoBarBasedOnCurrentState(false);
	}
	SetShown(Label_Debug_CameraText, DEBUG::CameraDebugCoordsEnabled);
	SetShown(Label_Debug_CameraState, DEBUG::CameraDebugStateEnabled);
	TryUpdateHomeStarTally(false);
	if (LevelDataManager::GetNumLevelsWon() == 0) {
		// Little to look at while everything is new.
		SetShown(ObjectInforBar_Container, false);
		SetShown(ObjectInfoBar_ShowHideButton, false);
		SetShown(ScrollLockButton, false);
	}
	if (HwChallengeLevelController::Exists())
		HwChallengeLevelController::Instance()->SetAsDisabled();
	level->ShowLevelStartTipAndStartMusic();
	NotBuilt("screen");        // A challenge starts; the goal bubble; the offer of land.
	NotBuilt("clock rewards"); // The egg bank's button learns of the level.
	MakeMeters(data);
	NotBuilt("screen"); // The teaser shows in the camp.
}

void InLevel_UIEventHandler::ShowLevelParts(const LevelData &level) {
	SetShown(Obj_HomeArea_ExitToWorldButton, level.IsAHomeArea);
	SetShown(Obj_NormalLevel_ExitButton, !level.IsAHomeArea);
	SetShown(Obj_ChalicesEnergy, true);
	SetShown(ScoreLabel, true);
	SetShown(ToWinGoalStar, level.HasWinCondition());
	if (Modal_LevelOptions)
		Modal_LevelOptions->SetResetButtonEnabled(true);
}

void InLevel_UIEventHandler::MakeMeters(const LevelData &level) {
	if (Ref<engine::Template> meter = PrefabDB::GetPrefab(PrefabDB::kPrefabName_ProgressBar_InWorld_HealLand))
		progressBarPool = std::make_shared<ObjectPool>(Board::InWorldUIRoot(), meter,
													   level.IsAHomeArea ? METERS_AT_HOME : METERS_AWAY);
}

// ---- Banner and stars ----

void InLevel_UIEventHandler::ShowBanner(const std::string &text) {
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
	bool isShown = Game::InAHomeArea() && stars != 0;
	SetShown(StarTally_Obj, isShown);
	if (!isShown || !StarTally_Label)
		return;
	StarTally_Label->SetText(ToText(stars));
	if (!playFeedback)
		return;
	StarTally_RaysTransitioner->Show();
	if (AudioManager::Exists())
		AudioManager::Instance()->PlayAtGui(AudioManager::Instance()->SFX_HomeStarCountIncreased, StarTally_Obj);
	Tween::PunchScale(StarTally_Label->Object(), "PunchStarTally");
}

void InLevel_UIEventHandler::StarTallyTapped() {
	TellStarsEarned();
}

// ---- Buttons ----

void InLevel_UIEventHandler::Event_WorldMapButtonClicked() {
	HwAnalyticsHelper::SendUIEvent("InLevel", "WorldMapButton");
	PushLevelOnBackPath();
	Game::Instance->Request_LoadWorldMap();
}

void InLevel_UIEventHandler::LevelOptionsButtonClicked(bool challengePurchaseRejected) {
	HwAnalyticsHelper::SendUIEvent("InLevel", "LevelOptionsButton");
	BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
	NotBuilt("screen"); // A challenge has options of its own.
	Modal_LevelOptions->Show();
}

void InLevel_UIEventHandler::ObjectInfoActionButtonClicked() {
	HwAnalyticsHelper::SendUIEvent("InLevel", "ObjectInfo");
	ObjectInfoBar->TryTriggerObjectAction();
}

bool InLevel_UIEventHandler::IsAnyShopShowing() const {
	NotBuilt("shops");
	return false;
}

void InLevel_UIEventHandler::SetIvroHudActive(bool isActive) {
	NotBuilt("screen");
}

// ---- The end of a level ----

void InLevel_UIEventHandler::HideNonLevelWinUI() {
	for (const Ref<engine::SceneObject> &part :
		 {Obj_HomeArea_ExitToWorldButton, Obj_NormalLevel_ExitButton, Obj_DragonBookButton,
		  ObjectInfoBar_ShowHideButton, ObjectInforBar_Container, TomeTipContainer, Obj_Bar_Coins, Obj_Bar_Stone,
		  Obj_ChalicesEnergy, Obj_PointsArea})
		SetShown(part, false);
	SetShown(ScoreLabel, false);
	SetShown(ScrollLockButton, false);
	for (const auto *parts : {&GoalStarNewLabels, &GoalButtons_Empty, &GoalButtons_Full})
		for (const Ref<engine::SceneObject> &part : *parts)
			SetShown(part, false);
	NotBuilt("screen"); // The shop, discussion and event buttons and the shared spot hide too.

	// The celebration needs the place.
	HideGoalInfoPanel();
	FogGoalInfoPanelClicked();
}

void InLevel_UIEventHandler::OnTomeTipFinish() {
	NotBuilt("screen");
}

void InLevel_UIEventHandler::ShowVictoryAnimation(const std::string &victoryText) {
	NotBuilt("screen");
}
