#pragma once

#include "economy/shops/CatalogueRow.h"

// A row of the build menu: a building, its price, and how long dragons work at it.
class BuildMenu_ItemDefinition : public CatalogueRow {
public:
	// Fills the build menu's catalogue with the rows of the player's A/B variant.
	static void Init_LoadDefinitions();
	static void LoadDefinitions(const std::vector<ExcelRow> &rows);

	BuildMenu_ItemDefinition() = default;
	explicit BuildMenu_ItemDefinition(const ExcelRow &cells);

	int GetCurrentCost() const override;
	engine::Ref<engine::Template> Prefab() const { return _prefabRef.Prefab(); }
	const std::string &BuildSitePrefabName() const { return _buildSitePrefabRef.Name(); }
	bool HasCostIncrement() const { return CostIncrement > 0; }
	// Tells whether the row is sold in the level or home area that is being played.
	bool IsOfferedHere() const;

	PrefabRef _buildSitePrefabRef;
	int BuildTime_Hours = 0;
	int BuildTime_Mins = 0;
	int BuildTime_Seconds = 0;
	// The cost of finishing the building at once, in gems.
	int SpeedUpCost = 0;
	int CostIncrement = 0;
	bool ShowInHomeMenu = false;
	bool ShowInLevelMenu = false;
};
