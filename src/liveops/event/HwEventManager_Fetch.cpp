// An event is fetched, read and accepted; then its pictures and its bundles are loaded.

#include "ads_crm/offers/CRMImageDownloader.h"
#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/IABTestService.h"
#include "economy/CampDelivery.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelDataManager.h"
#include "level/goals/GameActionHandler.h"
#include "liveops/event/HwEventApi.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "platform/Deployment.h"

#include <algorithm>

namespace HwEventManager {

namespace {

constexpr const char *MAIN_EXPERIMENT = "qd_main_event";
constexpr const char *CLIENT_ID = "3";

struct Picture {
	std::string (HwEventDefinition::*path)() const;
	void (HwEventDefinition::*set)(engine::Ref<engine::Texture>);
};

constexpr Picture PICTURES[] = {
	{&HwEventDefinition::GetEventTeaserPath, &HwEventDefinition::SetEventTeaserTexture},
	{&HwEventDefinition::GetEventButtonIconPath, &HwEventDefinition::SetEventButtonIconTexture},
	{&HwEventDefinition::GetEventCountdownIconPath, &HwEventDefinition::SetEventCountdownIconTexture},
};

// Neither is destroyed when the program ends, for the engine that their requests and textures need is gone by then.
auto &eventApi = *new std::unique_ptr<HwEventApi>;
auto &imageDownloader = *new std::unique_ptr<CRMImageDownloader>;
// How often an event that had ended was answered with a new fetch.
int retry = 0;

// Records the failure and sets the status. It leaves eventDefinition as it is, so an earlier event
// may remain in place beside the Error status.
void Refuse(const std::exception &failure) {
	engine::Log::Error(std::string("Failed to parse event data from server: ") + failure.what());
	Globals::RecordException(failure);
	SetEventFetchStatus(EventFetchStatus::Error);
}

void OnEventData(const std::string &json) {
	if (json.empty())
		return OnEventError("There is no event.");
	HwLiveEventResponse response;
	try {
		response = HwLiveEventResponse::FromJson(json);
	} catch (const std::exception &failure) {
		return Refuse(failure);
	}
	OnEventSuccess(std::move(response));
}

// Sums how many things the items would give. The two currencies are counted by
// CountCurrencyRewards() with their own maps of kinds. A negative amount of anything else counts
// as 0, so it can't offset other items.
int64_t CountThings(const HwEventDefinition &event, const std::vector<HwEventRewardItem> &items) {
	int64_t count = 0;
	for (const HwEventRewardItem &item : items)
		count += item.IsSoftCurrency()
					 ? Currencies::CountCurrencyRewards(HwTimedEventOfferManager::GetKindsOfCoins(), item.Amount)
				 : item.IsEventCurrency()
					 ? Currencies::CountCurrencyRewards(event.GetCurrencyToPrefabNameDict(), item.Amount)
					 : std::max(item.Amount, 0);
	return count;
}

// Takes the worst case, in which all rewards of the pull are the entry with the largest quantity.
// Quantities of 2 and 5 with MaxRewards 3 give 5 * 3 = 15, plus the count for MaxResource. The
// 64-bit value keeps the product from overflowing an int.
int64_t CountThings(const HwEventDefinition &event, const LiveEventGachaTierRO &pull) {
	int64_t most = 0;
	for (const LiveEventGachaEntryRO &entry : pull.Items)
		most = std::max<int64_t>(most, entry.Quantity);
	return most * pull.MaxRewards +
		   Currencies::CountCurrencyRewards(event.GetCurrencyToPrefabNameDict(), pull.MaxResource);
}

void CheckNumbers(const HwEventDefinition &event) {
	// The largest single gift counts, not the sum: final mission, offer and each gacha pull are
	// measured apart. Missing offer items count as an empty list, and a total equal to the limit
	// still passes.
	int64_t most = std::max(CountThings(event, event.GetFinalMissionRewards()),
							CountThings(event, event.GetEventOfferItems().value_or(std::vector<HwEventRewardItem>())));
	if (std::shared_ptr<LiveEventGachaRO> gacha = event.liveEventResponse.GachaData)
		for (const LiveEventGachaTierRO &pull : gacha->GachaTierMap.Values())
			most = std::max(most, CountThings(event, pull));
	if (most > MOST_THINGS_AT_ONCE)
		throw engine::Exception(engine::Format("it would give {0} things at once", most));
}

// All that can refuse the event comes first, so that one which is refused replaces nothing.
void Accept(HwLiveEventResponse response) {
	auto event = std::make_shared<HwEventDefinition>(std::move(response));
	if (!LevelDataManager::LevelData.ContainsKey(event->GetLevelId()))
		throw engine::Exception("there is no level " + event->GetLevelId());
	CheckNumbers(*event);
	// From here on the event is current, though its status isn't Success yet. What needs the
	// bundles has to ask IsEventLoaded() as well.
	eventDefinition = event;
	HwGachaManager::gachaUnlockPeriod = event->gachaUnlockPeriod;
	HwGachaManager::gachaDefinition = event->liveEventResponse.GachaData;
	HwTimedEventOfferManager::LoadTimedOffer(event);
	SaveEventData(*event);
}

void LoadPictures(const std::shared_ptr<HwEventDefinition> &event) {
	imageDownloader = std::make_unique<CRMImageDownloader>(*HwServices::GetDB());
	// The callback holds the event itself rather than reading eventDefinition, so a late picture
	// goes to the event it was asked for and not to a successor. A picture without an address is
	// skipped, and its texture stays empty.
	for (const Picture &picture : PICTURES)
		if (std::string path = (*event.*picture.path)(); !path.empty())
			imageDownloader->GetImage(
				path, [event, set = picture.set](engine::Ref<engine::Texture> image) { (*event.*set)(image); });
}

void OnBundlesLoaded(const std::string &error) {
	if (!error.empty()) {
		SetEventFetchStatus(EventFetchStatus::BundleFailed);
		Globals::RecordException("EventBundlesFail", "Failed to load event data: " + error);
		engine::Log::Error("Failed to load event data: " + error);
		return;
	}
	// Loaded bundles aren't enough: one tier whose prefab is missing fails the event, so Success
	// here also means that a prefab was found for each tier.
	for (const HwEventRewardTier &tier : eventDefinition->GetRewardTiers())
		if (!PrefabDB::PrefabExists(tier.rewardId)) {
			Globals::RecordException("MissingEventRewardPrefab", "Missing event reward prefab: " + tier.rewardId);
			return SetEventFetchStatus(EventFetchStatus::BundleFailed);
		}
	SetEventFetchStatus(EventFetchStatus::Success);
	Globals::RecordLog("Loaded all event asset bundles: " + eventDefinition->GetLevelId());
}

} // namespace

void Init() {
	// LoadEventFromVyr() calls this at every fetch. The early return keeps OnGameAction from being
	// added again, which would handle one action several times.
	if (eventApi)
		return;
	auto client = std::make_shared<OlvetVYRAdapter>(Deployment::Get().parent_firm.app_id, CLIENT_ID, "",
													OlvetVYRAdapterConsts::API::HTTP_TIMEOUT);
	eventApi = std::make_unique<HwEventApi>(client, *HwServices::GetRUVService(), MAIN_EXPERIMENT);
	GameActionHandler::OnAction.Add(&OnGameAction);
}

bool ShouldTryFetchNewEvent() {
	// While an event is loaded, or a fetch runs beside an earlier one, the answer is yes only if
	// the event at hand is finished. After an error or without an event it is yes at once; during
	// a first fetch too, but LoadEvent() then does nothing.
	if (eventDefinition && (IsEventLoaded() || IsEventLoadInProgress()))
		return eventDefinition->GetEventState() == HwEventDefinition::EventState::Finished;
	return true;
}

void LoadEvent() {
	if (IsEventLoadInProgress())
		return;
	SetEventFetchStatus(EventFetchStatus::InProgress);
	LoadEventFromVyr();
}

void LoadEventFromVyr() {
	Init();
	VYRAttributes attributes{{"request.client.appversion", VYRValue(AppSettings::version())},
							 {"request.custom.platform", VYRValue(GetPlatform())}};
	IABTestService &tests = *HwServices::GetABTestService();
	if (std::shared_ptr<const ABTestInstanceData> test = tests.GetRegisteredTest(); test && tests.IsInABTest()) {
		attributes["request.custom.abtest.key"] = VYRValue(test->TestKey);
		attributes["request.custom.abtest.variant"] = VYRValue(test->VariantKey);
	}
	eventApi->RequestEvent(std::move(attributes), &OnEventData);
}

bool IsEventOver(const HwLiveEventResponse &response) {
	return HwServices::GetTimerService()->UtcNow().UnixSeconds() > double(response.EndDateTimestamp);
}

void OnEventSuccess(HwLiveEventResponse response) {
	// The stored key may be that of an earlier event. If the main experiment names an ended one too, that one counts.
	if (IsEventOver(response) && retry < 1) {
		// Allows a single retry: an ended event takes retry from 0 to 1 and starts a fetch. If
		// that answer has ended as well, the test fails, the event goes on to Accept() and retry
		// returns to 0.
		retry = 1;
		// LoadEvent() does nothing while the status is InProgress, so without this change the
		// retry would be dropped.
		SetEventFetchStatus(EventFetchStatus::Error);
		// Without this the new request could use the stored key again and bring back the same
		// ended event.
		eventApi->ClearCache();
		return LoadEvent();
	}
	retry = 0;
	try {
		Accept(std::move(response));
	} catch (const std::exception &failure) {
		return Refuse(failure);
	}
	// The pictures don't hold the event up: its status depends on the bundles and prefabs, and
	// ShouldShowEventTeaser() checks for its texture itself.
	LoadPictures(eventDefinition);
	Level::LoadAllRequiredAssetBundlesForLevel(eventDefinition->GetLevelId(), nullptr, nullptr,
											   [](const auto &, const std::string &error) { OnBundlesLoaded(error); });
}

// The fetch has already reported whatever was a fault.
void OnEventError(std::string_view) {
	SetEventFetchStatus(EventFetchStatus::Error);
}

// Changing eventFetchStatus through this function, not directly, keeps the key in the reports in
// step with it.
void SetEventFetchStatus(EventFetchStatus status) {
	eventFetchStatus = status;
	Globals::RecordKey("event_fetch_status", engine::EnumName(status));
}

VyrVariantInfo GetVariantInfo() {
	// eventApi holds nothing until Init() has run, and both keys are empty then.
	return eventApi ? VyrVariantInfo{eventApi->eventVariantKey(), eventApi->dataVariantKey()} : VyrVariantInfo();
}

const char *GetPlatform() {
	return "android";
}

void LogAdhoc(std::string_view message) {
	engine::Log::Info(engine::Format("({0}) [Event] {1}", float(engine::Clock::Now()), message));
}

} // namespace HwEventManager
