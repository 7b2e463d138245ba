/*
 * Keeps a running price increment for each tag, which ShopMenu_ItemDefinition adds to a row's cost
 * and which the save record takes and gives back whole.
 */
#include "economy/shops/PermaCostIncManager.h"

#include "economy/shops/CatalogueRow.h"
#include "save/records/SaveData_Shop.h"

UberDictionary<std::string, int> PermaCostIncManager::PermaIncrements{"PermaIncrements", "PermaCostIncManager"};

namespace PermaCostIncManager {

int GetIncrementValue(std::string_view tag) {
	const int *increment = PermaIncrements.TryGetValue(tag);
	return increment ? *increment : 0;
}

void ItemPurchasedWithIncrementTag(std::string_view tag, int incrementAmount) {
	int &increment = PermaIncrements.GetOrAdd(tag);
	// The sum is made in 64 bits, so it can't wrap before AsPrice turns it into an int.
	increment = AsPrice(int64_t(increment) + incrementAmount);
}

SaveData_PermaCostIncs GetSaveDataObject() {
	SaveData_PermaCostIncs data;
	data.PermaIncrements = PermaIncrements;
	return data;
}

void InitFromSaveData(const SaveData_PermaCostIncs &data) {
	PermaIncrements = data.PermaIncrements;
}

} // namespace PermaCostIncManager
