/*
 * Turns the rows of the build sheet into the catalogue that the build menu sells from. Loading
 * empties the shared list in Component_Lumo_BuildMenu, makes a definition of each row that has a
 * prefab, and keeps those that pass the checks. Price and place of sale are worked out at each
 * call, so they follow the board and the area being played.
 */
#include "economy/shops/BuildMenu_ItemDefinition.h"

#include "app/Game.h"
#include "economy/billing/HwIAPStoreHelper.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"

#include <set>

void BuildMenu_ItemDefinition::Init_LoadDefinitions() {
	LoadDefinitions(ExcelTextDatabase({"_Data_Catalog - Build"}).Rows);
}

// A row of another variant leaves its Save ID free for a later one.
void BuildMenu_ItemDefinition::LoadDefinitions(const std::vector<ExcelRow> &rows) {
	Component_Lumo_BuildMenu::MenuItemDefinitions.clear();
	std::set<std::string> saveIDs;
	for (const ExcelRow &cells : rows) {
		if (!cells["Prefab"].HasValue())
			continue;
		engine::Def<BuildMenu_ItemDefinition> row = MakeDef<BuildMenu_ItemDefinition>(cells);
		// The insert stands last because it changes the set. It fails for a Save ID that is
		// already kept, so of two valid rows with the same one the first in the sheet wins.
		if (row->ObjectDef && ReadKind(row->BuildSitePrefabName(), "build") &&
			HwIAPStoreHelper::IsValidTag(row->Tags) && saveIDs.insert(row->SaveID).second)
			Component_Lumo_BuildMenu::MenuItemDefinitions.push_back(row);
	}
}

BuildMenu_ItemDefinition::BuildMenu_ItemDefinition(const ExcelRow &cells)
	: CatalogueRow(cells, "build"), _buildSitePrefabRef(cells["Build Site Prefab"].String()),
	  BuildTime_Hours(cells["Build Hrs"].Int32()), BuildTime_Mins(cells["Build Mins"].Int32()),
	  BuildTime_Seconds(cells["Build Secs"].Int32()), SpeedUpCost(cells["Speed Up Cost"].Int32()),
	  CostIncrement(cells["Cost Increment"].Int32()), ShowInHomeMenu(cells["Show in Home Menu"].Bool()),
	  ShowInLevelMenu(cells["Show in Level Menu"].Bool()) {}

int BuildMenu_ItemDefinition::GetCurrentCost() const {
	return AsPrice(CostWithCategory(CostIncrement));
}

bool BuildMenu_ItemDefinition::IsOfferedHere() const {
	return Game::InAHomeArea() ? ShowInHomeMenu : ShowInLevelMenu;
}
