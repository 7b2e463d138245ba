/*
 * Turns the rows of the timed shop's sheet into item definitions, files them under the tiers of
 * the shop menu, and works out what the next purchase costs. The constructor decides whether a row
 * sells a loot table or a single kind, for which it looks into LootTable::LootTables, so those
 * must be filled first. Prices combine the fixed numbers of the row with the purchase count that
 * ShopSaveManager keeps.
 */
#include "economy/shops/TimedShopMenu_ItemDefinition.h"

#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/shops/CatalogueRow.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/ShopSaveManager.h"
#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "save/records/SaveData_Shop.h"

#include <set>

namespace Menu = Component_Lumo_TimedShopMenu;

namespace {

// A kind that somebody has dropped as loot is filed as a table of that one thing, and is a kind all the same.
bool IsLootTable(const std::string &name) {
	// A table counts as a kind only if its single drop bears the table's own name. One that always
	// drops some other thing is still a table.
	const engine::Def<LootTable> *table = LootTable::LootTables.TryGetValue(name);
	return table && !((*table)->IsSingetonLoot() && (*table)->m_defaultDrop.m_objectDefinitionID == name);
}

} // namespace

void TimedShopMenu_ItemDefinition::Init_LoadDefinitions() {
	LoadDefinitions(ExcelTextDatabase({"_Data_TimedShop"}).Rows);
}

void TimedShopMenu_ItemDefinition::LoadDefinitions(const std::vector<ExcelRow> &rows) {
	// Emptied first, so that a second load replaces the stock rather than adding to it.
	for (const Menu::Tier &tier : Menu::TIERS)
		tier.rows->clear();
	std::set<std::string> taken;
	for (const ExcelRow &cells : rows) {
		if (!cells["Timed Shop ID"].HasValue())
			continue;
		Menu::Row row = MakeDef<TimedShopMenu_ItemDefinition>(cells);
		// The name is taken before the row is tested. If the first row of a name is dropped for
		// having neither table nor kind, a later one with that name is dropped too.
		if (!taken.insert(row->LootOrPrefabId).second || (row->LootId.empty() && !row->ObjectDef))
			continue;
		// A row whose price tier matches none of the names is filed nowhere.
		for (const Menu::Tier &tier : Menu::TIERS)
			if (row->Slot == tier.name)
				tier.rows->push_back(row);
	}
}

TimedShopMenu_ItemDefinition::TimedShopMenu_ItemDefinition(const ExcelRow &cells)
	: TimedShopId(cells["Timed Shop ID"].String()), LootOrPrefabId(cells["Loot or Prefab ID"].String()),
	  Slot(cells["Price Tier"].String()), Weight(cells["Weight"].Int32()),
	  SaleLimitRange(cells["Sale Limit Range"].RangeI().value_or(RangeI())),
	  CurrencyType(cells["Currency"].Enum<CurrencyID>()), BaseCost(cells["Base Cost"].Int32()),
	  CostIncrement(cells["Cost Increment"].Int32()), RequireDiscoveryOf(ReadRequiredDiscovery(cells)) {
	// The column is optional; without it the row has no tags.
	if (cells.HasColumn("Tag"))
		Tags = cells["Tag"].StringArray();
	if (IsLootTable(LootOrPrefabId)) {
		// ObjectDef stays empty here, which is why LoadDefinitions accepts a row that has a LootId
		// instead.
		LootId = LootOrPrefabId;
		return;
	}
	PrefabId = LootOrPrefabId;
	ObjectDef = ReadKind(PrefabId, "timed shop");
}

int TimedShopMenu_ItemDefinition::GetCurrentCost() {
	std::shared_ptr<SaveData_TimedShopEntry> entry = ShopSaveManager::GetSaveDataForTimedShopDefinition(this);
	// With a base cost of 10, an increment of 5 and 3 purchases this is 10 + 3 * 5 = 25; without
	// an entry it is 10. The product is formed in 64 bits, so it can't overflow an int before
	// AsPrice sees it.
	return AsPrice(BaseCost + int64_t(entry ? entry->m_timesPurchased : 0) * CostIncrement);
}
