#include "awaited/Awaited.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/OwnedMonsterManager.h"
#include "save/SaveData_DrawnObject.h"

AWAITED engine::Def<MatchObjectDefinition> SaveData_DrawnObject::Definition() const {
	return MatchObjectDefinition::Definitions[m_prefabName];
}
AWAITED std::vector<std::shared_ptr<SaveData_DrawnObject>> OwnedMonsterManager::GetMonstersWithCurrentLevel(
	std::string_view currentLevelID) {
	return {};
}
