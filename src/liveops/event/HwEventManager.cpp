#include "liveops/event/HwEventManager.h"

#include "foundation/NotBuilt.h"
#include "save/records/SaveData_PlayerData.h"

std::shared_ptr<HwEventDefinition> HwEventManager::eventDefinition;
std::vector<std::shared_ptr<SaveData_Event>> HwEventManager::userEventData;

namespace HwEventManager {

// The records are shared: what changes in them is saved with the player.
void OnLoad(const SaveData_PlayerData &data) {
	userEventData = data.eventsData;
}

void OnSave(SaveData_PlayerData &data) {
	data.eventsData = userEventData;
}

// Dragon power counts in no event yet.
void OnDragonPowerChanged(int previous, int current) {
	NotBuilt("live event");
}

} // namespace HwEventManager
