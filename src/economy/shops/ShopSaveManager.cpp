/*
 * Holds the player's shop unlocks and purchases as lists of ids in namespace-wide variables, with
 * functions that record an id and others that ask for it. The lists of strings are filled through
 * AddOnce, so recording an id twice leaves one entry; the event offers get the same from a set.
 * Timed shop entries are shared records, looked up by their shop id.
 */
#include "economy/shops/ShopSaveManager.h"

#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_Shop.h"

#include <algorithm>

std::vector<std::string> ShopSaveManager::PlayerActivatedUnlocks;
std::vector<std::string> ShopSaveManager::HardCoinIDsPurchased;
std::set<std::string> ShopSaveManager::EventTimedOffersPurchased;
std::vector<std::string> ShopSaveManager::PurchasedTimedBundleChests;
std::vector<std::string> ShopSaveManager::PurchasedProgressionDupes;
std::vector<std::shared_ptr<SaveData_TimedShopEntry>> ShopSaveManager::SmartTimedShopEntries;
std::vector<std::shared_ptr<SaveData_ShopLimitedItem>> ShopSaveManager::ShopLimitedItems;

namespace ShopSaveManager {

namespace {

// The search runs through the whole list and compares exactly, so ids that differ in case are
// different ids.
bool Holds(const std::vector<std::string> &ids, std::string_view id) {
	return std::ranges::find(ids, id) != ids.end();
}

// False when the id is there already.
bool AddOnce(std::vector<std::string> &ids, const std::string &id) {
	if (Holds(ids, id))
		return false;
	ids.push_back(id);
	return true;
}

} // namespace

bool DidPlayerActivateUnlock(std::string_view shopItemSaveID) {
	return Holds(PlayerActivatedUnlocks, shopItemSaveID);
}

void NewUnlockActivated(const std::string &shopItemSaveID) {
	// A repeated unlock is reported as an error, yet the list stays as it was. The purchase
	// functions below ignore a repeat silently.
	if (!AddOnce(PlayerActivatedUnlocks, shopItemSaveID))
		Globals::ReportError("ShopSaveManager already contains " + shopItemSaveID +
							 " in its PlayerAcivatedUnlocks list, but you're trying to add it again.");
}

void HardCoinPurchaseMade(engine::Def<PremiumCurrencyPackDefinition> pack) {
	AddOnce(HardCoinIDsPurchased, pack->SaveID);
}

bool HardCoinEverPurchased(engine::Def<PremiumCurrencyPackDefinition> pack) {
	return Holds(HardCoinIDsPurchased, pack->SaveID);
}

void EventTimedOfferPurchased(const std::string &id) {
	EventTimedOffersPurchased.insert(id);
}

bool DidPurchaseEventTimedOffer(const std::string &id) {
	return EventTimedOffersPurchased.contains(id);
}

void PurchasedTimedBundleChest(const std::string &timedBundleChestId) {
	AddOnce(PurchasedTimedBundleChests, timedBundleChestId);
}

bool HasPurchasedTimedBundleChest(std::string_view timedBundleChestId) {
	return Holds(PurchasedTimedBundleChests, timedBundleChestId);
}

void PurchasedProgressionDupe(const std::string &progressionDupeId) {
	AddOnce(PurchasedProgressionDupes, progressionDupeId);
}

bool HasPurchasedProgressionDupe(std::string_view progressionDupeId) {
	return Holds(PurchasedProgressionDupes, progressionDupeId);
}

void RemovePurchasedProgressionDupe(std::string_view progressionDupeId) {
	// All equal ids go, and an absent one changes nothing. Afterwards HasPurchasedProgressionDupe
	// gives false, and the id can be recorded anew.
	std::erase(PurchasedProgressionDupes, std::string(progressionDupeId));
}

std::shared_ptr<SaveData_TimedShopEntry>
GetSaveDataForTimedShopDefinition(engine::Def<TimedShopMenu_ItemDefinition> definition) {
	// The projection reads m_timedShopId through each shared pointer, so the list must not hold a
	// null one. The first match is returned as the stored record itself, not a copy: what a caller
	// changes in it changes the entry here.
	auto entry =
		std::ranges::find(SmartTimedShopEntries, definition->TimedShopId, &SaveData_TimedShopEntry::m_timedShopId);
	return entry == SmartTimedShopEntries.end() ? nullptr : *entry;
}

void Debug_ResetOneTimePurchases() {
	// This clears the premium pack ids alone; flags such as DidPurchaseStarterPack keep their
	// values.
	HardCoinIDsPurchased.clear();
}

void Debug_ResetShopUnlocks() {
	PlayerActivatedUnlocks.clear();
}

void Debug_ResetTimedShopEntries() {
	// A caller that still holds an entry keeps it alive, but it is no longer part of the list.
	SmartTimedShopEntries.clear();
}

} // namespace ShopSaveManager
