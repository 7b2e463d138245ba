#include "liveops/event/HwEventManager.h"

#include "foundation/NotBuilt.h"
#include "liveops/event/HwEventDefinition.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Retention.h"

std::shared_ptr<HwEventDefinition> HwEventManager::eventDefinition;
std::vector<std::shared_ptr<SaveData_Event>> HwEventManager::userEventData;

namespace HwEventManager {

engine::Routine WaitAndFetchEventData() {
	NotBuilt("live event");
	co_return;
}

bool IsPlayerInEventLevelAndEventIsPlayable(const std::string &levelId) {
	NotBuilt("live event"); // The load must have succeeded, and events must be unlocked for the player.
	return eventDefinition && !levelId.empty() && levelId == eventDefinition->GetLevelId() &&
		   eventDefinition->GetEventState() == HwEventDefinition::EventState::Live;
}

bool HasEventBeenStarted(const HwEventDefinition &definition) {
	NotBuilt("live event"); // The record is that of this definition.
	std::shared_ptr<SaveData_Event> saved = GetEventSaveDataForCurrentEvent();
	return saved && saved->m_hasUserStartedEvent;
}

void AddLevelToStartedList(const HwEventDefinition &definition) {
	NotBuilt("live event"); // The record is that of this definition, and the player is saved.
	if (std::shared_ptr<SaveData_Event> saved = GetEventSaveDataForCurrentEvent())
		saved->m_hasUserStartedEvent = true;
}

std::shared_ptr<SaveData_Event> GetEventUnderWay() {
	for (const std::shared_ptr<SaveData_Event> &saved : userEventData)
		if (saved->m_hasUserStartedEvent && !saved->IsEventOver())
			return saved;
	return nullptr;
}

std::shared_ptr<SaveData_Event> GetEventSaveDataForCurrentEvent() {
	NotBuilt("live event"); // The record is found by the event's id.
	return eventDefinition && !userEventData.empty() ? userEventData.back() : nullptr;
}

std::vector<std::string> RecieveEventCurrency(int points, float x, float y) {
	NotBuilt("live event"); // Prizes, and the end of the last tier.
	if (std::shared_ptr<SaveData_Event> saved = GetEventSaveDataForCurrentEvent())
		saved->m_eventProgress += points;
	return {};
}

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
