// The chests go into the player's save, and come back from it.
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "liveops/chests/VictoryChestManager.h"
#include "save/records/SaveData_PlayerData.h"

// The start time is saved as a file time, and ToVictoryChestVO() turns it back through HwDate.
SaveData_VictoryChest VictoryChestVO::ToSaveData() const {
	return {m_chestPrefabName, m_timeUnlockStarted.FileTime(), m_hasStartedUnlocking};
}

VictoryChestVO SaveData_VictoryChest::ToVictoryChestVO() const {
	return {m_chestPrefabName, HwDate::FromSavedFileTime(m_timeUnlockStarted), m_hasStartedUnlocking};
}

namespace VictoryChestManager {

void OnLoad(const SaveData_PlayerData &data) {
	// The shorter list sets the limit: a save with two chests leaves the third slot as it was, and
	// entries past the third are ignored.
	for (size_t i = 0; i < std::min(chestsInventory.size(), data.victoryChestsInventory.size()); i++) {
		VictoryChestVO &slot = chestsInventory[i] = data.victoryChestsInventory[i].ToVictoryChestVO();
		slot.m_timeUnlockStarted = HwDate::Mend(slot.m_timeUnlockStarted);
		// Kind() is none for an empty slot too, so IsNotEmpty() keeps such slots from being
		// reported.
		if (slot.IsNotEmpty() && !slot.Kind()) {
			Globals::ReportError("A saved victory chest is of a kind that no longer exists: " + slot.m_chestPrefabName);
			slot.SetEmpty();
		}
	}
}

// Empty slots are written as well, so that a chest's place in the list is its slot's index on
// loading. The entries are appended, so the list must come in empty.
void OnSave(SaveData_PlayerData &data) {
	for (const VictoryChestVO &chest : chestsInventory)
		data.victoryChestsInventory.push_back(chest.ToSaveData());
}

} // namespace VictoryChestManager
