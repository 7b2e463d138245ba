// The chests go into the player's save, and come back from it.
#include "liveops/retention/VictoryChestManager.h"
#include "save/records/SaveData_PlayerData.h"

SaveData_VictoryChest VictoryChestVO::ToSaveData() const {
	return {m_chestPrefabName, m_timeUnlockStarted.FileTime(), m_hasStartedUnlocking};
}

namespace VictoryChestManager {

void OnLoad(const SaveData_PlayerData &data) {
	for (size_t i = 0; i < std::min(chestsInventory.size(), data.victoryChestsInventory.size()); i++)
		chestsInventory[i] = data.victoryChestsInventory[i].ToVictoryChestVO();
}

void OnSave(SaveData_PlayerData &data) {
	for (const VictoryChestVO &chest : chestsInventory)
		data.victoryChestsInventory.push_back(chest.ToSaveData());
}

} // namespace VictoryChestManager
