/*
 * Turns the rows of the shop sheet into definitions, files them under their tags for
 * Component_Lumo_ShopMenu, and works out what each costs at the moment. Loading replaces the
 * earlier lists; after that the price still moves, since GetCurrentCost reads the lasting
 * increments from PermaCostIncManager at each call.
 */
#include "economy/shops/ShopMenu_ItemDefinition.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/PermaCostIncManager.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"

#include <set>

void ShopMenu_ItemDefinition::Init_LoadDefinitions() {
	LoadDefinitions(ExcelTextDatabase({"_Data_Catalog - Shop"}).Rows);
}

void ShopMenu_ItemDefinition::LoadDefinitions(const std::vector<ExcelRow> &rows) {
	Component_Lumo_ShopMenu::MenuItemDefinitionsPerTag.clear();
	std::set<std::string> saveIDs;
	for (const ExcelRow &cells : rows) {
		if (!cells["Prefab"].HasValue())
			continue;
		engine::Def<ShopMenu_ItemDefinition> row = MakeDef<ShopMenu_ItemDefinition>(cells);
		// The object is tested first, so a row without one doesn't use up its Save ID, and a later
		// row with that ID can still count. A row with several tags is filed as one shared
		// definition under each.
		if (row->ObjectDef && saveIDs.insert(row->SaveID).second)
			for (const std::string &tag : row->Tags)
				Component_Lumo_ShopMenu::MenuItemDefinitionsPerTag[tag].push_back(row);
	}
}

ShopMenu_ItemDefinition::ShopMenu_ItemDefinition(const ExcelRow &cells)
	: CatalogueRow(cells, "shop"), CategoryCostIncrement(cells["Cost Increment"].Int32()),
	  PermaCostIncrement(cells["Perma-Increment"].Int32()), RequireDiscoveryOf(ReadRequiredDiscovery(cells)),
	  ShowInShopMenu_Eggs(cells["Show in: Egg Button"].Bool()),
	  ShowInShopMenu_Chest(cells["Show in: Chest Button"].Bool()) {
	// An empty cell leaves the default from the header, such as -1 for no cap, instead of a number
	// read from nothing.
	if (ExcelCell cap = cells["Cost Cap"]; cap.HasValue())
		CostCap = cap.Int32();
	if (ExcelCell scale = cells["Icon Scale Factor"]; scale.HasValue())
		IconScaleFactor = scale.Float();
	if (ExcelCell limit = cells["Purchase Limit"]; limit.HasValue())
		Limit = limit.Int32();
	if (!HasPermaCostIncrement())
		return;
	PermaIncrementTag = cells["Perma-Increment Tag"].String();
	if (PermaIncrementTag.empty())
		Globals::ReportError("Expected shop definition " + PrefabName() +
							 " to have a Perma-Increment Tag because it has a Perma-Increment.");
}

int ShopMenu_ItemDefinition::GetCurrentCost() const {
	int64_t cost = CostWithCategory(CategoryCostIncrement);
	if (HasPermaCostIncrement())
		cost += PermaCostIncManager::GetIncrementValue(PermaIncrementTag);
	// With a base price of 100 and a cap of 250, a cost of 300 becomes 250. A cap of 80 is below
	// the base and is ignored, so 300 stays.
	return CostCap >= BaseCost && cost > CostCap ? CostCap : AsPrice(cost);
}

bool ShopMenu_ItemDefinition::CanShowInShop() const {
	return !RequireDiscoveryOf ||
		   RequireDiscoveryOf->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable ||
		   RequireDiscoveryOf->m_discoveryState == DiscoveryItemStateID::Discovered;
}
