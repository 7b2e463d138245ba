/*
 * Turns the running game into lists of file names and records, and hands each list to Save in a
 * single call. Every list starts from the same essential records; a level adds its board and its
 * stats, and the camp adds its home stats on top. Whatever has to be in the records must therefore
 * be up to date before the list is built, and steps that rely on the stored files come after Save.
 */
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "creatures/OwnedMonsterManager.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_World.h"
#include "social/HwNakamaCloudService.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/TomeTip.h"

namespace HwSaveLoad {

namespace {

// All of it in one batch: what hatched on the board is a dragon too, or neither is.
SaveObjects EssentialsAndLevel(Level &level) {
	SaveObjects files = GetEssentialSaveObjects();
	files.emplace_back(GetLevelFileName(level.ID), level.GetSaveDataObject());
	files.emplace_back(GetLevelStatsFileName(level.ID), level.Data->GetSaveDataObject());
	return files;
}

// The records are gathered only after the three frames, so they hold the state of that later
// moment and not that of the call.
engine::Routine SaveEssentialsLater() {
	for (int frame = 0; frame < 3; frame++)
		co_await engine::NextFrame{};
	SaveEssentials();
}

} // namespace

SaveObjects GetEssentialSaveObjects() {
	return {
		{MONSTERS, OwnedMonsterManager::GetSaveData()},
		{PLAYER, SaveData_PlayerData::GetSaveDataObject()},
		{TUTORIAL, std::make_shared<SaveData_Tutorial>(TomeTip::GetSaveDataObject())},
		{OBJECT_STATES, SaveData_ObjectDefState::GetSaveDataObject()},
		{METRICS, InnerMetrics::GetSaveDataObject()},
		{SETTINGS, SaveData_Settings::GetSaveDataObject()},
		{EGG_BANK, SaveData_EggBank::GetSaveDataObject()},
		{PURCHASE_HISTORY, SaveData_PurchaseHistory::GetSaveDataObject()},
	};
}

void SaveEssentials() {
	engine::Log::Info("[Save] Saving essentials.");
	Save(GetEssentialSaveObjects(), true);
}

// Comes back before anything is stored. A caller that needs the save done before it goes on uses
// SaveEssentials.
void WaitAndSaveEssentials() {
	engine::Routines::Start(SaveEssentialsLater(), "SaveEssentials");
}

void SaveLevel(engine::Ref<Level> level) {
	engine::Log::Info("[Save] Saving level " + level->ID + ".");
	Save(EssentialsAndLevel(*level), true);
}

void SaveCamp(engine::Ref<Level> camp) {
	engine::Log::Info("[Save] Saving camp.");
	SaveObjects files = EssentialsAndLevel(*camp);
	files.emplace_back(HOME_STATS, camp->GetHomeStatsSaveDataObject());
	Save(files, true);
	// Only now: a crash in between may give what waited there twice, but never loses it.
	if (HasGameData(BRING_HOME))
		ClearBringHomeData();
	HwNakamaCloudSave::UploadCampAndDragons();
}

void AutoSaveLevel() {
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	engine::Log::Info("[Save] Autosaving level " + level->ID + "...");
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->DropOwedRewards();
	// Has to run before EssentialsAndLevel, which takes the record of the monsters: what changes
	// afterwards is not in this save.
	OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel();
	Save(EssentialsAndLevel(*level), true);
	// A home area goes to the cloud from here too, but its HOME_STATS and the bring-home data are
	// left to SaveCamp.
	if (level->Data->IsAHomeArea)
		HwNakamaCloudSave::UploadCampAndDragons();
}

} // namespace HwSaveLoad
