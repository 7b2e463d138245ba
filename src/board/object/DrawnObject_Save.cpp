#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "save/SaveData_DrawnObject.h"

std::shared_ptr<SaveData_DrawnObject> DrawnObject::Create_SaveData(engine::Def<MatchObjectDefinition> defToCreateFrom) {
	auto record = std::make_shared<SaveData_DrawnObject>();
	record->m_prefabName = defToCreateFrom->PrefabName;
	record->SetDefinition(defToCreateFrom);
	return record;
}
