/*
 * Builds the catalogue of packs from the spreadsheet and looks packs up in it. LoadDefinitions
 * turns each fitting row into a pack, lays a built-in price over it where there is one, and enters
 * a pointer to it in the list and both maps. reLoadDefinitions changes those same objects by Save
 * ID, so it has to come after a load, and a pointer taken earlier sees the new price.
 */
#include "economy/billing/PremiumCurrencyPackDefinition.h"

#include "economy/billing/HwIAPStoreHelper.h"
#include "economy/billing/ShopData.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "framework/BrightmarrowAppConfig.h"

#include <deque>
#include <map>

using Definition = PremiumCurrencyPackDefinition;

std::vector<Definition::Pack> Definition::Definitions;
UberDictionary<std::string, Definition::Pack> Definition::DefinitionMap{"DefinitionMap",
																		"PremiumCurrencyPackDefinition"};
UberDictionary<std::string, Definition::Pack> Definition::DefinitionMapBySaveID{"DefinitionMap",
																				"PremiumCurrencyPackDefinition"};

namespace {

constexpr int MOST_BONUS_ITEMS = 3;

struct MallInfo {
	float fCost;
	int nRID;
};

// What was agreed with the partner, by Save ID. It holds until the mall says otherwise. The lands have no item of their
// own there, and go under that of the largest pack.
const std::map<std::string_view, MallInfo> BUILT_IN_PRICES = {
	{"dailypass1", {6, 2074}},          {"medium", {38.8f, 2075}},
	{"mediumBONUS", {38.8f, 2076}},     {"tiny", {9.8f, 2077}},
	{"tinyBONUS", {9.8f, 2078}},        {"small", {19.8f, 2079}},
	{"smallBONUS", {19.8f, 2080}},      {"large", {99.8f, 2081}},
	{"largeBONUS", {99.8f, 2082}},      {"verylarge", {198.8f, 2083}},
	{"verylargeBONUS", {198.8f, 2084}}, {"premium_land_2a", {12.8f, 2084}},
	{"premium_land_3", {28.8f, 2084}},  {"premium_land", {28.8f, 2084}},
	{"premium_land_2b", {16.8f, 2084}},
};

// The packs themselves. They never move.
std::deque<Definition> s_packs;

} // namespace

Definition::PremiumCurrencyPackDefinition(const ExcelRow &row) {
	CorvaID = row["Corva ID"].String();
	SaveID = row["Save ID"].String();
	_iconPrefabName = row["Icon Prefab"].String();
	if (ExcelCell amount = row["Amount"]; amount.HasValue())
		NumberOfGems = amount.Int32();
	AppleProductID = row["AppleID"].String();
	GooglePlayProductID = row["GooglePlayID"].String();
	DebugAnalyticsStoreItemName = row["Analytics Name"].String();
	LimitToOne = row["Limite to One?"].Bool();
	SizzleTextLocKey = row["Key - Sizzle"].String();
	IsCurrencyPack = row["Currency Pack?"].Bool();
	SetCost(row["Cost"].HasValue() ? row["Cost"].Float() : 0);
	if (ExcelCell particles = row["Particle on Buy"]; particles.HasValue())
		ParticlesOnGotGemsDialog = PrefabDB::GetPrefab(particles.String());
	if (ExcelCell days = row["Subscription Days"]; days.HasValue())
		SubscriptionDays = days.Int32();
	ValueStampText = row["Value Sticker Multiple"].String();
	if (row.HasColumn("Tag"))
		Tags = row["Tag"].StringArray();
	// Reads the column pairs "Bundle Item 1" and "Bundle Item 1 Count" up to number 3. A blank
	// kind is passed over without ending the loop, and a blank count means 1.
	for (int number = 1; number <= MOST_BONUS_ITEMS; number++) {
		std::string column = "Bundle Item " + engine::ToText(number);
		ExcelCell kind = row[column];
		ExcelCell count = row[column + " Count"];
		if (kind.HasValue())
			BundleItems.push_back({kind.String(), BundleItemType::IN_GAME_ITEM, count.HasValue() ? count.Int32() : 1});
	}
}

void Definition::SetCost(float cost) {
	Cost = cost;
	// Price and text are set together so that they agree: 38.8 shows as ￥38.8. G7 keeps to seven
	// digits, which hides the rounding noise of a float.
	LocalizedCost = "￥" + engine::ToText(cost, "G7");
}

void Definition::LoadDefinitions() {
	// Empties the list and the maps but not s_packs, so pointers from an earlier load stay valid
	// after a new one, though the lookups then lead to new packs.
	Definitions.clear();
	DefinitionMap.Clear();
	DefinitionMapBySaveID.Clear();
	for (const ExcelRow &row : ExcelTextDatabase({k_DataResourceFileName}).Rows) {
		if (!row["AppleID"].HasValue())
			continue;
		Definition read(row);
		// A row for another variant is left out before it can take up its id, so several rows may
		// share one id under different tags. Of those that fit the player, the first in the sheet
		// wins.
		if (!HwIAPStoreHelper::IsValidTag(read.Tags) || DefinitionMap.ContainsKey(read.CorvaID))
			continue;
		// The built-in price beats the sheet's: tiny costs 9.8 and gets number 2077 whatever its
		// row says.
		if (auto price = BUILT_IN_PRICES.find(read.SaveID); price != BUILT_IN_PRICES.end()) {
			read.SetCost(price->second.fCost);
			read.nRID = price->second.nRID;
		}
		Pack pack = &s_packs.emplace_back(std::move(read));
		Definitions.push_back(pack);
		DefinitionMap.Add(pack->CorvaID, pack);
		DefinitionMapBySaveID.Add(pack->SaveID, pack);
	}
}

// Goods whose Save ID matches no pack are passed over, and a pack that the mall doesn't list keeps
// its price and title.
void Definition::reLoadDefinitions() {
	for (const auto &[saveID, goods] : ShopData::mallDatas)
		if (Pack *pack = DefinitionMapBySaveID.TryGetValue(saveID)) {
			(*pack)->SetCost(goods.fCost);
			(*pack)->nRID = goods.nRID;
			(*pack)->LocalizedProductName = goods.strTiltle;
		}
}

Definition::Pack Definition::GetPremiumLand2Definition() {
	// States 1 and 3 give the packs 2a and 2c; any other state, such as 0 or 2, gives 2b.
	int state = BrightmarrowAppConfig::PREMIUM_LAND_2_STATE();
	return DefinitionMap[state == 1 ? "premium_land_2a" : state == 3 ? "premium_land_2c" : "premium_land_2b"];
}

Definition::Pack Definition::GetTimedBundleChestDefinition(std::string_view id) {
	Pack *pack = DefinitionMap.TryGetValue(id);
	return pack ? *pack : nullptr;
}
