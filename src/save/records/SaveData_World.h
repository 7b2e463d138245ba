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
	static constexpr int SaveFormat = 2;

	UberDictionary<uint64_t, std::shared_ptr<SaveData_DrawnObject>> OwnedMonsters{"Owned Monsters",
																				  "OwnedMonsterManager"};
	// Tells that the last dragon has left by play: it went into a merge or an orb. Without this word a list that was
	// emptied counts as lost by a fault, and is never stored.
	bool m_haveAllLeft = false;

	RECORD_OPERATIONS
};

// Whether the document holds dragons, or knows that there are none.
namespace SyncData_OwnedMonsters {
bool HasData(const HwSyncObject &document);
}
