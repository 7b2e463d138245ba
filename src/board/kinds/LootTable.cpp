/*
 * Turns a loot name into a table and rolls that table down to the name of a kind. The sheets fill
 * LootTables at the start; a name that isn't there yet becomes a table of one prefab, or a level
 * loot table that copies its entries from the level being played. An entry can lead to another
 * table, so rolls, listings and printing pass from table to table and keep one shared path that
 * stops them from going round without end.
 */
#include "board/kinds/LootTable.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/DEBUG.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <algorithm>

UberDictionary<std::string, engine::Def<LootTable>> LootTable::LootTables{"LootTables", "LootTable"};

using engine::Def;

const std::vector<std::string> LootTable::k_DataResourceFileNames = {"_Data_Loot Tables", "_Data_Loot Tables - Event"};

namespace {

// The tables on the way down from the one that was asked. Level loot may lead back to itself.
class Descent {
public:
	explicit Descent(const LootTable &table) { s_path.push_back(&table); }
	~Descent() { s_path.pop_back(); }

	// A roll may pass a table again and still come to an end.
	bool IsTooDeep() const { return s_path.size() > MAX_DEPTH && Report(); }
	// Following every entry would never end once a table repeats, so one repeat is enough. With
	// the path A, B, A the last A is found among the first two; it is left out of the search
	// itself, or it would find itself.
	bool IsCircle() const {
		return std::find(s_path.begin(), s_path.end() - 1, s_path.back()) != s_path.end() - 1 && Report();
	}

private:
	static bool Report() {
		Globals::ReportError("Loot table [" + s_path.back()->m_name + "] leads back to itself.");
		return true;
	}

