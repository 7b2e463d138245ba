// Levels are read from their sheet.
#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "framework/HwServices.h"
#include "level/ILevelDBService.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"

using engine::Def;

void LevelDataManager::LoadLevelData() {
	LoadSheet();
	ReTallyNumStarsEarned();
}

void LevelDataManager::LoadSheet() {
	for (const ExcelRow &row : ExcelTextDatabase({k_DataResourceFileName}).Rows) {
		std::string id = row["Level ID"].String();
		if (id.empty())
			continue;
		Def<::LevelData> level = MakeDef<::LevelData>(row);
		if (!LevelData.Add(id, level))
			continue;
		if (HwServices::isReady())
			HwServices::GetLevelTestToolService()->AddLevelData(id, level);
		if (level->HasGrubbetTower())
			LevelsThatDestroyGrubbetTowers.push_back(level);
		// A challenge has no goals, but each of its stages is a star.
		if (level->IsChallenge)
			TotalLevelStarsPossible += 3;
	}
	for (auto &[id, level] : LevelData)
		level->PostLoadProcess();
}

// The old rows stay in memory: the map's locations point at them until its scene is gone.
void LevelDataManager::ReloadFromSave() {
	LevelData.Clear();
	LevelsThatDestroyGrubbetTowers.clear();
	TotalLevelStarsPossible = 0;
	TotalHomeStarsPossible = 0;
	LoadLevelData();
}
