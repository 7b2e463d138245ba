/*
 * Counts purchases by name in one shared dictionary, where a name without an entry reads as 0.
 */
#include "economy/PurchaseHistoryManager.h"

UberDictionary<std::string, int> PurchaseHistoryManager::PurchaseHistory{"PurchaseHistory", "PurchaseHistoryManager"};

namespace PurchaseHistoryManager {

void IncPurchaseCount(std::string_view name) {
	// The first purchase of a thing creates its entry here.
	PurchaseHistory.GetOrAdd(name)++;
}

int GetPurchaseCount(std::string_view name) {
	// Looks without adding, so merely asking doesn't put a name among the purchased ones.
	const int *count = PurchaseHistory.TryGetValue(name);
	return count ? *count : 0;
}

void SetPurchaseCount(std::string_view name, int count) {
	PurchaseHistory.Set(name, count);
}

std::vector<std::string> GetPurchasedItemsNames() {
	return PurchaseHistory.Keys();
}

} // namespace PurchaseHistoryManager
