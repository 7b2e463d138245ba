/*
 * Holds weak bodies for board, dungeon, event and camera methods: most do nothing, so their
 * callers run without effect. The two that return something give an answer their callers can work
 * with.
 */
#include "awaited/Awaited.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/Component_Spawner.h"
#include "board/object/DrawnObject.h"
#include "economy/ShopSaveManager.h"
#include "level/CloudDungeon.h"
#include "liveops/event/HwEventManager.h"
#include "world/CameraManager.h"
#include "world/Component_DragMomentum.h"

#include <algorithm>

AWAITED void CloudDungeon::UnlockCloudDungeon(FogGroupID fogGroupId) {}
AWAITED void Component_Constructible::Update() {}
AWAITED void Component_DragMomentum::Update() {}
AWAITED void Component_Spawner::Update() {}
AWAITED void Component_Spawner::Init(engine::Ref<DrawnObject> drawnObject) {}
AWAITED void HwEventManager::OnDragonPowerChanged(int previous, int current) {}
// A factor of 1 leaves a multiplied size as it is, and dividing by it is defined, as it would not
// be with 0.
AWAITED float CameraManager::ScreenWidthHeightFactorInWorldCoords() const {
	return 1;
}
// Unlike the rest, this does its work: it searches the saved list from the front, and an empty
// list gives false.
AWAITED bool ShopSaveManager::HasPurchasedTimedBundleChest(std::string_view timedBundleChestId) {
	return std::ranges::find(PurchasedTimedBundleChests, timedBundleChestId) != PurchasedTimedBundleChests.end();
}
