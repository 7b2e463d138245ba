// How a level ends without a win: all land has died, or the player starts it again.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "engine/core/Clock.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/LevelUtils.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

// The more room is left around the land, the more of them come.
int SizeOfOnslaught() {
	// Half the free room is used, within 2 and 12. A ring of 20 cells with 6 living enemies leaves
	// 14 and sends 7. A crowded ring still gets 2, even when the room comes out negative.
	int room = int(Board::Instance()->OutterRingCells.size()) - Enemy::GetNumLivingEnemies();
	return std::clamp(room / 2, 2, 12);
}

void SendOnslaught() {
	for (int i = SizeOfOnslaught(); i > 0; i--)
		EnemyDirector::Instance()->ForceAnEnemy();
	Tween::ShakeCamera_Defeated();
	AudioManager::Play(&AudioManager::SFX_Defeated_CameraRumble);
}

// The banner needs the level's interface, but the sound plays without it.
void ShowDefeatHeadline() {
	if (InLevel_UIEventHandler::Exists())
		if (Ref<engine::SceneObject> headline = InLevel_UIEventHandler::Instance()->Headline_Defeat) {
			headline->SetActive(true);
			if (Ref<Component_Lumo_UITransition> transition = headline->Get<Component_Lumo_UITransition>())
				transition->Show();
		}
	AudioManager::Play(&AudioManager::SFX_Defeated_BannerAppears);
}

} // namespace

// Runs one step of the defeat per call. Each step sets the wait and the next state before its
// effects, so the effects happen once and the following step holds until the wait is over.
void Level::Update_Defeat() {
	m_stateDelay.Update(engine::Clock::Delta());
	switch (m_defeatedState) {
	case LevelDefeatedStateID::NONE:
		Globals::ReportError("Should not be in Level::Update_Defeat() when m_defeatedState is set to NONE.");
		return;
	case LevelDefeatedStateID::SummonOnslaught:
		m_stateDelay.Set(k_defeat_pauseBeforeDefeatBanner);
		m_defeatedState = LevelDefeatedStateID::ShowDefeatHeadline;
		if (InLevel_UIEventHandler::Exists())
			InLevel_UIEventHandler::Instance()->CloseWaysOut();
		FadeMusicOut(1);
		// The onslaught comes only in levels that have enemies of their own. The headline follows
		// in either case.
		if (Data->HasEnemyScenario())
			SendOnslaught();
		return;
	case LevelDefeatedStateID::ShowDefeatHeadline:
		if (!m_stateDelay.Done())
			return;
		m_stateDelay.Set(k_defeat_pauseBeforeCameraFade);
		m_defeatedState = LevelDefeatedStateID::CameraFade;
		ShowDefeatHeadline();
		// Dragons from a camp are sent back before the level ends. The result isn't needed here,
		// as the wait before the camera fades comes anyway.
		Update_Instant_UnSummonAll();
		return;
	case LevelDefeatedStateID::CameraFade:
		if (!m_stateDelay.Done())
			return;
		// The wait is as long as the fade, so the world map is asked for when the screen has gone
		// dark.
		m_stateDelay.Set(k_defeat_cameraFade);
		m_defeatedState = LevelDefeatedStateID::ReturnToWorldMap;
		Tween::FadeCameraOut(k_defeat_cameraFade);
		return;
	case LevelDefeatedStateID::ReturnToWorldMap:
		if (m_stateDelay.Done())
			Defeat_ReturnToWorldMap();
		return;
	}
	// Each case above returns, so only a value without a case gets here.
	Globals::ReportError("Unhandled Level Defeat State: " + ToText(int(m_defeatedState)));
}

// The loss is counted first because LockInEnd writes the statistics. Counted later, it would be
// missing from that record.
void Level::Defeat_ReturnToWorldMap() {
	Data->TimesLost++;
	LevelUtils::EndLevel(this, EnumLevelEndStatus::LOSE);
	LockInEnd();
	Game::Instance->Request_LoadWorldMap();
}

// Its save goes when the player leaves; what they have reached in it stays.
void Level::LockInEnd() {
	// The count of unfinished exits is cleared before the save, so the stored record shows that
	// the level came to an end.
	Data->TimesExitedWithoutEnd = 0;
	HwSaveLoad::SaveLevelStats(Data->GetSaveDataObject(), ID);
	Game::Instance->DeleteCurrentLevel = true;
	AndroidBackPathItem::LevelJustWonOrLost(ID);
}

// ---- Starting again ----

void Level::Update_Resetting() {
	// Like the defeat, this takes one step per call.
	switch (m_resettingState) {
	case ResettingStateID::NONE:
		Globals::ReportError("Somehow in the Resetting state without the resetting substate set to anything but NONE.");
		// A reset without a step set is reported and then started, so the level doesn't hang in
		// this state. The first step runs on the next call.
		m_resettingState = ResettingStateID::StartReset;
		return;
	case ResettingStateID::StartReset:
		// The pause is for dragons that are leaving. With none to send back, the level exits on
		// the next call.
		if (Update_Instant_UnSummonAll()) {
			m_resettingState = ResettingStateID::PauseBeforeExit;
			m_stateDelay = Timer(k_resetDelayAfterUnsummon);
		} else {
			m_resettingState = ResettingStateID::ResetAndExit;
		}
		// The state has already moved on, so the level is ended only once. A reset that counts as
		// a success is passed on as SUCCESS, and others as RESTART.
		LevelUtils::EndLevel(this, m_specialStateID == SpecialStateID::ResetIsASuccess ? EnumLevelEndStatus::SUCCESS
																					   : EnumLevelEndStatus::RESTART);
		return;
	case ResettingStateID::PauseBeforeExit:
		// The timer moves only in this step, so the pause starts in full.
		m_stateDelay.Update(engine::Clock::Delta());
		if (m_stateDelay.Done())
			m_resettingState = ResettingStateID::ResetAndExit;
		return;
	case ResettingStateID::ResetAndExit:
		// Leaving this way adds no loss and doesn't go through LockInEnd.
		Game::Instance->DeleteCurrentLevel = true;
		Game::Instance->Request_LoadWorldMap();
		return;
	}
}

// ---- Shared with the win ----

std::vector<Ref<Monster>> Level::GuestsFromHome() {
	// A dragon is a guest if it has a home level. Those without one belong to this level and
	// aren't sent anywhere.
	std::vector<Ref<Monster>> guests;
	for (Ref<Monster> dragon : Monster::Monsters)
		if (DrawnObject::Verify(dragon) && !dragon->m_homeLevelID.empty())
			guests.push_back(dragon);
	return guests;
}

bool Level::Update_Instant_UnSummonAll() {
	// The guests are gathered in a list of their own first, so the walk over Monster::Monsters is
	// finished before any dragon is unsummoned.
	std::vector<Ref<Monster>> guests = GuestsFromHome();
	for (Ref<Monster> dragon : guests)
		OwnedMonsterManager::UnSummon(dragon);
	// True if at least one dragon was sent back, which Update_Resetting uses to decide whether to
	// pause.
	return !guests.empty();
}

void Level::FadeMusicOut(float seconds) {
	Ref<Component_PlayingAudio> player = MusicManager::Exists() ? MusicManager::AudioPlayer() : nullptr;
	// A level may end before its first tip is read, and so before there is music.
	if (player && player->AudioState != AudioStateID::NotStarted)
		player->FadeOut(seconds);
}
