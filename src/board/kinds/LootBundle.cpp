/*
 * Fills a bundle of loot and answers questions about it. Items lie in two lists, names and saved
 * records, and an index runs through the names first and then the records. Kinds looks up each
 * item in that order, and the sums and searches build on it, so items of unknown kind add nothing
 * to them. Loading a save goes through AddLoot like other additions.
 */
#include "board/kinds/LootBundle.h"

#include "app/Game.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_LootBundle.h"

#include <algorithm>

using engine::Def;

namespace {

bool IsTier2Nest(Def<MatchObjectDefinition> kind) {
	return kind->HasCategory(CategoryID::Nests) && kind->ItemLevel == 6;
}

} // namespace

LootBundle::LootBundle(const SaveData_LootBundle &data) {
	InitFromSaveData(data);
}

// Adds to what the bundle already holds; it doesn't clear it first.
void LootBundle::InitFromSaveData(const SaveData_LootBundle &data) {
	for (const std::string &name : data.m_lootPrefabNames)
		AddLoot(name);
	AddLoot(data.m_instanceLoot);
}

SaveData_LootBundle LootBundle::GetSaveDataObject() const {
	return {PrefabLoot, InstanceLoot};
}

// ---- Filling ----

void LootBundle::AddLoot(const std::string &lootItemPrefabName) {
	Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(lootItemPrefabName);
	// A kind that may not be loot by name gets a record right away. Unknown names, and kinds for
	// which no record could be made, stay as names.
	SavedObject record = kind && kind->DisallowAsPrefabLoot ? DrawnObject::Create_SaveData(kind) : nullptr;
	if (record)
		InstanceLoot.push_back(record);
	else
		PrefabLoot.push_back(lootItemPrefabName);
}

void LootBundle::AddLoot(const std::string &lootItemPrefabName, int count) {
	// A count of zero or less adds nothing.
	for (; count > 0; count--)
		AddLoot(lootItemPrefabName);
}

void LootBundle::AddLoot(SavedObject drawnObjsSaveData) {
	if (drawnObjsSaveData)
		InstanceLoot.push_back(std::move(drawnObjsSaveData));
	else
		Globals::ReportError("LootBundle::AddLoot() got passed a solo SaveData_DrawnObject that is null.");
}

void LootBundle::AddLoot(const std::vector<SavedObject> &drawnObjsSaveData) {
	// The list is copied first because it may be InstanceLoot itself, which grows during the
	// copying. Null records are dropped without a report, unlike in the overload for one record.
	std::ranges::copy_if(std::vector(drawnObjsSaveData), std::back_inserter(InstanceLoot),
						 [](const SavedObject &record) { return record != nullptr; });
}

void LootBundle::AddLoot(const LootBundle &bundle) {
	// Copied first, for it may be this one.
	LootBundle other = bundle;
	for (const std::string &name : other.PrefabLoot)
		AddLoot(name);
	// Only the pointers are copied, so both bundles share the same records afterwards.
	AddLoot(other.InstanceLoot);
}

void LootBundle::AddLoot(const LootListDefinition &lootList) {
	for (const ItemAmountPair &item : lootList.Items) {
		if (item.ItemID.empty())
			Globals::ReportError("Error trying to add loot from LootListDefinition into a LootBundle.");
		else
			AddLoot(item.ItemID, item.Count);
	}
}

void LootBundle::AddLoot(LootTable &lootTable, int numDropsToAdd) {
	// A draw without a result still uses up a turn: three draws, one of them empty, add two names.
	for (; numDropsToAdd > 0; numDropsToAdd--)
		if (std::string name = lootTable.DropPrefab(); !name.empty())
			PrefabLoot.push_back(name);
}

void LootBundle::Clear() {
	PrefabLoot.clear();
	InstanceLoot.clear();
}

// ---- Questions ----

std::string LootBundle::GetPrefabAtIndex(int index) const {
	// A wrong index is reported and falls back to the first item. In an empty bundle that doesn't
	// exist either, so the answer is an empty name.
	if (index < 0 || index >= Count()) {
		Globals::ReportError("Index out of range in LootBundle.GetPrefabAtIndex() with index: " +
							 engine::ToText(index) + " when max index allowed is " + engine::ToText(Count() - 1));
		index = 0;
	}
	if (!HasLoot())
		return "";
	size_t place = size_t(index);
	// With two names and three records, index 3 is past the names and reads record 3 - 2 = 1, the
	// second one.
	return place < PrefabLoot.size() ? PrefabLoot.at(place) : InstanceLoot.at(place - PrefabLoot.size())->m_prefabName;
}

std::vector<Def<MatchObjectDefinition>> LootBundle::Kinds() const {
	std::vector<Def<MatchObjectDefinition>> kinds;
	for (int i = 0; i < Count(); i++)
		if (Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(GetPrefabAtIndex(i)))
			kinds.push_back(kind);
	return kinds;
}

std::vector<Def<MatchObjectDefinition>> LootBundle::KindsAtAnyDepth() const {
	std::vector<Def<MatchObjectDefinition>> kinds = Kinds();
	for (const SavedObject &record : InstanceLoot) {
		// The inner lists are set directly, because AddLoot could turn names into new records.
		// Each level handles its own records in the same way, until one holds no more.
		LootBundle inside;
		inside.PrefabLoot = record->m_customLootData.m_lootPrefabNames;
		inside.InstanceLoot = record->m_customLootData.m_instanceLoot;
		std::ranges::copy(inside.KindsAtAnyDepth(), std::back_inserter(kinds));
	}
	return kinds;
}

int LootBundle::GetItemLevelSumOfLoot() const {
	int sum = 0;
	for (Def<MatchObjectDefinition> kind : Kinds())
		sum += kind->ItemLevel;
	return sum;
}

int LootBundle::GetSellValueOfLoot() const {
	int sum = 0;
	// Coins count with their strength, cut to a whole number, so 2.9 gives 2. The price of other
	// kinds depends on whether this is an event area.
	for (Def<MatchObjectDefinition> kind : Kinds())
		sum += kind->HasCategory(CategoryID::Coins) ? int(kind->Strength) : kind->GetSellValue(Game::InAnEventArea());
	return sum;
}

// The first match in index order wins, so names come before records. What the items hold
// themselves isn't searched.
Def<MatchObjectDefinition> LootBundle::CheckContentsFor_Category_AndGetDef(CategoryID category) const {
	for (Def<MatchObjectDefinition> kind : Kinds())
		if (kind->HasCategory(category))
			return kind;
	return nullptr;
}

Def<MatchObjectDefinition> LootBundle::CheckContentsFor_Tier2Nest_AndGetDef() const {
	for (Def<MatchObjectDefinition> kind : Kinds())
		if (IsTier2Nest(kind))
			return kind;
	return nullptr;
}
