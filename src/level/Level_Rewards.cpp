// What the player brought home from other levels falls into the camp, in an orb.

#include "app/player/SaveLoad.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

using engine::Ref;

namespace {

// When a camp is loaded, the saved rewards from other levels are packed into one enlarged orb,
// which is dropped on living land near the middle of the screen. Build calls this after the board
// and the save are in place, because the search for a landing place needs the finished board.
// SaveLoad::RewardsTakenHome is zero unless an orb was really made.
constexpr float SIZE_OF_LEVEL_LOOT = 1.5f;
constexpr engine::Vec3 PLACE_OF_EFFECT{0, 0.3f, 0.2f};

// On dead land an orb could not be tapped.
MetaCell LivingPlaceNearScreenCenter(bool mayBeOccupied) {
	Ref<Board> board = Board::Instance();
	MetaCell middle = board->GetClosestMetaCellToScreenCenter();
	// Without a cell in the middle there is nothing to search around; the empty MetaCell tests as
	// false for the callers.
	if (!middle)
		return {};
	return board->GetMetaCellNear(middle.Center, 1, 1, true, -1, 1, 1, CellProximitySearchTypeID::PreferCloser,
								  CellAdjacencySearchTypeID::AllowAll, false, mayBeOccupied, true);
}

} // namespace

void Level::BringHomeItems_CheckForAndDrop() {
	// Cleared for every level, before the check for a camp, so that the number from an earlier
	// drop doesn't stay.
	SaveLoad::RewardsTakenHome = 0;
	if (!Data->IsAHomeArea)
		return;
	Component_Lumo_LevelLootWorldButton::ClearLevelLootCount();
	std::shared_ptr<SaveData_BringHome> data = HwSaveLoad::LoadBringHomeData();
	if (!data)
		return;
	std::string kinds;
	// The names are joined with commas and none at the front, as in "a,b,c".
	for (const auto &object : data->m_drawnObjectsData)
		kinds += (kinds.empty() ? "" : ",") + object->m_prefabName;
	HwAnalyticsHelper::SendRewardClaimEvent(kinds, "appear");
	BringHomeItems_Drop(*data);
}

void Level::BringHomeItems_Drop(const SaveData_BringHome &data) {
	Ref<DrawnObject> orb = CreateLevelLootOrb(data.m_drawnObjectsData);
	// Without an orb nothing has been handed over, so the count stays at zero.
	if (!orb)
		return;
	orb->SetLabel("Script/Level_OrbRewardsLable");
	orb->CustomLootBundle()->IsLevelReward = true;
	DropLevelLootOrb(orb);
	SaveLoad::RewardsTakenHome = data.m_drawnObjectsData.size();
}

Ref<DrawnObject> Level::CreateLevelLootOrb(const std::vector<std::shared_ptr<SaveData_DrawnObject>> &objects) {
	Ref<DrawnObject> orb = LootOrb::Create(objects);
	if (orb) {
		orb->ScaleRestingScale(SIZE_OF_LEVEL_LOOT);
		orb->RestoreLocalScale();
	}
	return orb;
}

void Level::DropLevelLootOrb(Ref<DrawnObject> orb) {
	if (Ref<engine::SceneObject> effect = Globals::CreateFromPrefab(PrefabDB::kPrefabName_Particles_LevelLootOrb)) {
		// The parent comes first, since the position is meant relative to the orb.
		effect->SetParent(orb->Object());
		effect->SetLocalPosition(PLACE_OF_EFFECT);
	}
	if (MetaCell place = LivingPlaceNearScreenCenter(false)) {
		Globals::SwoopDropToMetaCell(orb, place, orb->Position2D());
		return;
	}
	// On a full board the orb waits over whatever stands there.
	if (MetaCell taken = LivingPlaceNearScreenCenter(true))
		orb->SetRootPosition(taken.Center);
	// If not even an occupied place was found, the orb sets out from where it was made.
	Globals::SwoopDropToFreeMetaCell(orb);
}
