/*
 * Holds one record of the dragons that have a home, keyed by GUID, from which saves and portals
 * draw. Init has to supply the record first; until then the functions log the attempt or hand back
 * an empty result. UpdateMonsterData decides each time whether a dragon is written into the record
 * or taken out, so entries are snapshots that are only as fresh as its last call. The portal
 * search reads these snapshots and not the living dragons.
 */
#include "creatures/dragons/OwnedMonsterManager.h"

#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "save/records/SaveData_OwnedMonsters.h"

using engine::Ref;

namespace OwnedMonsterManager {

namespace {

std::shared_ptr<SaveData_OwnedMonsters> _loadedMonstersData;

// Whether there is a record. If not, the log says what was tried.
bool IsLoadedFor(std::string_view act, std::string_view subject) {
	if (!_loadedMonstersData)
		engine::Log::Error("[OwnedMonsters] Tried to " + std::string(act) +
						   " before initializing: " + std::string(subject));
	return bool(_loadedMonstersData);
}

} // namespace

// ---- The record ----

void Init(std::shared_ptr<SaveData_OwnedMonsters> data) {
	// A second Init is logged but still goes through, and the new data replaces the old.
	if (_loadedMonstersData)
		engine::Log::Error(
			"[OwnedMonsters] Initializing OwnedMonsters when we already have loaded owned monsters data!");
	if (!data) {
		constexpr const char *WARNING =
			"[OwnedMonsters] Initialized OwnedMonsters with null data. This should only happen for a new user.";
		engine::Log::Warning(WARNING);
		engine::CrashReporter::Log(WARNING);
		// An empty record takes the place of null, so that the other functions count as loaded
		// from here on.
		data = std::make_shared<SaveData_OwnedMonsters>();
	}
	_loadedMonstersData = std::move(data);
}

void Forget() {
	_loadedMonstersData.reset();
}

bool IsLoaded() {
	return bool(_loadedMonstersData);
}

std::shared_ptr<SaveData_OwnedMonsters> GetSaveData() {
	if (!_loadedMonstersData) {
		constexpr const char *ERROR =
			"[OwnedMonsters] Tried to get save data from OwnedMonsters, but loaded monster data is null!";
		engine::Log::Error(ERROR);
		Globals::RecordException("NullOwnedMonsters", ERROR);
	}
	// The caller shares the live record, not a copy, and gets null if there is none.
	return _loadedMonstersData;
}

int GetOwnedMonstersCount() {
	return _loadedMonstersData ? int(_loadedMonstersData->OwnedMonsters.Count()) : 0;
}

std::vector<std::shared_ptr<SaveData_DrawnObject>> GetMonstersWithCurrentLevel(std::string_view currentLevelID) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> monsters;
	if (!IsLoadedFor("get monster", currentLevelID))
		return monsters;
	for (const auto &[guid, monster] : _loadedMonstersData->OwnedMonsters)
		if (monster->m_exists_monsterData && monster->m_monsterData.m_currentLevelID == currentLevelID)
			monsters.push_back(monster);
	return monsters;
}

// ---- Entries ----

namespace {

void Keep(Ref<Monster> monster) {
	// Replaces the whole entry with a fresh snapshot, so the caller must have checked that a
	// record is loaded.
	_loadedMonstersData->OwnedMonsters.Set(monster->GUID(), monster->GetSaveDataObject());
	_loadedMonstersData->m_haveAllLeft = false;
}

} // namespace

bool MonsterBelongsInOwnedList(Ref<Monster> monster) {
	return monster->ShouldSave() && monster->HasAHome();
}

bool ShouldSaveMonsterToNormalLevelFile(Ref<Monster> monster) {
	// The opposite of MonsterBelongsInOwnedList as far as the home goes, so no dragon is saved in
	// both places.
	return monster->ShouldSave() && !monster->HasAHome() && !monster->m_currentLevelID.empty();
}

void TryAddMonster(Ref<Monster> monster) {
	// An entry that exists already is left untouched; only UpdateMonsterData refreshes it.
	if (IsLoadedFor("add monster", monster->Definition->PrefabName) &&
		!_loadedMonstersData->OwnedMonsters.ContainsKey(monster->GUID()))
		Keep(monster);
}

void TryRemoveMonster(Ref<Monster> monster) {
	if (!IsLoadedFor("remove monster", monster->Definition->PrefabName))
		return;
	auto &dragons = _loadedMonstersData->OwnedMonsters;
	// The flag goes up only when this removal takes out the last dragon. Removing one that was not
	// listed changes nothing, and Keep lowers the flag again.
	if (dragons.Remove(monster->GUID()) && dragons.Count() == 0)
		_loadedMonstersData->m_haveAllLeft = true;
}

void UpdateMonsterData(Ref<Monster> monster) {
	if (!IsLoadedFor("update monster", monster->Name()))
		return;
	// A dragon that has stopped belonging, for example because it should no longer be saved, loses
	// its entry here.
	if (MonsterBelongsInOwnedList(monster))
		Keep(monster);
	else
		TryRemoveMonster(monster);
}

void UpdateAllOwnedMonsterDataFromCurrentLevel() {
	// What a merge has just made must be in this save, for what went into it is out already.
	DrawnObject::FinishDying();
	for (const Ref<Monster> &monster : Monster::Monsters)
		UpdateMonsterData(monster);
}

// ---- Choosing one for a portal ----

bool IsMonsterAtIndexOfTypeAndAtHome(int, MonsterTypeID type, const SaveData_DrawnObject &objData) {
	if (!objData.m_exists_monsterData || !objData.m_monsterData.IsAtHome())
		return false;
	// A prefab name without a definition, or one that is no dragon, leads to null and so to false,
	// even for RANDOM.
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(objData.m_prefabName);
	engine::Def<MonsterDefinition> dragon = kind ? kind->AsMonsterDef() : nullptr;
	return dragon && (type == MonsterTypeID::RANDOM || type == dragon->MonsterType);
}

// The search begins anywhere in the table, and goes round once.
std::shared_ptr<SaveData_DrawnObject> GetMonsterOfTypeFromHomeArea(MonsterTypeID type,
																   bool allowMonstersThatAreCarryingSomething) {
	if (!IsLoadedFor("get monster from home area", engine::ToText(type)))
		return nullptr;
	std::vector<std::shared_ptr<SaveData_DrawnObject>> records = _loadedMonstersData->OwnedMonsters.Values();
	int count = int(records.size());
	// An empty table skips the draw, whose upper limit would be -1; the loop then does not run and
	// the answer is null.
	int start = count ? Globals::RandomInt(0, count - 1) : 0;
	Ref<Level> here = DrawnObject::CurrentLevel();
	for (int step = 0; step < count; step++) {
		// With 5 records and a start of 3, the order is 3, 4, 0, 1, 2.
		int index = (start + step) % count;
		const std::shared_ptr<SaveData_DrawnObject> &record = records.at(size_t(index));
		const SaveData_Monster &dragon = record->m_monsterData;
		// A portal in the camp itself would call a double of a dragon that is there.
		bool isHere = here && here->ID == dragon.m_currentLevelID;
		// Without a current level no dragon counts as here, so all records stay in the running.
		if (!isHere && IsMonsterAtIndexOfTypeAndAtHome(index, type, *record) &&
			(allowMonstersThatAreCarryingSomething || !dragon.m_exists_carryObject))
			return record;
	}
	return nullptr;
}

} // namespace OwnedMonsterManager
