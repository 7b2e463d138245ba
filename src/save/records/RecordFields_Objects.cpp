// Objects of the board, as lists in saves hold them.

#include "save/records/RecordFields.h"
#include "save/records/SaveData_DrawnObject.h"

#include <vector>

void RecordFields::Objects(int key, std::vector<std::shared_ptr<SaveData_DrawnObject>> &objects) {
	auto guid = [](const SaveData_DrawnObject &object) { return int(uint32_t(object.m_guid)); };
	if (!m_exported)
		return Keyed(key, objects, guid);
	auto named = objects;
	std::erase_if(named, [](const auto &object) { return object->m_prefabName.empty(); });
	Keyed(key, named, guid);
}
