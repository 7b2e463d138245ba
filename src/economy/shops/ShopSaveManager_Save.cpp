// What was unlocked and bought goes into the player's save, and comes back from it.
#include "economy/billing/DailyPass.h"
#include "economy/shops/ShopSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Shop.h"

namespace ShopSaveManager {

// The lists' items are shared with the record, which is written before the game runs on.
SaveData_Shop GetSaveDataObject() {
	// Besides the fields kept here, the record takes the daily pass from DailyPass, so one call
	// gathers the whole shop state.
	SaveData_Shop data;
	data.UnlocksActivatedByPlayer = PlayerActivatedUnlocks;
	data.HardCoinIDsPurchased = HardCoinIDsPurchased;
	// Filled from a range, and read back the same way, so the two containers need not be of one
	// type.
	data.EventTimedOffersPurchased = {EventTimedOffersPurchased.begin(), EventTimedOffersPurchased.end()};
	data.PurchasedTimedBundleChests = PurchasedTimedBundleChests;
	data.PurchasedProgressionDupes = PurchasedProgressionDupes;
	data.SmartTimedShopEntries = SmartTimedShopEntries;
	data.ShopLimitedItems = ShopLimitedItems;
	data.DidPurchasePremiumLand = DidPurchasePremiumLand;
	data.DidPurchasePremiumLand2 = DidPurchasePremiumLand2;
	data.DidPurchasePremiumLand3 = DidPurchasePremiumLand3;
	data.DidPurchaseStarterPack = DidPurchaseStarterPack;
	data.m_dailyPass = DailyPass::GetSaveDataObject();
	return data;
}

// Lists and the starter pack are replaced, so whatever the record lacks is gone afterwards. The
// land flags are merged instead: true in the game and false in the record stays true.
void InitFromSaveData(const SaveData_Shop &data) {
	PlayerActivatedUnlocks = data.UnlocksActivatedByPlayer;
	HardCoinIDsPurchased = data.HardCoinIDsPurchased;
	EventTimedOffersPurchased = {data.EventTimedOffersPurchased.begin(), data.EventTimedOffersPurchased.end()};
	PurchasedTimedBundleChests = data.PurchasedTimedBundleChests;
	PurchasedProgressionDupes = data.PurchasedProgressionDupes;
	SmartTimedShopEntries = data.SmartTimedShopEntries;
	ShopLimitedItems = data.ShopLimitedItems;
	// A load never takes land away.
	DidPurchasePremiumLand |= data.DidPurchasePremiumLand;
	DidPurchasePremiumLand2 |= data.DidPurchasePremiumLand2;
	DidPurchasePremiumLand3 |= data.DidPurchasePremiumLand3;
	DidPurchaseStarterPack = data.DidPurchaseStarterPack;
	// A record without a pass leaves the current one untouched.
	if (data.m_dailyPass)
		DailyPass::InitFromSaveData(*data.m_dailyPass);
}

// The raised count also raises the next price, which GetCurrentCost reads from the same entry.
// Without an entry nothing is counted, but the player is saved all the same.
void PurchaseSmartTimedShopItem(engine::Def<TimedShopMenu_ItemDefinition> definition) {
	if (std::shared_ptr<SaveData_TimedShopEntry> entry = GetSaveDataForTimedShopDefinition(definition))
		entry->m_timesPurchased++;
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

void Reset() {
	// Loading a blank record isn't enough: the land flags are merged there, and a missing pass is
	// passed over. Both are therefore cleared by hand below.
	InitFromSaveData({});
	DidPurchasePremiumLand = DidPurchasePremiumLand2 = DidPurchasePremiumLand3 = false;
	DailyPass::Instance.reset();
}

} // namespace ShopSaveManager
