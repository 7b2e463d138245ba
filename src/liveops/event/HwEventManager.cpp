// The player's records of the events, and what those let them see.

#include "liveops/event/HwEventManager.h"

#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/DialogClosers.h"

#include <algorithm>

std::shared_ptr<HwEventDefinition> HwEventManager::eventDefinition;
EventFetchStatus HwEventManager::eventFetchStatus = EventFetchStatus::NotInitialized;
std::vector<std::shared_ptr<SaveData_Event>> HwEventManager::userEventData;

namespace HwEventManager {

namespace {

using EventState = HwEventDefinition::EventState;
using Record = std::shared_ptr<SaveData_Event>;
using Flag = bool SaveData_Event::*;

constexpr const char *FINAL_REWARD_SHOWN = "FINAL_EVENT_REWARD_SHOWN";
constexpr int DRAGON_POWER_FOR_POPUPS = 7;
constexpr size_t TIERS_FOR_LAST_OFFERS = 4;

void SavePlayer() {
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

bool HasFlag(const HwEventDefinition &definition, Flag flag) {
	Record saved = GetEventSaveData(definition);
	return saved && (*saved).*flag;
}

// Without a record nothing is set and nothing saved. The flag lands in the shared record of
// userEventData, which OnSave() hands to the save.
void SetFlag(const HwEventDefinition &definition, Flag flag) {
	if (Record saved = GetEventSaveData(definition)) {
		(*saved).*flag = true;
		SavePlayer();
	}
}

// The order matters: DoesCurrentAndActiveEventExist() has found eventDefinition set before the
// last test reads it. IsEventLoaded() holds dialogs back until the bundles are there, as an
// accepted event is current before that.
bool MayAnnounce(EventState state) {
	return IsEventLoaded() && DoesCurrentAndActiveEventExist() && !ModalDialogCounter::AreAnyPopupsShowing() &&
		   eventDefinition->GetEventState() == state;
}

// Counts the thresholds up to the first that lies above the points, which takes for granted that
// they don't fall. With 10, 20 and 30, a progress of 20 gives 2; with 30 or more the result is the
// size of the list.
size_t TiersReached(const SaveData_Event &saved) {
	const std::vector<int> &thresholds = saved.m_rewardProgressThresholds;
	return size_t(std::ranges::find_if(thresholds, [&](int points) { return points > saved.m_eventProgress; }) -
				  thresholds.begin());
}

// A record may be older than this version of the game.
bool CanShowPrizes(const SaveData_Event &saved) {
	auto gone = std::ranges::find_if(saved.m_rewardIds, [](const std::string &kind) {
		return !MatchObjectDefinition::Definitions.ContainsKey(kind);
	});
	if (gone != saved.m_rewardIds.end())
		Globals::ReportError("The prize " + *gone + " of the event " + saved.m_eventId + " is no known kind.");
	else if (saved.m_rewardIds.size() != saved.m_rewardProgressThresholds.size())
		Globals::ReportError("The record of the event " + saved.m_eventId + " lacks a prize or a threshold.");
	else
		return true;
	return false;
}

// Records that don't qualify are marked as seen, and never looked at again.
Record DueForLastOffer(Flag isSeen, bool needsOpenTier) {
	// No record is judged while isDirty() holds, for the mark set below is lasting and rests on
	// whether the event is over.
	if (HwServices::GetTimerService()->isDirty())
		return nullptr;
	// The points of an offer that is being paid for may win what the last offers would sell.
	std::shared_ptr<HwEventDefinition> ordered = HwTimedEventOfferManager::GetPendingPurchaseEvent();
	for (const Record &saved : userEventData) {
		// These are passed over without a mark, so a running event or one with a pending purchase
		// is judged again at a later call.
		if (saved->m_rewardIds.empty() || (*saved).*isSeen || !saved->IsEventOver() ||
			(ordered && ordered->GetID() == saved->m_eventId))
			continue;
		size_t reached = TiersReached(*saved);
		bool hasOpenTier = reached < saved->m_rewardProgressThresholds.size();
		// With six tiers, 5 reached qualifies for both offers, 6 only where no open tier is
		// needed, and 3 for neither. A record that is returned keeps its flag unset, so it can
		// come up again until the popup marks it.
		if (reached >= TIERS_FOR_LAST_OFFERS && (hasOpenTier || !needsOpenTier) && CanShowPrizes(*saved))
			return saved;
		(*saved).*isSeen = true;
		SavePlayer();
	}
	return nullptr;
}

} // namespace

// ---- The records ----

// The records are shared: what changes in them is saved with the player.
void OnLoad(const SaveData_PlayerData &data) {
	userEventData = data.eventsData;
}

void OnSave(SaveData_PlayerData &data) {
	// This has to run before the records are handed over, or the save could hold the points
	// without the prizes that they have won.
	SendPrizesHome();
	data.eventsData = userEventData;
}

void SaveEventData(const HwEventDefinition &definition) {
	int64_t end = definition.liveEventResponse.EndDateTimestamp;
	Record saved = GetEventSaveData(definition);
	// The end stands for the whole event: as long as it is the same, changed tiers or names from
	// the server don't reach an existing record.
	if (saved && saved->m_timeOfEventEnd == end)
		return;
	if (!saved) {
		saved = userEventData.emplace_back(std::make_shared<SaveData_Event>());
		saved->m_eventId = definition.GetID();
	}
	// A record that is brought up to date keeps its points and flags, so the old points are then
	// measured against the new thresholds.
	saved->m_eventName = definition.GetEventName();
	saved->m_timeOfEventEnd = end;
	saved->m_rewardIds = definition.GetRewardsIds();
	saved->m_rewardProgressThresholds.clear();
	for (const HwEventRewardTier &tier : definition.GetRewardTiers())
		saved->m_rewardProgressThresholds.push_back(tier.scoreThreshold);
	saved->m_eventAtlasName = definition.GetEventAtlasName();
	saved->m_eventIconName = definition.GetEventButtonIconPath();
	SavePlayer();
}

void OnPlayerReloaded(Record running) {
	if (!eventDefinition)
		return;
	if (running && !GetEventSaveData(*eventDefinition)) {
		// This player has never seen the event, so their island is that of an earlier one.
		ClearIsland();
		userEventData.push_back(std::move(running));
		SavePlayer();
	}
	// Covers what is left: it makes a record if the list still has none for this event, and
	// adjusts one whose end has moved.
	SaveEventData(*eventDefinition);
}

Record GetEventSaveData(const HwEventDefinition &definition) {
	for (const Record &saved : userEventData)
		if (saved->m_eventId == definition.GetID())
			return saved;
	return nullptr;
}

Record GetEventSaveDataForCurrentEvent() {
	return eventDefinition ? GetEventSaveData(*eventDefinition) : nullptr;
}

Record GetEventUnderWay() {
	// The search goes over the player's records and doesn't need eventDefinition, so it also finds
	// a started event that isn't the current one. At the second of its end an event no longer
	// counts.
	for (const Record &saved : userEventData)
		if (saved->m_hasUserStartedEvent &&
			HwServices::GetTimerService()->UtcNow().UnixSeconds() < double(saved->m_timeOfEventEnd))
			return saved;
	return nullptr;
}

bool AreAnyEventsUnderway() {
	return GetEventUnderWay() != nullptr;
}

int GetCurrentEventCurrency() {
	Record saved = GetEventSaveDataForCurrentEvent();
	return saved ? saved->m_eventProgress : 0;
}

// ---- Their flags ----

bool HasEventBeenStarted(const HwEventDefinition &definition) {
	return HasFlag(definition, &SaveData_Event::m_hasUserStartedEvent);
}

void AddLevelToStartedList(const HwEventDefinition &definition) {
	if (Record saved = GetEventSaveData(definition))
		saved->m_hasUserStartedEvent = true;
	SavePlayer();
}

bool HasEventBeenTeased(const HwEventDefinition &definition) {
	return HasFlag(definition, &SaveData_Event::m_hasTeaserBeenShown);
}

void SetLevelToTeaserShown(const HwEventDefinition &definition) {
	SetFlag(definition, &SaveData_Event::m_hasTeaserBeenShown);
}

bool HasEventStartPromoBeenShown(const HwEventDefinition &definition) {
	// Starting the event counts as having seen its promo, so a player who is already in it isn't
	// invited afterwards.
	return HasEventBeenStarted(definition) || HasFlag(definition, &SaveData_Event::m_hasEventStartedBeenShown);
}

void SetEventStartPromoShown(const HwEventDefinition &definition) {
	SetFlag(definition, &SaveData_Event::m_hasEventStartedBeenShown);
}

bool RewardPopupAutoShown() {
	return HwServices::GetDB()->GetBool(FINAL_REWARD_SHOWN);
}

void SetRewardPopupAutoShown(bool shown) {
	// Passing false changes nothing, and once the flag is stored it isn't written again.
	if (shown && !RewardPopupAutoShown())
		HwServices::GetDB()->SetBool(FINAL_REWARD_SHOWN, true, true);
}

// ---- Gates ----

bool CanSeeEventPopup() {
	// A fixed bar for popups. AreEventsUnlockedForPlayer() goes by the event's own threshold,
	// which may be higher or lower.
	return DrawnObject::GetCampDragonPower() >= DRAGON_POWER_FOR_POPUPS;
}

bool AreEventsUnlockedForPlayer() {
	return eventDefinition && DrawnObject::GetCampDragonPower() >= eventDefinition->GetDragonPowerThreshold();
}

bool DoesCurrentAndActiveEventExist() {
	return CanSeeEventPopup() && !HwServices::GetTimerService()->isDirty() && eventDefinition &&
		   eventDefinition->GetEventState() != EventState::Finished;
}

bool IsPlayerInEventLevelAndEventIsPlayable(const std::string &levelId) {
	// IsEventLoaded() isn't implied by eventDefinition, which stays set during a new fetch and
	// after a failed one.
	return IsEventLoaded() && eventDefinition && !levelId.empty() && levelId == eventDefinition->GetLevelId() &&
		   !IsIslandOutdated() && AreEventsUnlockedForPlayer() && eventDefinition->GetEventState() == EventState::Live;
}

bool ShouldShowEventTeaser() {
	// While the picture is missing the teaser isn't marked as shown, so a later call can still say
	// yes once the download is done.
	if (!MayAnnounce(EventState::Countdown) || HasEventBeenTeased(*eventDefinition) ||
		!eventDefinition->GetEventTeaserTexture())
		return false;
	SetLevelToTeaserShown(*eventDefinition);
	HwAnalyticsHelper::SendEventFunnelEvent(eventDefinition->GetEventName(), "pre_event");
	return true;
}

bool ShouldShowEventPromo() {
	if (!MayAnnounce(EventState::Live) || HasEventStartPromoBeenShown(*eventDefinition))
		return false;
	SetEventStartPromoShown(*eventDefinition);
	return true;
}

Record ShouldShowUpSellPopup() {
	return DueForLastOffer(&SaveData_Event::m_hasUserSeenEventUpSellPopup, true);
}

Record ShouldShowEventDoublePopup() {
	return DueForLastOffer(&SaveData_Event::m_hasUserSeenDoubleOffer, false);
}

void OnDragonPowerChanged(int previous, int current) {
	// Drops in power, and changes while a level loads or away from a home area, ask for no offer.
	if (Game::GameState != GameStateID::LoadingLevel && current > previous && Game::InAHomeArea())
		HwCRMOfferHelper::RequestDragonPowerOffer();
}

} // namespace HwEventManager
