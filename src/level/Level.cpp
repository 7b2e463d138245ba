#include "level/Level.h"

#include "app/foundation/Globals.h"

#include <algorithm>

bool Level::IsHomeLevel(std::string_view levelID) {
	return levelID == Globals::k_homeLevelID;
}

std::string Level::GetLevelResourceName(std::string_view levelID) {
	return "Levels/" + std::string(levelID);
}

void Level::SetState(LevelStateID state) {
	m_state = state;
}

void Level::UpdatePointsCount(int delta, bool) {
	Points = std::max(0, Points + delta);
}
