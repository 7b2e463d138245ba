#pragma once

#include "app/foundation/UberDictionary.h"

#include <string>

class LevelData;

// The table of levels, with what the player has reached in them.
namespace LevelDataManager {

inline UberDictionary<std::string, engine::Def<::LevelData>> LevelData{"LevelData", "LevelDataManager"};
inline int TotalLevelStarsEarned = 0;
inline int TotalHomeStarsEarned = 0;
inline int TotalStarsEarned() {
	return TotalLevelStarsEarned + TotalHomeStarsEarned;
}

} // namespace LevelDataManager
