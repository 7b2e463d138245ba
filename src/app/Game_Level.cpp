// The level that is being played: its beginning and end, and what kind of place it is.

#include "app/Game.h"
#include "foundation/Globals.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <utility>

namespace {

// The row of the level that is being played.
engine::Def<LevelData> CurrentLevelData() {
	// Gives null without a game, without a level, or for a level without a row, so the questions
	// below answer no in all these cases.
	engine::Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	return level ? level->Data : nullptr;
}

bool InEventOf(EventTypeID type) {
	engine::Def<LevelData> data = CurrentLevelData();
	return data && data->EventType == type;
}

} // namespace

void Game::SetLevel(std::shared_ptr<Level> level) {
	// m_level owns the level and CurrentLevel only points at it, so both are set here together. A
	// null level is allowed and is recorded as "null".
	m_level = std::move(level);
	CurrentLevel = m_level.get();
	Globals::RecordKey("level", m_level ? m_level->ID : "null");
}

void Game::LevelCompleted() {
	// Complete and Defeat are both final: whichever comes first stays, and a later call of either
	// method does nothing.
	if (CurrentLevel && CurrentLevel->m_state != LevelStateID::Complete &&
		CurrentLevel->m_state != LevelStateID::Defeat)
		CurrentLevel->SetState(LevelStateID::Complete);
}

void Game::Defeated() {
	if (CurrentLevel && CurrentLevel->m_state != LevelStateID::Complete &&
		CurrentLevel->m_state != LevelStateID::Defeat)
		CurrentLevel->SetState(LevelStateID::Defeat);
}

bool Game::InAHomeArea() {
	engine::Def<LevelData> data = CurrentLevelData();
	return data && data->IsAHomeArea;
}

// Not the plain opposite of InAHomeArea: with no level, both are false.
bool Game::InAwayLevel() {
	engine::Def<LevelData> data = CurrentLevelData();
	return data && !data->IsAHomeArea;
}

bool Game::InLevelOrHome() {
	return bool(CurrentLevelData());
}

bool Game::InHomeCampArea() {
	// Asks for one certain level by its ID, where InAHomeArea goes by a flag in the level's row.
	return Instance && Instance->CurrentLevel && Instance->CurrentLevel->ID == Globals::k_homeLevelID;
}

bool Game::InAnEventArea() {
	engine::Def<LevelData> data = CurrentLevelData();
	return data && data->EventType != EventTypeID::NONE;
}

bool Game::InAnEventArea_Type1_ResourceCollection() {
	return InEventOf(EventTypeID::Type1_ResourceCollection);
}

bool Game::InAnEventArea_Type2_ScorePuzzle() {
	return InEventOf(EventTypeID::Type2_ScorePuzzle);
}

bool Game::InAChallengeArea() {
	engine::Def<LevelData> data = CurrentLevelData();
	return data && data->IsChallenge;
}

bool Game::IsSimulationPaused() {
	// The player's pause counts even without a level. With neither a pause nor a level, the
	// simulation isn't held to be paused.
	return PausedByPlayer || (Instance && Instance->CurrentLevel && !Instance->CurrentLevel->ShouldSimulateLevel());
}
