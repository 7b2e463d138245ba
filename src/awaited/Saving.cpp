#include "awaited/Awaited.h"
#include "creatures/OwnedMonsterManager.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/SaveData_Level.h"
#include "ui/dialogs/ModalGenericDefinitions.h"

AWAITED std::shared_ptr<SaveData_Level> Level::GetSaveDataObject() const {
	return nullptr;
}
AWAITED std::shared_ptr<SaveData_HomeStats> Level::GetHomeStatsSaveDataObject() {
	return nullptr;
}
AWAITED std::shared_ptr<SaveData_LevelStats> LevelData::GetSaveDataObject() const {
	return nullptr;
}
AWAITED void OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel() {}
AWAITED ModalDialogDefinition::Shared ModalGeneric2ButtonDefinition::Presets::Simple2Button(const std::string &,
	const std::string &, const std::string &, bool, engine::Callback<>) {
	return nullptr;
}
