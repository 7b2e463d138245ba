// The merchant's stock: how it is drawn, how it comes back from the save, and what of it is left.
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/ShopSaveManager.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/random/RandomStream.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Shop.h"

#include <algorithm>

using ShopSaveManager::SmartTimedShopEntries;

namespace Component_Lumo_TimedShopMenu {

namespace {

using Entry = std::shared_ptr<SaveData_TimedShopEntry>;

constexpr const char *SEEN_KEY = "have_new_timed_shop_items_been_seen";

bool IsCandidate(Row row) {
	return !row->RequireDiscoveryOf || row->RequireDiscoveryOf->m_discoveryState != DiscoveryItemStateID::Undiscovered;
}

// A roll that meets a running total passes on to the next row, and one that meets the sum takes the last.
Row DrawByWeight(const std::vector<Row> &candidates) {
	float sum = 0;
	for (Row row : candidates)
		sum += float(row->Weight);
	float roll = engine::SecondRandom().Range(0.0f, sum);
	float total = 0;
	for (Row row : candidates)
		if ((total += float(row->Weight)) > roll)
			return row;
	return candidates.back();
}

// The chances of the table don't count. None when it holds no kind.
engine::Def<MatchObjectDefinition> DrawKindOf(const std::string &lootId) {
	std::vector<std::string> kinds = LootTable::LootTables[lootId]->GetAllLoots();
	if (kinds.empty())
		return nullptr;
	return MatchObjectDefinition::TryGetDef(kinds[size_t(engine::SecondRandom().Range(0, int(kinds.size())))]);
}

// None when the tier has nothing to sell.
Row GetRandomlyChosenItem(const Tier &tier) {
	if (tier.rows->empty())
		return nullptr;
	std::vector<Row> candidates;
	std::ranges::copy_if(*tier.rows, std::back_inserter(candidates), IsCandidate);
	Row row = DrawByWeight(candidates.empty() ? *tier.rows : candidates);
	if (!row->LootId.empty())
		row->ObjectDef = DrawKindOf(row->LootId);
	if (!row->ObjectDef)
		return nullptr;
	row->PrefabName = row->ObjectDef->PrefabName;
	return row;
}

bool AddEntryForSlot(const Tier &tier) {
	Row row = GetRandomlyChosenItem(tier);
	if (!row) {
		Globals::ReportError(std::string("The timed shop has no stock, for it has nothing to sell in tier ") +
							 tier.name);
		return false;
	}
	row->SaleLimit = row->SaleLimitRange.Random();
	smartTimedShopIds.push_back(row);
	SmartTimedShopEntries.push_back(std::make_shared<SaveData_TimedShopEntry>(
		SaveData_TimedShopEntry{row->TimedShopId, row->PrefabName, row->SaleLimit, 0}));
	return true;
}

// Stocks the tier's row that has an entry, and gives that entry. None when there is no such row, or its kind is gone.
Entry LoadItemFromSave(const Tier &tier) {
	for (Row row : *tier.rows) {
		Entry entry = ShopSaveManager::GetSaveDataForTimedShopDefinition(row);
		if (!entry)
			continue;
		engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(entry->m_prefabId);
		if (!kind)
			return nullptr;
		// A row that has been given other goods since must not keep the old kind for later draws.
		if (row->LootId.empty() && kind != row->ObjectDef)
			return nullptr;
		row->ObjectDef = kind;
		row->PrefabId = entry->m_prefabId;
		row->PrefabName = kind->PrefabName;
		row->SaleLimit = entry->m_saleLimit;
		smartTimedShopIds.push_back(row);
		return entry;
	}
	return nullptr;
}

} // namespace

void GenerateItemsForSmartTimedShop() {
	ClearPage();
	SmartTimedShopEntries.clear();
	smartTimedShopIds.clear();
	if (!std::ranges::all_of(TIERS, AddEntryForSlot)) {
		SmartTimedShopEntries.clear();
		smartTimedShopIds.clear();
	}
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
	SetStockSeen(smartTimedShopIds.empty());
	RefreshCountButtonAndPips();
}

// A stored document files the entries by their ids, so their tiers put them in order.
void LoadItemsForSmartTimedShopFromSave() {
	ClearPage();
	smartTimedShopIds.clear();
	std::vector<Entry> entries;
	for (const Tier &tier : TIERS) {
		Entry entry = LoadItemFromSave(tier);
		if (!entry)
			break;
		entries.push_back(entry);
	}
	if (entries.size() < MYSTERY_POSITION || entries.size() != SmartTimedShopEntries.size()) {
		GenerateItemsForSmartTimedShop();
		return;
	}
	SmartTimedShopEntries = std::move(entries);
	RefreshCountButtonAndPips();
}

bool IsSoldOut(size_t position) {
	return position < SmartTimedShopEntries.size() &&
		   SmartTimedShopEntries[position]->m_timesPurchased >= SmartTimedShopEntries[position]->m_saleLimit;
}

bool IsMysteryItemUnlocked() {
	return IsSoldOut(0) && IsSoldOut(1) && IsSoldOut(2);
}

bool HasStockBeenSeen() {
	return HwServices::isReady() && HwServices::GetDB()->GetBool(SEEN_KEY);
}

void SetStockSeen(bool isSeen) {
	HwServices::GetDB()->SetBool(SEEN_KEY, isSeen, true);
}

} // namespace Component_Lumo_TimedShopMenu
