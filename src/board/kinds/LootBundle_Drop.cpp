// Things come out of a bundle of loot and onto the board.
#include "board/grid/Board.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "save/records/SaveData_DrawnObject.h"

#include <algorithm>

namespace {

bool IsKnown(const std::string &prefabName) {
	return MatchObjectDefinition::Definitions.ContainsKey(prefabName);
}

bool HasRoomFor(const std::string &prefabName) {
	return !DrawnObject::ShouldSpawnIntoLootOrb(prefabName) && !Board::Instance()->BoardTooFullFor(prefabName);
}

} // namespace

// An item leaves the bundle only once its object is there. Kinds that nobody knows stay inside and are passed over.
engine::Ref<DrawnObject> LootBundle::TryDrop_CheckFreeCells() {
	if (auto name = std::ranges::find_if(PrefabLoot, IsKnown); name != PrefabLoot.end())
		return HasRoomFor(*name) ? DropPrefabLoot() : nullptr;

	auto record =
		std::ranges::find_if(InstanceLoot, [](const SavedObject &saved) { return IsKnown(saved->m_prefabName); });
	if (record == InstanceLoot.end() || !HasRoomFor((*record)->m_prefabName))
		return nullptr;
	engine::Ref<DrawnObject> object = DrawnObject::LoadFromSave_Entity(*record, true);
	if (object)
		InstanceLoot.erase(record);
	return object;
}

engine::Ref<DrawnObject> LootBundle::DropPrefabLoot() {
	auto name = std::ranges::find_if(PrefabLoot, IsKnown);
	if (name == PrefabLoot.end())
		return nullptr;
	engine::Ref<DrawnObject> object = DrawnObject::Create(*name);
	if (object)
		PrefabLoot.erase(name);
	return object;
}
