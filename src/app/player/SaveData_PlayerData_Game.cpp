// What goes between the player's record and the running game.

#include "app/player/Owners.h"
#include "board/object/DrawnObject.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"

namespace {

// Loot and a carried object hold guids of their own, at any depth, so the search calls itself on
// them. An object with guid 7 whose loot has the guids 12 and 9 gives 12.
uint64_t HighestGuid(const SaveData_DrawnObject &object) {
	uint64_t highest = object.m_guid;
	if (object.m_exists_customLootBundle)
		for (const auto &loot : object.m_customLootData.m_instanceLoot)
			highest = std::max(highest, HighestGuid(*loot));
	if (object.m_exists_monsterData && object.m_monsterData.m_exists_carryObject)
		highest = std::max(highest, HighestGuid(*object.m_monsterData.m_carryObject));
	return highest;
}

} // namespace

std::shared_ptr<SaveData_PlayerData> SaveData_PlayerData::GetSaveDataObject() {
	return std::static_pointer_cast<SaveData_PlayerData>(Owners::Save(HwSaveLoad::PLAYER));
}

// Raises the counter above the guids in the stored rewards and dragons, and never lowers it. With
// the counter at 40 and a stored guid of 57 it becomes 58, while a counter already at 80 stays. A
// record that can't be loaded is passed over.
void SaveData_PlayerData::SkipGuidsInUse() {
	uint64_t &counter = DrawnObject::s_guidCounter;
	if (std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData())
		for (const auto &reward : rewards->m_drawnObjectsData)
			counter = std::max(counter, HighestGuid(*reward) + 1);
	if (std::shared_ptr<SaveData_OwnedMonsters> dragons = HwSaveLoad::LoadMonsters())
		for (const auto &[guid, dragon] : dragons->OwnedMonsters)
			counter = std::max(counter, HighestGuid(*dragon) + 1);
}

void SaveData_PlayerData::InitGameWithLoadedPlayerData() const {
	Owners::Load(LoadScriptID::LoadPlayerData, *this);
}
