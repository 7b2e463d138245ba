/*
 * Keeps bundles by their ID, and fills a chest with what a bundle holds.
 */
#include "economy/BundleService.h"

#include "board/kinds/LootBundle.h"
#include "board/object/DrawnObject.h"
#include "economy/BundleData.h"
#include "engine/text/Strings.h"

void BundleService::AddBundle(std::shared_ptr<BundleData> bundle) {
	NotBuilt("shops"); // Its status is read from the store.
	if (bundle && !bundle->ID.empty())
		bundleMap[bundle->ID] = bundle;
}

std::shared_ptr<BundleData> BundleService::GetBundle(std::string_view id) {
	auto bundle = bundleMap.find(engine::ToLower(id));
	return bundle == bundleMap.end() ? nullptr : bundle->second;
}

// Neither the bundle nor the chest may be null, as both are used at once.
void BundleService::CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, engine::Ref<DrawnObject> chest) {
	chest->AssignedBundleID = bundle->ID;
	// Emptied first, so that filling a chest twice doesn't double its loot.
	chest->CustomLootBundle()->Clear();
	// Items of other types than these two are passed over and put nothing into the chest.
	for (const BundleItem &item : bundle->BundleItems)
		if (item.Type == BundleItemType::IN_GAME_ITEM || item.Type == BundleItemType::MONSTER)
			chest->CustomLootBundle()->AddLoot(item.BundleItemID);
}
