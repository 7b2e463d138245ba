/*
 * Creates the eggs that a reward brings along and sends each from the same point towards a free
 * cell.
 */
#include "liveops/egg_bank/EggDrops.h"

#include "board/behaviours/LootOrb.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "liveops/egg_bank/HwEggBankManager.h"

int DropJeweledEggs(HwEggBankItemDropEvent source, engine::Vec2 from, engine::Ref<DrawnObject> reward) {
	if (!HwEggBankManager::IsFeatureActive())
		return 0;
	std::vector<std::string> eggs = HwEggBankItemDropManager::TrySpawnEggBankItems(source);
	// Each egg is handed the orb of the object before it, starting with the reward's, which lets
	// them share one.
	engine::Ref<DrawnObject> last = reward;
	for (const std::string &egg : eggs)
		last = DrawnObject::CreateAtPointAndSwoopToFreeCell(egg, from, last ? last->Get<LootOrb>() : nullptr, nullptr,
															false);
	return int(eggs.size());
}
