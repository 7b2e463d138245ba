/*
 * Answers simple questions about level IDs and moves the level from one state to the next.
 * SetState ignores a repeated state, admits Complete and Resetting only from Playing, and prepares
 * the sub-state that goes with the new one.
 */
#include "level/Level.h"

#include "foundation/Globals.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "play_events/AdjustEvents.h"
#include "play_events/Track.h"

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

// ---- States ----

void Level::SetState(LevelStateID state) {
	if (state == m_state)
		return;
	// Whole minutes, rounded down: 119 seconds count as 1.
	int minutes = int(m_playerTime.Time() / 60);
	switch (state) {
	case LevelStateID::Complete:
		if (m_state != LevelStateID::Playing)
			return;
		// Flag and state are set before Win_Enter, so what it calls already sees a completed
		// level.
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
		// A question that was still open when the level ended must not take the end back.
		if (m_state != LevelStateID::Playing)
			return;
		m_state = state;
		m_resettingState = ResettingStateID::StartReset;
		Track::LevelReset(Data, minutes);
		break;
	default:
		m_state = state;
	}
}

void Level::JustLoaded_ButRewardsComplete_ExitToWorld() {
	// Written directly because SetState would refuse Complete outside Playing, and from Playing
	// would report and start the win again.
	m_state = LevelStateID::Complete;
	m_completedState = LevelCompleteStateID::ReturnToWorldMap;
}

// The land that a win heals by itself doesn't count.
bool Level::AllowGoalProgress() const {
	// Goals still advance in a win until m_completedState moves past PauseBeforeHealDeadLand.
	return m_state == LevelStateID::Playing ||
		   (m_state == LevelStateID::Complete && (m_completedState == LevelCompleteStateID::NONE ||
												  m_completedState == LevelCompleteStateID::PauseBeforeHealDeadLand));
}
