#include "awaited/Awaited.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/SaveData_DrawnObject.h"
#include "save/SaveData_Level.h"

AWAITED engine::Def<MatchObjectDefinition> SaveData_DrawnObject::Definition() const {
	return MatchObjectDefinition::Definitions[m_prefabName];
}
AWAITED std::vector<std::shared_ptr<SaveData_DrawnObject>> OwnedMonsterManager::GetMonstersWithCurrentLevel(
	std::string_view currentLevelID) {
	return {};
}
AWAITED std::shared_ptr<SaveData_Level> Level::GetSaveDataObject() const {
	return nullptr;
}
AWAITED std::shared_ptr<SaveData_HomeStats> Level::GetHomeStatsSaveDataObject() {
	return nullptr;
}
AWAITED std::shared_ptr<SaveData_LevelStats> LevelData::GetSaveDataObject() const {
	return nullptr;
}
AWAITED void Currencies::SetNewGameData() {}
AWAITED bool SyncData_Level::HasData(const HwSyncObject &document) {
	return !document.GetSyncObjectReference(2).IsEmpty();
}
