/*
 * Defines the shared lists of shop purchases and unlocks, and looks up timed bundle chests in one
 * of them.
 */
#include "economy/ShopSaveManager.h"

#include <algorithm>

std::vector<std::string> ShopSaveManager::PlayerActivatedUnlocks;
std::vector<std::string> ShopSaveManager::HardCoinIDsPurchased;
std::set<std::string> ShopSaveManager::EventTimedOffersPurchased;
std::vector<std::string> ShopSaveManager::PurchasedTimedBundleChests;
std::vector<std::string> ShopSaveManager::PurchasedProgressionDupes;
std::vector<std::shared_ptr<SaveData_TimedShopEntry>> ShopSaveManager::SmartTimedShopEntries;
std::vector<std::shared_ptr<SaveData_ShopLimitedItem>> ShopSaveManager::ShopLimitedItems;

namespace ShopSaveManager {

// Scans the list for an exact, case-sensitive match. The view is compared with the stored strings
// directly, so no temporary string is made.
bool HasPurchasedTimedBundleChest(std::string_view timedBundleChestId) {
	return std::ranges::find(PurchasedTimedBundleChests, timedBundleChestId) != PurchasedTimedBundleChests.end();
}

} // namespace ShopSaveManager
