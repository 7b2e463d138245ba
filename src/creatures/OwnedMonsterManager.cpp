/*
 * Keeps one shared record of the player's dragons in memory and answers questions from it. Init
 * installs the record, GetSaveData hands out that same object, and Forget drops it. Before Init,
 * or after Forget, the queries give an empty list, a zero or a null pointer instead of reading the
 * record.
 */
#include "creatures/OwnedMonsterManager.h"

#include "engine/core/CrashReporter.h"
#include "engine/core/Log.h"
#include "foundation/Globals.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_World.h"

namespace OwnedMonsterManager {

namespace {

// Null until Init and again after Forget, so its readers test it first.
std::shared_ptr<SaveData_OwnedMonsters> _loadedMonstersData;

} // namespace

void Init(std::shared_ptr<SaveData_OwnedMonsters> data) {
	// A second Init is reported but still goes through: the new record replaces the old one, and
	// whoever holds the old pointer keeps a record that is no longer used here.
	if (_loadedMonstersData)
		engine::Log::Error(
			"[OwnedMonsters] Initializing OwnedMonsters when we already have loaded owned monsters data!");
	if (!data) {
		constexpr const char *WARNING =
			"[OwnedMonsters] Initialized OwnedMonsters with null data. This should only happen for a new user.";
		engine::Log::Warning(WARNING);
		engine::CrashReporter::Log(WARNING);
		// With an empty record in place, the pointer is never null after Init, whatever was passed
		// in.
		data = std::make_shared<SaveData_OwnedMonsters>();
	}
	_loadedMonstersData = std::move(data);
}

void Forget() {
	_loadedMonstersData.reset();
}

std::shared_ptr<SaveData_OwnedMonsters> GetSaveData() {
	if (!_loadedMonstersData) {
		constexpr const char *ERROR =
			"[OwnedMonsters] Tried to get save data from OwnedMonsters, but loaded monster data is null!";
		engine::Log::Error(ERROR);
		Globals::RecordException("NullOwnedMonsters", ERROR);
	}
	// After the reports the null is still returned, so a caller has to test the answer.
	return _loadedMonstersData;
}

std::vector<std::shared_ptr<SaveData_DrawnObject>> GetMonstersWithCurrentLevel(std::string_view currentLevelID) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> monsters;
	if (!_loadedMonstersData) {
		engine::Log::Error("[OwnedMonsters] Tried to get monster before initializing: " + std::string(currentLevelID));
		return monsters;
	}
	// A record counts only when m_exists_monsterData is set. The list shares its records with the
	// owned list, so a change made through it also changes what GetSaveData returns.
	for (const auto &[guid, monster] : _loadedMonstersData->OwnedMonsters)
		if (monster->m_exists_monsterData && monster->m_monsterData.m_currentLevelID == currentLevelID)
			monsters.push_back(monster);
	return monsters;
}

int GetOwnedMonstersCount() {
	return _loadedMonstersData ? int(_loadedMonstersData->OwnedMonsters.Count()) : 0;
}

// No dragon is on a board yet: the records stay as they were loaded.
void UpdateAllOwnedMonsterDataFromCurrentLevel() {
	NotBuilt("dragons");
}

std::shared_ptr<SaveData_DrawnObject> GetMonsterOfTypeFromHomeArea(MonsterTypeID type,
																   bool allowMonstersThatAreCarryingSomething) {
	NotBuilt("dragons");
	return nullptr;
}

void UnSummon(engine::Ref<Monster> monster) {
	NotBuilt("dragons");
}

bool ShouldSaveMonsterToNormalLevelFile(engine::Ref<Monster> monster) {
	NotBuilt("dragons");
	return false;
}

} // namespace OwnedMonsterManager
