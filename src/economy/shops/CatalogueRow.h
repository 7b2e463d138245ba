#pragma once

#include "engine/core/Ref.h"
#include "foundation/assets/PrefabRef.h"
#include "foundation/ids/CurrencyID.h"

#include <cstdint>
#include <string>
#include <vector>

class ExcelRow;
class MatchObjectDefinition;
enum class CategoryID;

// What the rows of the shop and of the build menu share: a kind, its base price, and a lock that stars and a tap open.
// At any moment a row is exactly one of unlocked, ready to unlock and locked.
class CatalogueRow {
public:
	virtual ~CatalogueRow() = default;

	virtual int GetCurrentCost() const = 0;

	bool Unlocked() const;
	bool ReadyToUnlock() const { return !Unlocked() && UnlockIn() == 0; }
	bool Locked() const { return !Unlocked() && UnlockIn() > 0; }
	// The stars that the player still lacks.
	int UnlockIn() const;

	// Rows of all catalogues that bear the same one are unlocked together.
	std::string SaveID;
	PrefabRef _prefabRef;
	CurrencyID CurrencyType = CurrencyID::NONE;
	int BaseCost = 0;
	int StarsToUnlock = 0;
	// Each object of this category on the board raises the price.
	CategoryID CostIncrementCategory{};
	engine::Def<MatchObjectDefinition> ObjectDef;
	std::vector<std::string> Tags;
	// Its place among the rows that aren't locked.
	int order = 0;

protected:
	CatalogueRow() = default;
	// The name of the catalogue is for reports.
	CatalogueRow(const ExcelRow &cells, const std::string &catalogue);

	// The base price, raised by the increment for each level-1 object that has gone into those of the category.
	int64_t CostWithCategory(int increment) const;
};

// Prices stop at the largest int.
int AsPrice(int64_t cost);
// None, after a report, for a name that is no kind.
engine::Def<MatchObjectDefinition> ReadKind(const std::string &name, const std::string &catalogue);
// The kind in the row's "Required Discovery". None when the cell is empty, or after a report.
engine::Def<MatchObjectDefinition> ReadRequiredDiscovery(const ExcelRow &cells);
