#include "level/Level.h"

#include "ads_crm/AdManager.h"
#include "analytics/AdjustEvents.h"
#include "analytics/Track.h"
#include "app/Game.h"
#include "app/foundation/Globals.h"
#include "board/grid/Board.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/HwChallengeLevelController.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/WindLoot.h"
#include "level/goals/GoalManager.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

// The scene's one, if it has one. Every object asks in every frame whether it may move, so in a scene without them they are
// looked for once a frame.
template <class T>
Ref<T> InScene() {
	static uint64_t frameWithout = 0;
	if (frameWithout == engine::Clock::FrameCount())
		return nullptr;
	if (T::Exists())
		return T::Instance();
	frameWithout = engine::Clock::FrameCount();
	return nullptr;
}

} // namespace

bool Level::Exists(const std::string &levelID) {
	return LevelDataManager::LevelData.ContainsKey(levelID);
}

bool Level::IsHomeLevel(std::string_view levelID) {
	return levelID == Globals::k_homeLevelID;
}

std::string Level::GetLevelResourceName(std::string_view levelID) {
	return "Levels/" + std::string(levelID);
}

const UberDictionary<FogGroupID, engine::Def<Goal>> &Level::FogGoals() const {
	return Data->FogGoals;
}

// ---- Play begins ----

void Level::LoadComplete_StartPlaying() {
	m_state = LevelStateID::Playing;
	if (Data->WindLootData)
		Data->WindLootData->InitForNewLevel();
	if (!ReloadIntoLevelAllowed())
		JustLoaded_ButRewardsComplete_ExitToWorld();
	else if (Board::Instance()->LivingCells.empty())
		SetState(LevelStateID::Defeat);

	Currencies::UpdateShopPips();
	Currencies::UpdateShopBanners();
	GoalManager::RefreshActiveGoals();
	if (InLevel_UIEventHandler::Exists())
		if (Ref<Component_Lumo_Button_ScrollLock> lock = InLevel_UIEventHandler::Instance()->ScrollLockButton)
			lock->Init_LevelLoaded();
}

bool Level::ShowLevelStartTipAndStartMusic() {
	static constexpr GameTipTypeID TIPS[] = {
		GameTipTypeID::Tip_Challenge_Stage1, GameTipTypeID::Tip_Challenge_Stage2, GameTipTypeID::Tip_Challenge_Stage3};
	bool isShown = false;
	if (!Data->LevelStartTipID.empty()) {
		isShown = TomeTip::ShowDialog(Data->LevelStartTipID);
	} else if (const ChallengeLevelData *stage = Data->IsChallenge ? Data->GetChallengeV2Data() : nullptr) {
		size_t difficulty = size_t(stage->Difficulty);
		isShown = difficulty < std::size(TIPS) && TomeTip::ShowGameTip(TIPS[difficulty]);
	}
	// Otherwise it starts when the tip has been read.
	if (!isShown)
		StartMusic();
	return isShown;
}

void Level::TomeTipFinishedShowing() {
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->OnTomeTipFinish();
	StartMusic();
}

void Level::StartMusic() {
	if (m_startedMusic)
		return;
	m_startedMusic = true;
	if (MusicManager::Exists())
		MusicManager::Instance()->StartTrack();
}

// ---- Each frame ----

void Level::Update() {
	AutoSaveTick();
	switch (m_state) {
	case LevelStateID::NONE:
		GuiManager::ErrorMessage("Somehow we have GameState == InLevel, but LevelState == NONE");
		break;
	case LevelStateID::Playing:
		Update_Playing();
		break;
	case LevelStateID::Complete:
		Update_Complete();
		break;
	case LevelStateID::Defeat:
		Update_Defeat();
		break;
	case LevelStateID::Resetting:
		Update_Resetting();
		break;
	default:
		GuiManager::ErrorMessage("Unhandled LevelState in Game: " + ToText(int(m_state)));
	}
	UniversalUpdates();
}

void Level::UniversalUpdates() {
	if (TimeUntilCanReplayDiscoverySound)
		TimeUntilCanReplayDiscoverySound->Update(engine::Clock::Delta());
}

void Level::Update_Playing() {
	bool simulates = ShouldSimulateLevel();
	if (Ref<HwChallengeLevelController> challenge = InScene<HwChallengeLevelController>())
		challenge->SetPaused(!simulates);
	if (!simulates)
		return;
	m_playerTime.AddTime(engine::Clock::Delta());
	m_sessionDuration.AddTime(engine::Clock::Delta());
	if (Data->WindLootData)
		Data->WindLootData->Update();
}

bool Level::ShouldSimulateLevel() const {
	bool isWinOver = m_state == LevelStateID::Complete && (m_completedState == LevelCompleteStateID::BringHomeMenu ||
															  m_completedState == LevelCompleteStateID::ReturnToWorldMap);
	if (isWinOver || AdManager::AdIsPlaying || ModalDialogCounter::AreAnyPopupsShowing() || Game::IsChangingScenes)
		return false;
	Ref<InLevel_UIEventHandler> hud = InScene<InLevel_UIEventHandler>();
	if (!hud)
		return true;
	if (BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED()) {
		Ref<HwChallengeLevelController> challenge = InScene<HwChallengeLevelController>();
		bool isLearning = challenge && challenge->ShopTutorialState != HwChallengeLevelController::TutorialState::Disabled;
		if (isLearning || hud->IsAnyShopShowing())
			return false;
	}
	return !hud->TomeTipWindowComponent || !hud->TomeTipWindowComponent->IsShowing();
}

// ---- States ----

void Level::SetState(LevelStateID state) {
	if (state == m_state)
		return;
	int minutes = int(m_playerTime.Time() / 60);
	switch (state) {
	case LevelStateID::Complete:
		if (m_state != LevelStateID::Playing)
			return;
		LevelComplete = true;
		m_state = state;
		AdjustEvents::OnLevelComplete(ID);
		Win_Enter();
		break;
	case LevelStateID::Defeat:
		m_state = state;
		m_defeatedState = LevelDefeatedStateID::SummonOnslaught;
		m_stateDelay = Timer(1.0f);
		Track::LevelLose(Data, minutes);
		break;
	case LevelStateID::Resetting:
		m_state = state;
		m_resettingState = ResettingStateID::StartReset;
		Track::LevelReset(Data, minutes);
		break;
	default:
		m_state = state;
	}
}

void Level::JustLoaded_ButRewardsComplete_ExitToWorld() {
	m_state = LevelStateID::Complete;
	m_completedState = LevelCompleteStateID::ReturnToWorldMap;
}

// The land that a win heals by itself doesn't count.
bool Level::AllowGoalProgress() const {
	return m_state == LevelStateID::Playing ||
		   (m_state == LevelStateID::Complete && (m_completedState == LevelCompleteStateID::NONE ||
													 m_completedState == LevelCompleteStateID::PauseBeforeHealDeadLand));
}

void Level::UpdatePointsCount(int delta, bool bonus) {
	Points = std::max(0, Points + delta);
	if (bonus && GuiManager::Exists())
		GuiManager::Instance()->SwapToBonusPointSoundAndVFX();
	GoalManager::ScoreUpdated();
}