	static constexpr size_t MAX_DEPTH = 20;
	// Shared by all walks, nested ones included. Tables must leave in the reverse order of their
	// coming, so a Descent belongs in a local variable.
	static inline std::vector<const LootTable *> s_path;
};

void LogCreated(LootTable &table) {
	if (DEBUG::PrintLootTables)
		Globals::LogCorvaMessage("Created Loot: " + table.ToString());
}

engine::Ref<Level> CurrentLevel() {
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

} // namespace

Def<LootTable> Globals::TryGetLoot(std::string_view lootName) {
	return lootName.empty() ? nullptr : LootTable::GetLoot_CreateIfNecessary(lootName);
}

Def<LootTable> LootTableRef::LootTable_() const {
	if (!_lootTable)
		_lootTable = Globals::TryGetLoot(_prefabName);
	return _lootTable;
}

// ---- Entries ----

LootItemChancePair LootItemChancePair::Create(const std::string &lootTableEntry, float chance) {
	LootItemChancePair pair;
	pair.m_dropChance = chance;
	// Only names already in LootTables count as inner tables, so a row has to come after the
	// tables it uses. Level loot is known by its prefix and needs no such order.
	if (LootTable::LootTables.ContainsKey(lootTableEntry) || lootTableEntry.starts_with(LootTable::k_LEVEL_LOOT_PREFIX))
		pair._subLootTableRef = LootTableRef(lootTableEntry);
	else
		pair.m_objectDefinitionID = lootTableEntry;
	return pair;
}

float LootItemChancePair::DropChanceModifiedByABTest() const {
	Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(m_objectDefinitionID);
	return kind && kind->HasCategory(CategoryID::DropTest)
			   ? m_dropChance * BrightmarrowAppConfig::LOCKED_CHEST_FREQUENCY_MULTIPLIER()
			   : m_dropChance;
}

bool LootItemChancePair::TryDrop() const {
	return Globals::Chance(DropChanceModifiedByABTest());
}

// An object name wins. Otherwise the inner table answers through the given method, so a roll stays
// a roll and a default stays a default all the way down.
static std::string NameOrFrom(const LootItemChancePair &pair, std::string (LootTable::*choose)()) {
	if (!pair.m_objectDefinitionID.empty())
		return pair.m_objectDefinitionID;
	if (Def<LootTable> table = pair.m_subLootTable())
		return (*table.*choose)();
	Globals::ReportError("LootItemChancePair had no prefab or sub loot table set. Both were null. In: " +
						 pair.ToString());
	return "";
}

std::string LootItemChancePair::GetPrefabName() const {
	return NameOrFrom(*this, &LootTable::DropPrefab);
}

std::string LootItemChancePair::GetDefaultPrefab() const {
	return NameOrFrom(*this, &LootTable::GetDefaultLootPrefab);
}

std::string LootItemChancePair::ToString() const {
	std::string what = m_objectDefinitionID;
	if (what.empty())
		if (Def<LootTable> table = m_subLootTable())
			what = table->ToString();
	return "(" + what + " @ " + engine::ToText(DropChanceModifiedByABTest()) + ")";
}

// ---- Tables ----

void LootTable::LoadLootTables() {
	ExcelTextDatabase sheet(k_DataResourceFileNames);
	for (const ExcelRow &row : sheet.Rows) {
		std::string name = row["Loot Table Name"].String();
		if (name.empty())
			continue;
		if (LootTables.ContainsKey(name)) {
			Globals::ReportError("ERROR: Found two Loot Tables with the same Name! --> [" + name + "]");
			continue;
		}
		Def<LootTable> table = MakeDef<LootTable>();
		table->m_name = name;
		table->m_defaultDrop = LootItemChancePair::CreateGuaranteedDrop(row["Default Item"].String());
		// The first empty item cell ends the entries: with Item 1 and Item 3 filled, only Item 1
		// counts.
		for (const char *number : {"1", "2", "3", "4", "5"}) {
			ExcelCell item = row[std::string("Item ") + number];
			if (!item.HasValue())
				break;
			float chance = row[std::string("Chance ") + number].Float();
			table->m_lootTable.push_back(LootItemChancePair::Create(item.String(), chance));
		}
		LootTables.Add(name, table);
		LogCreated(*table);
	}
}

Def<LootTable> LootTable::GetLoot_CreateIfNecessary(std::string_view lootOrPrefabName) {
	if (Def<LootTable> *known = LootTables.TryGetValue(lootOrPrefabName))
		return *known;

	std::string name(lootOrPrefabName);
	Def<LootTable> table;
	if (name.starts_with(k_LEVEL_LOOT_PREFIX)) {
		table = MakeDef<LootTable>();
		// The entries come later, from TryCacheLevelLoot. For #LevelLoot_Chest the suffix kept is
		// Chest, and a level with the prefix Swamp_ then gives the table Swamp_Chest.
		table->m_isLevelLoot = true;
		table->m_levelLootSuffix = name.substr(std::string_view(k_LEVEL_LOOT_PREFIX).size());
	} else {
		if (!PrefabDB::GetPrefab(name))
			return nullptr;
		table = MakeDef<LootTable>();
		table->m_name = name;
		// Has to come before the Add below. Once the name is in LootTables, Create would take it
		// for an inner table and this table would point to itself.
		table->m_defaultDrop = LootItemChancePair::CreateGuaranteedDrop(name);
	}
	// Stored before it is logged, since printing level loot can ask for the same name again and
	// must find this table instead of making another.
	LootTables.Add(name, table);
	LogCreated(*table);
	return table;
}

std::string LootTable::DropPrefab() {
	Descent descent(*this);
	if (descent.IsTooDeep())
		return "";
	TryCacheLevelLoot();
	// Each chance counts only when the entries before it missed. With 0.5 and 0.5 the first drops
	// in half of the rolls, the second in a quarter and the default in the last quarter. A hit
	// ends the roll, even when its inner table gives nothing.
	for (const LootItemChancePair &entry : m_lootTable)
		if (entry.TryDrop())
			return entry.GetPrefabName();
	return HasDefaultDrop() ? m_defaultDrop.GetPrefabName() : "";
}

std::string LootTable::GetDefaultLootPrefab() {
	Descent descent(*this);
	if (descent.IsTooDeep())
		return "";
	TryCacheLevelLoot();
	return HasDefaultDrop() ? m_defaultDrop.GetDefaultPrefab() : "";
}

std::vector<LootItemChancePair> LootTable::GetAllLootPairs() {
	TryCacheLevelLoot();
	std::vector<LootItemChancePair> pairs = m_lootTable;
	if (HasDefaultDrop())
		pairs.push_back(m_defaultDrop);
	return pairs;
}

std::vector<std::string> LootTable::GetAllLoots() {
	std::vector<std::string> kinds;
	// Comes first because it also caches the level loot that the loop below reads. The chances of
	// this table's own entries are ignored, but inner tables are rolled, so the list can differ
	// between calls.
	if (std::string kind = GetDefaultLootPrefab(); !kind.empty())
		kinds.push_back(kind);
	for (const LootItemChancePair &entry : m_lootTable)
		if (std::string kind = entry.GetPrefabName(); !kind.empty())
			kinds.push_back(kind);
	return kinds;
}

void LootTable::AddPossibleKinds(std::vector<std::string> &kinds) {
	Descent descent(*this);
	if (descent.IsCircle())
		return;
	for (const LootItemChancePair &entry : GetAllLootPairs()) {
		if (!entry.m_objectDefinitionID.empty())
			kinds.push_back(entry.m_objectDefinitionID);
		else if (Def<LootTable> table = entry.m_subLootTable())
			table->AddPossibleKinds(kinds);
	}
}

std::string LootTable::ToString() {
	Descent descent(*this);
	if (descent.IsCircle())
		return "...";
	TryCacheLevelLoot();
	std::string text =
		(m_isLevelLoot ? "[LEVEL Loot: " : "[Loot: ") + m_name + "] Default: " + m_defaultDrop.ToString();
	for (const LootItemChancePair &entry : m_lootTable)
		text += " " + entry.ToString();
	return text;
}

// ---- Level loot ----

void LootTable::TryCacheLevelLoot() {
	if (!m_isLevelLoot)
		return;
	engine::Ref<Level> level = CurrentLevel();
	std::string levelID = level ? level->ID : "";
	// The copied entries still hold for this level. Leaving early also keeps the vector unchanged
	// while a roll that has led back here is still looping over it.
	if (levelID == m_valuesCachedForLevelID)
		return;
	// Noted before the lookup, so a level without a matching table isn't reported again at each
	// roll.
	m_valuesCachedForLevelID = levelID;

	// What another level gave must not drop here.
	Def<LootTable> table = LookUpCurrentLevelLootTable();
	m_lootTable = table ? table->m_lootTable : std::vector<LootItemChancePair>();
	m_defaultDrop = table ? table->m_defaultDrop : LootItemChancePair();
	m_name = table ? table->m_name : "";
}

Def<LootTable> LootTable::LookUpCurrentLevelLootTable() const {
	engine::Ref<Level> level = CurrentLevel();
	if (!level || !level->Data)
		return nullptr;
	std::string name = level->Data->LevelLootPrefix + m_levelLootSuffix;
	if (Def<LootTable> *table = LootTables.TryGetValue(name))
		return *table;
	Globals::ReportError("Could not find level loot table with ID: " + name);
	return nullptr;
}
