#pragma once

#include "engine/core/Ref.h"
#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>
#include <vector>

class LevelData;

// The table of all levels, and the player's stars over all of them.
namespace LevelDataManager {

inline constexpr const char *k_DataResourceFileName = "_Data_Levels";
inline constexpr const char *LevelIDThatRewardsUnlockOn = "Level_Grasslands_3";
inline constexpr int k_minPickAndChooseRewardsAllowed = 2;
inline constexpr int k_maxPickAndChooseRewardsAllowed = 10;

// All levels, in the order of the sheet. Their type hides behind the table's name here.
extern UberDictionary<std::string, engine::Def<::LevelData>> LevelData;
extern std::vector<engine::Def<::LevelData>> LevelsThatDestroyGrubbetTowers;
inline int TotalLevelStarsEarned = 0;
inline int TotalHomeStarsEarned = 0;
inline int TotalLevelStarsPossible = 0;
inline int TotalHomeStarsPossible = 0;

void LoadLevelData();
void LoadSheet();
void ReloadFromSave();
void ReTallyNumStarsEarned();
inline int TotalStarsEarned() {
	return TotalLevelStarsEarned + TotalHomeStarsEarned;
}
inline int TotalStarsPossible() {
	return TotalLevelStarsPossible + TotalHomeStarsPossible;
}

// The row of that level. None, after a report, when there is no such level.
engine::Def<::LevelData> Get(const std::string &levelID);
int GetNumLevelsWon();
engine::Def<::LevelData> GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(std::string_view towerType,
																	   int indexOfTowerType);
int GetTotalDragonPowerInAllCamps();
bool UnlockedRewardsYet();
int GetNumPickAndChooseRewardsAllowed();
std::string GetIdOfBestHome();
int GetBestHomeDiscount();

} // namespace LevelDataManager
