#include "liveops/event/HwEventManager.h"

#include "save/records/SaveData_PlayerData.h"

namespace HwEventManager {

// The records are shared: what changes in them is saved with the player.
void OnLoad(const SaveData_PlayerData &data) {
	userEventData = data.eventsData;
}

void OnSave(SaveData_PlayerData &data) {
	data.eventsData = userEventData;
}

// Dragon power counts in no event yet.
void OnDragonPowerChanged(int previous, int current) {}

} // namespace HwEventManager
