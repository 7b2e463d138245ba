#pragma once

#include "foundation/collections/UberDictionary.h"
#include "save/records/SaveData_DrawnObject.h"

#include <memory>

// The dragons that belong to the player, by their GUIDs, wherever they are.
struct SaveData_OwnedMonsters : ISaveFile {
	static constexpr int SaveFormat = 1;

	UberDictionary<uint64_t, std::shared_ptr<SaveData_DrawnObject>> OwnedMonsters{"Owned Monsters",
																				  "OwnedMonsterManager"};
	// Tells that the last dragon has left by play: it went into a merge or an orb. Without this word a list that was
	// emptied counts as lost by a fault, and is never stored. Only documents hold it.
	bool m_haveAllLeft = false;

	RECORD_OPERATIONS
};

// Whether the document holds dragons, or knows that there are none.
namespace SyncData_OwnedMonsters {
bool HasData(const HwSyncObject &document);
}
