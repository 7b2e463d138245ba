#pragma once

#include "board/kinds/LootTableRef.h"
#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>
#include <vector>

class DrawnObject;
class ExcelRow;

// One entry of a loot table: a kind of object, or another table, and its chance.
class LootItemChancePair {
public:
	static LootItemChancePair Create(const std::string &lootTableEntry, float chance);
	static LootItemChancePair CreateGuaranteedDrop(const std::string &lootTableEntry) {
		return Create(lootTableEntry, 1);
	}

	const std::string &LootItemPrefabName() const { return m_objectDefinitionID; }
	engine::Def<LootTable> m_subLootTable() const { return _subLootTableRef.LootTable_(); }
	float DropChanceModifiedByABTest() const;
	bool TryDrop() const;
	// The name of the kind that drops, which is rolled when the entry is a table. Empty when nothing drops.
	std::string GetPrefabName() const;
	std::string GetDefaultPrefab() const;
	std::string ToString() const;

	std::string m_objectDefinitionID;
	LootTableRef _subLootTableRef;
	float m_dropChance = 0;
};

// A named list of things that may drop, each with its chance, and one that drops when none of them does. The name of
// any object kind is a table of that one thing.
class LootTable {
public:
	static constexpr const char *k_LEVEL_LOOT_PREFIX = "#LevelLoot_";
	static constexpr const char *k_LOOT_FOR_HOME_EGG_PROXY_BELOW_MIN_DP = "Loot_HomeEggProxyBelowMinDP";
	static const std::vector<std::string> k_DataResourceFileNames;
	static UberDictionary<std::string, engine::Def<LootTable>> LootTables;

	// Reads the sheets at the start, before the loot lists.
	static void LoadLootTables();
	static engine::Def<LootTable> GetLoot_CreateIfNecessary(std::string_view lootOrPrefabName);

	// One roll: the name of a kind, or empty.
	std::string DropPrefab();
	// These roll once and make the object as well. They give none when nothing drops.
	engine::Ref<DrawnObject> Drop();
	engine::Ref<DrawnObject> TryDrop_CheckFreeCells(engine::Ref<DrawnObject> droppedFrom);
	engine::Ref<DrawnObject> TryDropWithinRadius(engine::Ref<DrawnObject> originator, int cellRadius, bool useSwoop);

	std::string GetDefaultLootPrefab();
	// The default entry comes last.
	std::vector<LootItemChancePair> GetAllLootPairs();
	std::vector<std::string> GetAllLoots();
	// Adds every kind that it can give, those of inner tables in their place.
	void AddPossibleKinds(std::vector<std::string> &kinds);
	bool IsSingetonLoot() const { return m_lootTable.empty(); }
	std::string ToString();

	// A table of level loot takes its entries from the level that is being played.
	void TryCacheLevelLoot();
	engine::Def<LootTable> LookUpCurrentLevelLootTable() const;

	std::string m_name;
	LootItemChancePair m_defaultDrop;
	std::vector<LootItemChancePair> m_lootTable;
	bool m_isLevelLoot = false;
	std::string m_valuesCachedForLevelID;
	std::string m_levelLootSuffix;

private:
	// Level loot is empty outside of levels.
	bool HasDefaultDrop() const {
		return !m_isLevelLoot || !m_defaultDrop.m_objectDefinitionID.empty() ||
			   !m_defaultDrop._subLootTableRef.Name().empty();
	}
};

namespace Globals {

// The loot table of that name. An empty name gives none.
engine::Def<LootTable> TryGetLoot(std::string_view lootName);

} // namespace Globals
