#pragma once

#include "board/kinds/CategoryID.h"
#include "engine/core/Ref.h"

#include <memory>
#include <string>
#include <vector>

class DrawnObject;
class LootListDefinition;
class LootTable;
class MatchObjectDefinition;
struct SaveData_DrawnObject;
struct SaveData_LootBundle;

// A bag of loot that an object carries: names of kinds, which become new objects, and records of whole objects, which
// come out as they went in. The names come first.
class LootBundle {
public:
	using SavedObject = std::shared_ptr<SaveData_DrawnObject>;

	LootBundle() = default;
	explicit LootBundle(const SaveData_LootBundle &data);
	void InitFromSaveData(const SaveData_LootBundle &data);
	SaveData_LootBundle GetSaveDataObject() const;

	int Count() const { return int(PrefabLoot.size() + InstanceLoot.size()); }
	bool HasPrefabLoot() const { return !PrefabLoot.empty(); }
	bool HasInstanceLoot() const { return !InstanceLoot.empty(); }
	bool HasLoot() const { return HasPrefabLoot() || HasInstanceLoot(); }
	std::vector<std::string> GetLootListPrefabNames() const { return PrefabLoot; }
	std::string GetPrefabAtIndex(int index) const;
	// The kinds of all items in their order. Unknown ones are left out.
	std::vector<engine::Def<MatchObjectDefinition>> Kinds() const;
	// The same, and the kinds of what the items hold themselves.
	std::vector<engine::Def<MatchObjectDefinition>> KindsAtAnyDepth() const;
	int GetItemLevelSumOfLoot() const;
	int GetSellValueOfLoot() const;

	void AddLoot(const std::string &lootItemPrefabName);
	void AddLoot(const std::string &lootItemPrefabName, int count);
	void AddLoot(SavedObject drawnObjsSaveData);
	void AddLoot(const std::vector<SavedObject> &drawnObjsSaveData);
	void AddLoot(const LootBundle &bundle);
	void AddLoot(const LootListDefinition &lootList);
	void AddLoot(LootTable &lootTable, int numDropsToAdd);
	void Clear();

	// Drops the next item, if the board has room for it.
	engine::Ref<DrawnObject> TryDrop_CheckFreeCells();
	engine::Ref<DrawnObject> DropPrefabLoot();

	engine::Def<MatchObjectDefinition> CheckContentsFor_Category_AndGetDef(CategoryID category) const;
	bool CheckContentsFor_Category(CategoryID category) const {
		return bool(CheckContentsFor_Category_AndGetDef(category));
	}
	engine::Def<MatchObjectDefinition> CheckContentsFor_Tier2Nest_AndGetDef() const;
	bool CheckContentsFor_Tier2Nest() const { return bool(CheckContentsFor_Tier2Nest_AndGetDef()); }

	std::vector<std::string> PrefabLoot;
	std::vector<SavedObject> InstanceLoot;
	bool IsLevelReward = false;
};
