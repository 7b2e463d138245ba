#pragma once

#include "save/records/SaveData_Camera.h"
#include "save/records/SaveRecord.h"

#include <optional>
#include <string>

// How the player left the world map: its view, and the level that they played last.
struct SaveData_Map_World : ISaveFile {
	static constexpr int Format = 1;

	std::optional<SaveData_Camera> m_cameraData;
	std::string m_mostRecentLevelID;

	RECORD_OPERATIONS
};
