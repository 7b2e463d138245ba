#pragma once

#include "save/records/SaveRecord.h"

#include <memory>
#include <string>
#include <vector>

struct SaveData_DrawnObject;

// The stored form of a LootBundle: names of kinds, then whole objects.
struct SaveData_LootBundle {
	static constexpr int Format = 2;

	std::vector<std::string> m_lootPrefabNames;
	std::vector<std::shared_ptr<SaveData_DrawnObject>> m_instanceLoot;

	RECORD_OPERATIONS
};
