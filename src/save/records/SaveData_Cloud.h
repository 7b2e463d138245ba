#pragma once

#include "save/records/SaveRecord.h"

#include <set>
#include <string>

// Whether there is a cloud copy, and which files wait for it.
struct SaveData_Cloud : ISaveFile {
	static constexpr int Format = 1;

	bool IsActive = false;
	std::set<std::string> PendingFiles;

	RECORD_OPERATIONS
};
