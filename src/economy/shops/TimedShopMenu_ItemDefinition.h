#pragma once

#include "engine/core/Ref.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/values/Ranges.h"

#include <string>
#include <vector>

class ExcelRow;
class MatchObjectDefinition;

// One row of the merchant's catalogue. While it is in stock it also holds what the draw has chosen for it.
class TimedShopMenu_ItemDefinition {
public:
	// Files the rows of the sheet under their tiers. Of two that sell the same the first counts.
	static void Init_LoadDefinitions();
	static void LoadDefinitions(const std::vector<ExcelRow> &rows);

	TimedShopMenu_ItemDefinition() = default;
	explicit TimedShopMenu_ItemDefinition(const ExcelRow &cells);

	// The price of the next purchase.
	int GetCurrentCost();

	std::string TimedShopId;
	std::string LootOrPrefabId;
	// One of these two is that name again, by what it names.
	std::string LootId;
	std::string PrefabId;
	// The tier: "1", "2", "3" or "Mystery".
	std::string Slot;
	// The row's weight in the draw of its tier.
	int Weight = 0;
	// Says how often the row can be bought once it is in stock.
	RangeI SaleLimitRange;
	CurrencyID CurrencyType = CurrencyID::NONE;
	int BaseCost = 0;
	int CostIncrement = 0;
	std::vector<std::string> Tags;
	engine::Def<MatchObjectDefinition> RequireDiscoveryOf;

	// The kind in stock. A row that names a loot table has none before it is drawn.
	engine::Def<MatchObjectDefinition> ObjectDef;
	std::string PrefabName;
	int SaleLimit = 0;
};
