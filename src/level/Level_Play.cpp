// Play begins, and each frame of it.
#include "ads_crm/ads/AdManager.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/WindLoot.h"
#include "level/goals/GoalManager.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

// The scene's one, if it has one. Every object asks in every frame whether it may move, so in a scene without them they
// are looked for once a frame.
template <class T>
Ref<T> InScene() {
	// Each type T has its own counter. Only a miss is remembered, so an object that appears after
	// a miss is found from the next frame on.
	static uint64_t frameWithout = 0;
	if (frameWithout == engine::Clock::FrameCount())
		return nullptr;
	if (T::Exists())
		return T::Instance();
	frameWithout = engine::Clock::FrameCount();
	return nullptr;
}

} // namespace

// ---- Play begins ----

void Level::LoadComplete_StartPlaying() {
	// Decides how a loaded level goes on. If it may still be played, it stays in Playing, or goes
	// to Defeat when no living cell is left. If it may not, it is already over: either the win is
	// resumed or the player is sent back to the world.
	m_state = LevelStateID::Playing;
	// Discoveries that wait get their button only in a level that is being played. A win that goes on hides it again.
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
	if (Data->WindLootData)
		Data->WindLootData->InitForNewLevel();
	// The menu is owed when the win's rewards were not yet written to file, the level is no
	// challenge and the menu has something to show. This matters only when the level can't be
	// re-entered.
	bool owesMenu = !RewardsSavedToFile && !Data->IsChallenge && InLevel_UIEventHandler::ShouldShowBringHomeMenu();
	if (!ReloadIntoLevelAllowed())
		owesMenu ? JustLoaded_ResumeWin() : JustLoaded_ButRewardsComplete_ExitToWorld();
	else if (Board::Instance()->LivingCells.empty())
		SetState(LevelStateID::Defeat);

	Currencies::UpdateShopPips();
	Currencies::UpdateShopBanners();
	GoalManager::RefreshActiveGoals();
	if (InLevel_UIEventHandler::Exists())
		if (Ref<Component_Lumo_Button_ScrollLock> lock = InLevel_UIEventHandler::Instance()->ScrollLockButton)
			lock->Init_LevelLoaded();
}

// A tip named in the level's data goes first; only without one does a challenge stage get the tip
// for its difficulty. The result tells whether a tip is on screen, and then the music waits for
// TomeTipFinishedShowing.
bool Level::ShowLevelStartTipAndStartMusic() {
	static constexpr GameTipTypeID TIPS[] = {GameTipTypeID::Tip_Challenge_Stage1, GameTipTypeID::Tip_Challenge_Stage2,
											 GameTipTypeID::Tip_Challenge_Stage3};
	bool isShown = false;
	if (!Data->LevelStartTipID.empty()) {
		isShown = TomeTip::ShowDialog(Data->LevelStartTipID);
	} else if (const ChallengeLevelData *stage = Data->IsChallenge ? Data->GetChallengeV2Data() : nullptr) {
		size_t difficulty = size_t(stage->Difficulty);
		// Difficulty is used as an index: 0 gives the tip for stage 1 and 2 the one for stage 3.
		// From 3 on there is no tip, and the music starts at once.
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
	// Both the start of the level and the end of a tip lead here, so the flag keeps the track from
	// being started twice.
	if (m_startedMusic)
		return;
	m_startedMusic = true;
	if (MusicManager::Exists())
		MusicManager::Instance()->StartTrack();
}

// ---- Each frame ----

void Level::Update() {
	// The auto-save clock runs in every state, not just while the level is being played.
	AutoSaveTick();
	switch (m_state) {
	case LevelStateID::NONE:
		Globals::ReportError("Somehow we have GameState == InLevel, but LevelState == NONE");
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
		Globals::ReportError("Unhandled LevelState in Game: " + ToText(int(m_state)));
	}
	UniversalUpdates();
}

void Level::UniversalUpdates() {
	if (TimeUntilCanReplayDiscoverySound)
		TimeUntilCanReplayDiscoverySound->Update(engine::Clock::Delta());
}

void Level::Update_Playing() {
	// Asked once, so that the challenge clock and the level agree within a frame. The challenge
	// has to be told before the early return, or its clock would run on behind a popup or a shop.
	bool simulates = ShouldSimulateLevel();
	if (Ref<HwChallengeLevelController> challenge = InScene<HwChallengeLevelController>())
		challenge->SetPaused(!simulates);
	if (!simulates)
		return;
	// The first timer goes into the save and comes back with it; the second is not part of the
	// save. Both stand still while the level is paused.
	m_playerTime.AddTime(engine::Clock::Delta());
	m_sessionDuration.AddTime(engine::Clock::Delta());
	if (Data->WindLootData)
		Data->WindLootData->Update();
}

bool Level::ShouldSimulateLevel() const {
	// The earlier steps of a win still count as running, since land is healed and objects are made
	// in them. The level stops once the bring-home menu is reached.
	bool isWinOver = m_state == LevelStateID::Complete && (m_completedState == LevelCompleteStateID::BringHomeMenu ||
														   m_completedState == LevelCompleteStateID::ReturnToWorldMap);
	if (isWinOver || AdManager::AdIsPlaying || ModalDialogCounter::AreAnyPopupsShowing() || Game::IsChangingScenes)
		return false;
	// Without the HUD there is no shop or tip window that could hold the level up.
	Ref<InLevel_UIEventHandler> hud = InScene<InLevel_UIEventHandler>();
	if (!hud)
		return true;
	if (BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED()) {
		Ref<HwChallengeLevelController> challenge = InScene<HwChallengeLevelController>();
		bool isLearning =
			challenge && challenge->ShopTutorialState != HwChallengeLevelController::TutorialState::Disabled;
		if (isLearning || hud->IsAnyShopShowing())
			return false;
	}
	return !hud->TomeTipWindowComponent || !hud->TomeTipWindowComponent->IsShowing();
}

// ---- Points ----

void Level::UpdatePointsCount(int delta, bool bonus) {
	// Points never fall below zero: 5 points and a delta of -8 leave 0. They are set before the
	// goals are told, which may read the new total.
	Points = std::max(0, Points + delta);
	if (bonus && GuiManager::Exists())
		GuiManager::Instance()->SwapToBonusPointSoundAndVFX();
	GoalManager::ScoreUpdated();
}
