#pragma once

#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>
#include <vector>

// How often the player has bought each thing in the game's own shops.
namespace PurchaseHistoryManager {

extern UberDictionary<std::string, int> PurchaseHistory;

void IncPurchaseCount(std::string_view name);
int GetPurchaseCount(std::string_view name);
void SetPurchaseCount(std::string_view name, int count);
inline int Count() {
	return int(PurchaseHistory.Count());
}
std::vector<std::string> GetPurchasedItemsNames();

} // namespace PurchaseHistoryManager
