#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/text/EnumNames.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class DrawnObject;
class HwEventDefinition;
class MatchObjectDefinition;
enum class GameActionTypeID;
struct HwEventProgress;
struct HwLiveEventResponse;
struct SaveData_Event;
struct SaveData_PlayerData;

enum class EventFetchStatus { NotInitialized, InProgress, Success, Error, BundleFailed };
ENUM_NAMES(EventFetchStatus, NotInitialized, InProgress, Success, Error, BundleFailed)

// The one live event. The manager fetches it, keeps the player's record of every event, says which of its popups are
// due, turns what the player does into points and pays the prizes. A reload replaces the records, so look one up when
// it is needed, and don't keep it.
namespace HwEventManager {

// None before one has been accepted. The next one replaces it, and a finished one stays until then.
extern std::shared_ptr<HwEventDefinition> eventDefinition;
extern EventFetchStatus eventFetchStatus;
// The player's way through every event they have seen.
extern std::vector<std::shared_ptr<SaveData_Event>> userEventData;

// Fetching.

void Init();
// Starts a fetch, unless one is under way.
void LoadEvent();
void LoadEventFromVyr();
void OnEventSuccess(HwLiveEventResponse response);
void OnEventError(std::string_view error);
void SetEventFetchStatus(EventFetchStatus status);
// Asks for a new event after a resume, at most once in half an hour.
engine::Routine WaitAndFetchEventData();

inline bool IsEventLoaded() {
	return eventFetchStatus == EventFetchStatus::Success;
}
inline bool IsEventLoadInProgress() {
	return eventFetchStatus == EventFetchStatus::InProgress;
}
inline bool IsEventLoadedWithError() {
	return eventFetchStatus == EventFetchStatus::Error || eventFetchStatus == EventFetchStatus::BundleFailed;
}
inline bool ShouldTryLoadEvent() {
	return eventFetchStatus == EventFetchStatus::NotInitialized;
}
bool ShouldTryFetchNewEvent();
inline std::shared_ptr<HwEventDefinition> GetCurrentEvent() {
	return eventDefinition;
}
// False at the very second of its end.
bool IsEventOver(const HwLiveEventResponse &response);

// The variant keys of the event and of its data. Each is empty when there is none.
struct VyrVariantInfo {
	std::string eventVariant;
	std::string dataVariant;
};
VyrVariantInfo GetVariantInfo();
const char *GetPlatform();
void LogAdhoc(std::string_view message);

// The player's records. What sets a flag saves the player.

void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);
// Makes the event's record, or brings it up to date when the event's end has moved.
void SaveEventData(const HwEventDefinition &definition);
// The player's records are others now. Where they have none for the current event, they get the one that was running,
// or else a new one.
void OnPlayerReloaded(std::shared_ptr<SaveData_Event> running);
std::shared_ptr<SaveData_Event> GetEventSaveData(const HwEventDefinition &definition);
// None without an event.
std::shared_ptr<SaveData_Event> GetEventSaveDataForCurrentEvent();
// The record of an event that the player has started and that hasn't ended, or none.
std::shared_ptr<SaveData_Event> GetEventUnderWay();
bool AreAnyEventsUnderway();
// The player's points; 0 without a record.
int GetCurrentEventCurrency();

bool HasEventBeenStarted(const HwEventDefinition &definition);
void AddLevelToStartedList(const HwEventDefinition &definition);
bool HasEventBeenTeased(const HwEventDefinition &definition);
void SetLevelToTeaserShown(const HwEventDefinition &definition);
bool HasEventStartPromoBeenShown(const HwEventDefinition &definition);
void SetEventStartPromoShown(const HwEventDefinition &definition);
// Whether the final mission's popup was ever shown, in any event. Nothing sets it back.
bool RewardPopupAutoShown();
void SetRewardPopupAutoShown(bool shown);

// Who may see and play it.

bool CanSeeEventPopup();
bool AreEventsUnlockedForPlayer();
bool DoesCurrentAndActiveEventExist();
// False also on an island that was entered for an earlier event.
bool IsPlayerInEventLevelAndEventIsPlayable(const std::string &levelId);
// Each says yes once, and marks its dialog as shown.
bool ShouldShowEventTeaser();
bool ShouldShowEventPromo();
// The record of an ended event for which that popup is due, or none. The popup marks itself as seen. All prizes of such
// a record are known kinds, and it has a threshold for each.
std::shared_ptr<SaveData_Event> ShouldShowUpSellPopup();
std::shared_ptr<SaveData_Event> ShouldShowEventDoublePopup();

// Playing it.

// Sets out for the event's level, while the event is live.
void EnterEvent();
// A level is about to be built. An island starts afresh for an event that the player hasn't started.
void OnEnterLevel(const std::string &levelId);
// Deletes the save and the goal progress of the current event's level, unless that is a home area or an ordinary level.
void ClearIsland();
// Whether the island that is open was entered for another event than the current one. Nothing there counts.
bool IsIslandOutdated();
// Whether the current event's level is open, and what is done there counts.
bool IsBeingPlayed();
// Whether what falls on that event's island now can still be used there. What can't belongs into the camp.
bool IsIslandAtHand(const HwEventDefinition &event);
// Refuses a sale on an island whose event is at its end, for what is bought there would be lost with it. True once the
// player has been told so, and false where things can be sold.
bool RefusesSale();
void OnGameAction(GameActionTypeID action, engine::Ref<DrawnObject> target, int count);
// The points for one step of a combo.
int GetActionRewardValue(GameActionTypeID action, int step);
// The points for one action on an object of that kind.
int GetActionRewardValue(GameActionTypeID action, const MatchObjectDefinition &definition);
// Adds points that were earned at that place, pays the prizes that they win, and names those.
std::vector<std::string> RecieveEventCurrency(int points, float x, float y);
// Adds points that were bought or given to those of that event, and stores their prizes at once. In the camp those fall
// near the middle of the screen.
void GrantEventCurrency(const HwEventDefinition &event, int points);
// Stores the prizes of this frame in one write with the points and the board. It runs at the end of the frame, for what
// has earned the points may still stand on the board when they are paid.
void StorePrizes();
// Adds the prizes that were won away from the camp to the bring-home rewards. No save has the points without them.
void SendPrizesHome();
// A goal of the level that is open was completed. The last one of an event's island pays the final mission at the end
// of the frame.
void OnGoalCompleted();
// Pays the final mission's rewards, once in an event, and shows them on the island.
bool TryGiveEndMissionReward();
void OnDragonPowerChanged(int previous, int current);

// Showing it.

// Shows the player's points and the next prize in the event's bar.
void RefreshEventUI();
void RefreshEventUI(const HwEventProgress &progress);
// Runs the bar from one total to another, unless another event has come since.
void ShowIncrease(const HwEventDefinition &event, int pointsBefore, int pointsAfter);
// Lets the prizes sparkle that have fallen in the camp since the last call.
void HighlightReceivedRewards();
void PlayMeterGainedProgressAudio();

} // namespace HwEventManager
