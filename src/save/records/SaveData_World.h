#pragma once

#include "foundation/collections/UberDictionary.h"
#include "save/records/SaveData_Camera.h"
#include "save/records/SaveData_DrawnObject.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// How the player left the world map: its view, and the level that they played last.
struct SaveData_Map_World : ISaveFile {
	static constexpr int Format = 1;

	std::optional<SaveData_Camera> m_cameraData;
	std::string m_mostRecentLevelID;

	RECORD_OPERATIONS
};

// What waits to fall into the camp.
struct SaveData_BringHome : ISaveFile {
	static constexpr int Format = 1;

	std::vector<std::shared_ptr<SaveData_DrawnObject>> m_drawnObjectsData;

	RECORD_OPERATIONS
};

// The dragons that belong to the player, by their GUIDs, wherever they are.
struct SaveData_OwnedMonsters : ISaveFile {
	static constexpr int SaveFormat = 1;

	UberDictionary<uint64_t, std::shared_ptr<SaveData_DrawnObject>> OwnedMonsters{"Owned Monsters",
																				  "OwnedMonsterManager"};

	RECORD_OPERATIONS
};

namespace SyncData_OwnedMonsters {
bool HasData(const HwSyncObject &document);
}
