/*
 * Declares the shared record of shop unlocks and purchases, to be read and changed through free
 * functions, with no object to create. The variables themselves are open to any includer, and
 * writing to a list directly goes past the check for duplicates that the functions make.
 */
#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The names are enough for the pointers and declarations below. Whoever looks into an entry, or
// calls GetSaveDataObject, needs the full type from its own header.
class PremiumCurrencyPackDefinition;
class TimedShopMenu_ItemDefinition;
struct SaveData_Shop;
struct SaveData_ShopLimitedItem;
struct SaveData_TimedShopEntry;

// What the player has unlocked and bought in the shops, as far as it must outlive the run.
namespace ShopSaveManager {

extern std::vector<std::string> PlayerActivatedUnlocks;
extern std::vector<std::string> HardCoinIDsPurchased;
extern std::set<std::string> EventTimedOffersPurchased;
// Being inline, each flag is one variable for the whole program, although it is defined in a
// header.
inline bool DidPurchasePremiumLand = false;
inline bool DidPurchasePremiumLand2 = false;
inline bool DidPurchasePremiumLand3 = false;
inline bool DidPurchaseStarterPack = false;
extern std::vector<std::string> PurchasedTimedBundleChests;
extern std::vector<std::string> PurchasedProgressionDupes;
extern std::vector<std::shared_ptr<SaveData_TimedShopEntry>> SmartTimedShopEntries;
extern std::vector<std::shared_ptr<SaveData_ShopLimitedItem>> ShopLimitedItems;

bool DidPlayerActivateUnlock(std::string_view shopItemSaveID);
void NewUnlockActivated(const std::string &shopItemSaveID);
void HardCoinPurchaseMade(engine::Def<PremiumCurrencyPackDefinition> pack);
bool HardCoinEverPurchased(engine::Def<PremiumCurrencyPackDefinition> pack);
void EventTimedOfferPurchased(const std::string &id);
bool DidPurchaseEventTimedOffer(const std::string &id);
// This records the purchase; the question is HasPurchasedTimedBundleChest. The progression dupes
// below follow the same pattern.
void PurchasedTimedBundleChest(const std::string &timedBundleChestId);
bool HasPurchasedTimedBundleChest(std::string_view timedBundleChestId);
void PurchasedProgressionDupe(const std::string &progressionDupeId);
bool HasPurchasedProgressionDupe(std::string_view progressionDupeId);
void RemovePurchasedProgressionDupe(std::string_view progressionDupeId);
// Gives null when the definition has no entry yet, so test the result before use.
std::shared_ptr<SaveData_TimedShopEntry>
GetSaveDataForTimedShopDefinition(engine::Def<TimedShopMenu_ItemDefinition> definition);
void PurchaseSmartTimedShopItem(engine::Def<TimedShopMenu_ItemDefinition> definition);
void Debug_ResetOneTimePurchases();
void Debug_ResetShopUnlocks();
void Debug_ResetTimedShopEntries();

SaveData_Shop GetSaveDataObject();
void InitFromSaveData(const SaveData_Shop &data);
// Forgets all purchases, as a new game begins.
void Reset();

} // namespace ShopSaveManager
