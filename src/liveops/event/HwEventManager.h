#pragma once

#include "engine/core/Routine.h"
#include "foundation/NotBuilt.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

class HwEventDefinition;
struct SaveData_Event;
struct SaveData_PlayerData;

// The one live event.
namespace HwEventManager {

// None before one has loaded.
extern std::shared_ptr<HwEventDefinition> eventDefinition;
// The player's way through every event they have seen.
extern std::vector<std::shared_ptr<SaveData_Event>> userEventData;

// The variant keys of the event and of its data. Each is empty when there is none.
struct VyrVariantInfo {
	std::string eventVariant;
	std::string dataVariant;
};
inline VyrVariantInfo GetVariantInfo() {
	NotBuilt("live event");
	return {};
}

// There is no event to load yet.
inline bool ShouldTryLoadEvent() {
	NotBuilt("live event");
	return false;
}
inline bool IsEventLoadedWithError() {
	NotBuilt("live event");
	return false;
}
inline void Init() {
	NotBuilt("live event");
}
inline void LoadEvent() {
	NotBuilt("live event");
}

// Each says yes once, and marks its dialog as shown. So far only a test makes one due.
inline bool isTeaserDue = false;
inline bool isPromoDue = false;
inline bool ShouldShowEventTeaser() {
	NotBuilt("live event");
	return std::exchange(isTeaserDue, false);
}
inline bool ShouldShowEventPromo() {
	NotBuilt("live event");
	return std::exchange(isPromoDue, false);
}

// Asks the server for the event again.
engine::Routine WaitAndFetchEventData();

bool IsPlayerInEventLevelAndEventIsPlayable(const std::string &levelId);
bool HasEventBeenStarted(const HwEventDefinition &definition);
// Marks the event as started, and saves the player.
void AddLevelToStartedList(const HwEventDefinition &definition);
// Shows the player's points and the next prize in the event's bar.
inline void RefreshEventUI() {
	NotBuilt("live event");
}

// The record of an event that the player has started and that isn't over, or none.
std::shared_ptr<SaveData_Event> GetEventUnderWay();
// None without an event.
std::shared_ptr<SaveData_Event> GetEventSaveDataForCurrentEvent();
// Adds points that were earned at that place, and names the prizes that they win.
std::vector<std::string> RecieveEventCurrency(int points, float x, float y);

void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);
void OnDragonPowerChanged(int previous, int current);

} // namespace HwEventManager
