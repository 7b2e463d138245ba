#pragma once

#include "economy/shops/CatalogueRow.h"

// A row of the chest and egg shop: a kind, the rule for its price, and where and how often it is sold.
class ShopMenu_ItemDefinition : public CatalogueRow {
public:
	// Files the rows of the sheet under their tags. Of two with one Save ID the first counts.
	static void Init_LoadDefinitions();
	static void LoadDefinitions(const std::vector<ExcelRow> &rows);

	ShopMenu_ItemDefinition() = default;
	explicit ShopMenu_ItemDefinition(const ExcelRow &cells);

	int GetCurrentCost() const override;
	// Tells whether the player has made the discovery that the row asks for.
	bool CanShowInShop() const;
	const std::string &PrefabName() const { return _prefabRef.Name(); }
	bool HasCategoryCostIncrement() const { return CategoryCostIncrement > 0; }
	bool HasPermaCostIncrement() const { return PermaCostIncrement > 0; }
	bool HasLimit() const { return Limit > 0; }

	// The highest price that the increments lead to. A cap below the base price doesn't count.
	int CostCap = -1;
	int CategoryCostIncrement = 0;
	// What each purchase adds for good to all rows with the same tag.
	int PermaCostIncrement = 0;
	std::string PermaIncrementTag;
	engine::Def<MatchObjectDefinition> RequireDiscoveryOf;
	float IconScaleFactor = 1;
	int Limit = -1;
	bool ShowInShopMenu_Eggs = false;
	bool ShowInShopMenu_Chest = false;
};
