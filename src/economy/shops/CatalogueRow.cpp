/*
 * Reads the columns that both catalogues share, and answers whether a row is open and what it
 * costs. The lock depends on the stars earned and on the saved unlock, the price on the objects
 * now in the row's category, so neither answer is stored in the row. Sums are kept in 64 bits and
 * AsPrice brings them back to an int.
 */
#include "economy/shops/CatalogueRow.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/shops/ShopSaveManager.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "level/LevelDataManager.h"

#include <algorithm>
#include <climits>

namespace {

// Three objects of one level weigh as much as one of the next. Level 0 counts as level 1.
int64_t WeightOf(int itemLevel) {
	// Level 1 weighs 1, level 2 weighs 3 and level 3 weighs 9, while a negative level weighs
	// nothing. The loop stops once the weight reaches INT_MAX, which keeps the product far from
	// overflowing.
	int64_t weight = itemLevel < 0 ? 0 : 1;
	for (int level = 1; level < itemLevel && weight < INT_MAX; level++)
		weight *= 3;
	return weight;
}

} // namespace

CatalogueRow::CatalogueRow(const ExcelRow &cells, const std::string &catalogue)
	: SaveID(cells["Save ID"].String()), _prefabRef(cells["Prefab"].String()),
	  CurrencyType(cells["Currency"].Enum<CurrencyID>()), BaseCost(cells["Cost"].Int32()),
	  StarsToUnlock(cells["Stars to Unlock"].Int32()), ObjectDef(ReadKind(_prefabRef.Name(), catalogue)),
	  order(cells["Order"].Int32()) {
	if (cells.HasColumn("Tag"))
		Tags = cells["Tag"].StringArray();
	if (cells["Cost Increment"].Int32() <= 0)
		return;
	if (ExcelCell category = cells["Cost Increment Category"]; category.HasValue())
		CostIncrementCategory = category.Enum<CategoryID>();
	else
		Globals::ReportError("Expected " + catalogue + " definition " + _prefabRef.Name() +
							 " to have a Cost Increment Category because it has a Cost Increment.");
}

bool CatalogueRow::Unlocked() const {
	// Enough stars alone don't open a row: the tap must have been saved too.
	return StarsToUnlock < 1 || ShopSaveManager::DidPlayerActivateUnlock(SaveID);
}

int CatalogueRow::UnlockIn() const {
	// With 10 stars needed and 7 earned this is 3. It never falls below 0, however many stars
	// there are.
	return std::max(0, std::max(0, StarsToUnlock) - LevelDataManager::TotalStarsEarned());
}

int64_t CatalogueRow::CostWithCategory(int increment) const {
	const DrawnObject::DrawnObjects *objects =
		increment > 0 ? DrawnObject::CategoryObjects.TryGetValue(CostIncrementCategory) : nullptr;
	if (!objects)
		return BaseCost;
	int64_t weight = 0;
	for (const engine::Ref<DrawnObject> &entry : *objects)
		if (const DrawnObject *object = entry.Get())
			weight += WeightOf(object->Definition->ItemLevel);
	// The weight is cut to an int before it is multiplied, so the product fits in 64 bits. With a
	// base of 100, an increment of 10 and objects of levels 1 and 3, the weight is 1 + 9 and the
	// price 200.
	return BaseCost + int64_t(increment) * AsPrice(weight);
}

int AsPrice(int64_t cost) {
	return int(std::clamp<int64_t>(cost, INT_MIN, INT_MAX));
}

engine::Def<MatchObjectDefinition> ReadKind(const std::string &name, const std::string &catalogue) {
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name);
	if (!kind)
		Globals::ReportError("A row of the " + catalogue + " catalogue is left out, for it names no kind: " + name);
	return kind;
}

engine::Def<MatchObjectDefinition> ReadRequiredDiscovery(const ExcelRow &cells) {
	ExcelCell name = cells["Required Discovery"];
	if (!name.HasValue())
		return nullptr;
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name.cellData());
	if (!kind)
		Globals::ReportError("Shop data has a bad entry in _Required Discovery_ of: " + name.String());
	return kind;
}
