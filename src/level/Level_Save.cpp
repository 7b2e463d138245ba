// What is saved of a level, and what its save says while it isn't played.

#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/EnemyDirector.h"
#include "engine/core/Clock.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/bundles/AssetMap.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "world/camera/CameraManager.h"

namespace {

// Of the table of bundles that came with the app; it stays the same for the whole run.
const std::string &BuiltInAssetMapVersion() {
	// Worked out at the first call and then kept. If the table can't be had, the empty text is
	// kept as well.
	static const std::string version = [] {
		std::shared_ptr<const AssetMapObject> map = AssetMap::GetAssetMapFromResources();
		return map ? engine::ToText(map->version) : "";
	}();
	return version;
}

} // namespace

bool Level::LevelSaveFileExists(const std::string &levelID) {
	return HwSaveLoad::HasGameData(levelID);
}

std::shared_ptr<SaveData_Level> Level::LoadSaveFileWithID(const std::string &levelID) {
	return HwSaveLoad::LoadLevelData(levelID);
}

int Level::GetSaveFileMapVersion_IfSaveExists(const std::string &levelID) {
	return HwSaveLoad::LoadLevelVersion(levelID);
}

int Level::GetMostCurrentMapVersionNumber(const std::string &levelID) {
	return LevelDataManager::LevelData[levelID]->MapVersion;
}

bool Level::IsSaveFileMapVersionCurrent(const std::string &levelID) {
	int version = GetSaveFileMapVersion_IfSaveExists(levelID);
	// A negative version stands for a level without a save, which counts as current because there
	// is nothing outdated to deal with. A save of version 3 under a map of version 4 does not.
	return version < 0 || version == GetMostCurrentMapVersionNumber(levelID);
}

void Level::DeleteSaveFileAndBackup(const std::string &levelID) {
	// The exits were those of the game that goes here. They must not raise the price of the next one.
	auto *row = LevelDataManager::LevelData.TryGetValue(levelID);
	// The exchange sets the counter to 0 and gives back its old value, so the stats are written
	// only when there was something to clear. The save itself is deleted in either case, even for
	// an ID that has no row.
	if (row && std::exchange((*row)->TimesExitedWithoutEnd, 0) != 0)
		HwSaveLoad::SaveLevelStats((*row)->GetSaveDataObject(), levelID);
	HwSaveLoad::ClearLevelData(levelID);
}

std::shared_ptr<SaveData_Level> Level::GetSaveDataObject() const {
	// This only reports; the object is still built and returned.
	if (!Data->Saves)
		Globals::ReportError("Requesting Save Data Object for level that does not save: " + ID);
	auto save = std::make_shared<SaveData_Level>();
	save->m_mapVersion = Data->MapVersion;
	// The objects come first, for those that a merge has just made earn their points and goals when they are listed.
	save->m_drawnObjectsData = DrawnObject::GetSaveDataForAllDrawnObjects();
	save->m_currentPoints = Points;
	save->m_boardData = std::move(*Board::Instance()->GetSaveDataObject());
	if (CameraManager::Instance)
		save->m_cameraData = CameraManager::Instance->GetSaveDataObject();
	// All star goals are saved, not just the active ones, because loading matches them by ID
	// against every goal of the level and then works out the active set.
	for (engine::Def<Goal> goal : Data->AllStarGoals())
		save->m_goals.push_back(goal->GetSaveDataObject());
	save->m_playTimeData = m_playerTime.GetSaveDataObject();
	// The flag and the data are written together. Loading asks for both, and for a live director,
	// before it restores anything.
	save->m_enemyDirector_exists = Data->HasEnemyScenario() && EnemyDirector::Exists();
	if (save->m_enemyDirector_exists)
		save->m_enemyDirector = EnemyDirector::Instance()->GetSaveDataObject();
	save->m_rewardsSavedToFile = RewardsSavedToFile;
	save->m_levelComplete = LevelComplete;
	save->m_victoryChestCollected = VictoryChestCollected;
	// -1 marks a save made without a challenge clock; with a controller it is replaced by the
	// seconds left.
	save->m_timeRemaining = -1;
	if (HwChallengeLevelController::Exists()) {
		save->m_timeRemaining = HwChallengeLevelController::Instance()->TimeLeftInSeconds();
		save->m_numTimePurchases = HwChallengeLevelController::Instance()->NumPurchasesMade();
	}
	save->m_assetMapVersion = BuiltInAssetMapVersion();
	return save;
}

// Fills the stats from the camp as it stands now. The object belongs to Data and is created at the
// first call; later calls refill that same object, so a caller who keeps the pointer sees the
// newer numbers. Outside a home area the result is null.
std::shared_ptr<SaveData_HomeStats> Level::GetHomeStatsSaveDataObject() {
	if (!Data->IsAHomeArea) {
		Globals::ReportError("Trying to save Home Stats, but this isn't a home level.");
		return nullptr;
	}
	if (!Data->HomeStats)
		Data->HomeStats = std::make_shared<SaveData_HomeStats>();
	SaveData_HomeStats &stats = *Data->HomeStats;
	stats.m_dragonPower = DrawnObject::TotalDragonPower;
	// The three land counts are filled in by the board.
	Board::Instance()->SetLandHealthStats(stats.m_unhealedLand, stats.m_healedLand, stats.m_fogTilesLeft);
	stats.m_runningScore = Points;
	Monster::SetBestDragons(stats);
	stats.m_starsEarned = Data->GoalsCompleteInAllChains();
	return Data->HomeStats;
}

// ---- The clock of the auto-save ----

void Level::AutoSaveTick() {
	// Time adds up in each frame, and once it is above the interval one save is made. Going back
	// to 0 drops what was over: with an interval of 30, a save at 30.4 is followed by one after
	// more than 30 further seconds. The clock is reset before saving, so a save that throws isn't
	// tried again in the very next frame.
	autoSaveElapsed += engine::Clock::Delta();
	if (ShouldAutoSave()) {
		autoSaveElapsed = 0;
		AutoSave();
	}
}

bool Level::ShouldAutoSave() const {
	// In a level that doesn't save, the time grows without effect.
	return Data->Saves && autoSaveElapsed > float(BrightmarrowAppConfig::AUTO_SAVE_INTERVAL());
}

void Level::AutoSave() {
	HwSaveLoad::AutoSaveLevel();
}
