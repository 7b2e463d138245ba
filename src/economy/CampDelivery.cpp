#include "economy/CampDelivery.h"

#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/object/DrawnObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "liveops/SpareOrb.h"
#include "save/records/SaveData_DrawnObject.h"

namespace {

void PutIntoCamp(std::shared_ptr<SaveData_DrawnObject> record) {
	engine::Vec2 centre = Globals::GetScreenCenter_WorldSpace().XY();
	if (engine::Ref<LootOrb> orb = SpareOrbNear(centre))
		return orb->AddTreasure(record);
	// It arrives as if out of an orb, for a store that is merely loaded would not raise its cap.
	engine::Ref<DrawnObject> object = DrawnObject::LoadFromSave_Entity(record, true);
	object->SetRootPosition(centre);
	Globals::JumpDropToFreeMetaCell_OrShoveIntoOrb(
		object, true, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), true, true);
}

} // namespace

void DeliverToCamp(const std::vector<engine::Def<MatchObjectDefinition>> &kinds) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> waiting;
	// One that fails keeps none of the others from the player.
	for (engine::Def<MatchObjectDefinition> kind : kinds)
		Handover::Garnish([&] {
			std::shared_ptr<SaveData_DrawnObject> record = DrawnObject::Create_SaveData(kind);
			record->m_onTapCostPaid = true;
			if (Handover::IsCampAtHand())
				PutIntoCamp(record);
			else
				waiting.push_back(record);
		});
	SaveLoad::AddItemsToSavedBringHomeRewards(std::move(waiting));
}
