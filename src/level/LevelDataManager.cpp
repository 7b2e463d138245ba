/*
 * Holds the shared table of levels by ID and computes answers that span several of them. Totals
 * are recounted from the rows on each call, so they follow the current statistics.
 */
#include "level/LevelDataManager.h"

#include "foundation/Reports.h"
#include "level/LevelData.h"
#include "save/records/SaveData_Level.h"

UberDictionary<std::string, engine::Def<::LevelData>> LevelDataManager::LevelData{"LevelData", "LevelDataManager"};
std::vector<engine::Def<::LevelData>> LevelDataManager::LevelsThatDestroyGrubbetTowers;

using engine::Def;

Def<LevelData> LevelDataManager::Get(const std::string &levelID) {
	if (auto *level = LevelData.TryGetValue(levelID))
		return *level;
	// An unknown ID is reported and gives null, so callers must check the result.
	Globals::ReportError("Trying to access data for a level [" + levelID + "] that doesn't have data.");
	return nullptr;
}

int LevelDataManager::GetNumLevelsWon() {
	int won = 0;
	for (auto &[id, level] : LevelData)
		won += level->EverCompleted();
	return won;
}

Def<LevelData> LevelDataManager::GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(std::string_view towerType,
																			   int indexOfTowerType) {
	// The index drops only on a matching type, so index 1 skips the first match in list order and
	// returns the second.
	for (Def<::LevelData> level : LevelsThatDestroyGrubbetTowers)
		if (level->GrubbetTowerID == towerType && indexOfTowerType-- == 0)
			return level;
	return nullptr;
}

int LevelDataManager::GetTotalDragonPowerInAllCamps() {
	int power = 0;
	for (auto &[id, level] : LevelData)
		if (level->IsAHomeArea && level->HomeStats)
			power += level->HomeStats->m_dragonPower;
	return power;
}
