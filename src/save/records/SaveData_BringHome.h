#pragma once

#include "save/records/SaveData_DrawnObject.h"

#include <memory>
#include <vector>

// What waits to fall into the camp.
struct SaveData_BringHome : ISaveFile {
	static constexpr int Format = 1;

	std::vector<std::shared_ptr<SaveData_DrawnObject>> m_drawnObjectsData;

	RECORD_OPERATIONS
};
