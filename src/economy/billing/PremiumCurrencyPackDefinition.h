#pragma once

#include "economy/bundles/BundleData.h"
#include "engine/core/Ref.h"
#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>
#include <vector>

class ExcelRow;
namespace engine {
class Template;
}

// A product that is paid for with money, from one row of the catalogue. The form of its id tells what it gives. A pack
// lives for the whole run, and the partner's mall changes its price and title in place.
class PremiumCurrencyPackDefinition {
public:
	using Pack = engine::Def<PremiumCurrencyPackDefinition>;

	static constexpr const char *k_DataResourceFileName = "_Data_Catalog - Dragon Gems";
	static constexpr const char *k_TabName = "Catalog - Dragon Gems";

	// All packs in the order of the sheet, without the rows that the player's A/B variant leaves out.
	static std::vector<Pack> Definitions;
	// The same packs by their CorvaID.
	static UberDictionary<std::string, Pack> DefinitionMap;
	static UberDictionary<std::string, Pack> DefinitionMapBySaveID;

	static void LoadDefinitions();
	// Gives the packs the prices and titles of ShopData::mallDatas.
	static void reLoadDefinitions();

	// Each of these is none when the catalogue lacks the pack.
	static Pack GetPremiumLandDefinition() { return DefinitionMap["premium_land"]; }
	// Gives one of three packs, which differ in price.
	static Pack GetPremiumLand2Definition();
	static Pack GetPremiumLand3Definition() { return DefinitionMap["premium_land_3"]; }
	static Pack GetStarterPackDefinition() { return DefinitionMap["starter_pack"]; }
	static Pack GetTimedEventOffer(std::string_view key) { return DefinitionMap[key]; }
	static Pack GetCRMOffer(std::string_view bundleId) { return DefinitionMap[bundleId]; }
	static Pack GetBundlePackDefinition(std::string_view id) { return id.empty() ? nullptr : DefinitionMap[id]; }
	static Pack GetTimedBundleChestDefinition(std::string_view id);

	PremiumCurrencyPackDefinition() = default;
	explicit PremiumCurrencyPackDefinition(const ExcelRow &row);

	bool IsPremiumLand() const { return CorvaID == "premium_land"; }
	bool IsPremiumLand2() const {
		return CorvaID == "premium_land_2a" || CorvaID == "premium_land_2b" || CorvaID == "premium_land_2c";
	}
	bool IsPremiumLand3() const { return CorvaID == "premium_land_3"; }
	bool IsStarterPack() const { return CorvaID == "starter_pack"; }
	bool IsBabyDragonPack() const { return CorvaID == "baby_dragons_1"; }
	bool IsBabyDragonPack2() const { return CorvaID == "baby_dragons_2"; }
	bool IsBabyDragonPack3() const { return CorvaID == "baby_dragons_3"; }
	bool IsAlarmBonus() const { return CorvaID.starts_with("alarm_bonus_"); }
	bool IsEventOffer() const { return CorvaID.starts_with("event_offer"); }
	bool IsTimedBundle() const { return CorvaID.starts_with("timedbundlechest_"); }
	bool IsCRMOffer() const { return CorvaID.starts_with("crm_offer"); }
	bool IsCRMPremiumLandOffer() const { return CorvaID.starts_with("crm_premium_land_offer"); }
	bool IsSubscription() const { return SubscriptionDays > 0; }
	bool HasValueStamp() const { return !ValueStampText.empty(); }
	// The name of the icon's template, or empty.
	const std::string &IconPrefab() const { return _iconPrefabName; }

	// Sets the price in yuan, and its text with it.
	void SetCost(float cost);

	engine::Ref<engine::Template> ParticlesOnGotGemsDialog;
	int SubscriptionDays = 0;
	// The product's id in the store.
	std::string CorvaID;
	std::string AppleProductID;
	std::string GooglePlayProductID;
	// A subscription gives that many each day.
	int NumberOfGems = 0;
	std::string DebugAnalyticsStoreItemName;
	bool LimitToOne = false;
	// The mall and the list of what was bought know the pack by this.
	std::string SaveID;
	float Cost = 0;
	// The partner's number for the product.
	int nRID = 0;
	std::string SizzleTextLocKey;
	std::string ValueStampText;
	// Up to three kinds that come with the gems.
	std::vector<BundleItem> BundleItems;
	std::vector<std::string> Tags;
	std::string LocalizedCost;
	std::string LocalizedProductName = "-";
	// Tells whether the gem store lists the pack.
	bool IsCurrencyPack = false;

private:
	std::string _iconPrefabName;
};
