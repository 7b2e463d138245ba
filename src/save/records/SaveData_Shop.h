#pragma once

#include "engine/time/DateTime.h"
#include "foundation/collections/UberDictionary.h"
#include "save/records/SaveData_TimeStamp.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// One offer of the timed shop.
struct SaveData_TimedShopEntry {
	static constexpr int Format = 1;

	std::string m_timedShopId;
	std::string m_prefabId;
	int m_saleLimit = 0;
	int m_timesPurchased = 0;

	RECORD_OPERATIONS
};

// How many of a kind the player has bought, where the shop sells only so many.
struct SaveData_ShopLimitedItem {
	static constexpr int Format = 1;

	std::string m_prefabId;
	int m_totalPurchased = 0;

	RECORD_OPERATIONS
};

// How far the prices that rise with each purchase have risen, by their tags.
struct SaveData_PermaCostIncs {
	static constexpr int Format = 1;

	UberDictionary<std::string, int> PermaIncrements{"PermaIncrements for SaveData", "SaveData_PermaCostIncs"};

	RECORD_OPERATIONS
};

// A counter of stars that only the oldest player files use. It keeps its place in the bytes.
struct SaveData_PurpleStarManager {
	static constexpr int Format = 1;

	SaveData_TimeStamp m_purpleStarAppt;
	int m_purpleStarsLeft = 0;

	RECORD_OPERATIONS
};

// The stored form of a daily pass: the gems of each day, and the days that are left.
struct SaveData_DailyPass {
	static constexpr int Format = 2;

	int GemsPerDay = 0;
	int TotalDaysStartedWith = 0;
	int DaysCollected = 0;
	int DaysLeftToCollect = 0;
	engine::DateTime CreationTime;
	engine::DateTime LastCollectedTime;
	engine::DateTime LastUpdatedTime;

	RECORD_OPERATIONS

private:
	bool TryToLoad(RecordFields &f);
};

// What the player has bought and unlocked in the shops, as far as that changes what they offer.
struct SaveData_Shop {
	static constexpr int Format = 11;

	std::vector<std::string> UnlocksActivatedByPlayer;
	std::vector<std::string> HardCoinIDsPurchased;
	std::optional<SaveData_DailyPass> m_dailyPass;
	bool DidPurchasePremiumLand = false;
	bool DidPurchaseStarterPack = false;
	std::vector<std::string> EventTimedOffersPurchased;
	std::vector<std::string> PurchasedTimedBundleChests;
	std::vector<std::string> PurchasedProgressionDupes;
	std::vector<std::shared_ptr<SaveData_TimedShopEntry>> SmartTimedShopEntries;
	bool DidPurchasePremiumLand2 = false;
	bool DidPurchasePremiumLand3 = false;
	std::vector<std::shared_ptr<SaveData_ShopLimitedItem>> ShopLimitedItems;

	RECORD_OPERATIONS
};

// The file of the purchase history. It has no fields of its own: it writes and reads the PurchaseHistoryManager itself.
struct SaveData_PurchaseHistory : ISaveFile {
	static std::shared_ptr<SaveData_PurchaseHistory> GetSaveDataObject();

	RECORD_OPERATIONS
};
