/*
 * Builds the tests' live event and brings it to the game in one of two ways. List puts it into the
 * answers of the loopback server, from which the game fetches it, and MakeCurrent hands it
 * straight to HwEventManager. EventJourney goes the first way: Prepare fills the server before the
 * base class starts the journey, and the constructor then waits for the fetch. Only after that
 * does it mark announcements as shown, raise the camp's power and travel to the place asked for.
 */
#include "support/services/LiveEvents.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Clock.h"
#include "foundation/text/HwJson.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GameActionTypeID.h"
#include "liveops/event/HwEventManager.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Retention.h"
#include "support/Dragons.h"

#include <stdexcept>

namespace {

// A level or step of 0 leaves the entry without that condition. Factors that apply together
// multiply: Times(3) and Times(4, 2) make 12 at level 2.
HweventActionRewardMultiplier Times(int factor, int level = 0, int step = 0) {
	HweventActionRewardMultiplier multiplier;
	multiplier.CurrencyMultiplier = factor;
	multiplier.Level = level;
	multiplier.ActionStep = step;
	return multiplier;
}

std::shared_ptr<LiveEventGachaRO> Gacha() {
	// The weights add up to 100, so each is a percentage: the egg comes once in 100 draws on
	// average. All four tiers share this list.
	const std::vector<LiveEventGachaEntryRO> draws = {
		{"Life_Orb_1_Root", 60, 1}, {"Event_Reeds_1", 39, 2}, {TestEvent::EGG, 1, 1}};
	auto gacha = std::make_shared<LiveEventGachaRO>();
	gacha->GachaTierMap.Set("small", {draws, "Event_GachaChest_1", 10, 62, 62, 5, 5});
	gacha->GachaTierMap.Set("medium", {draws, "Event_GachaChest_2", 30, 100, 100, 5, 5});
	gacha->GachaTierMap.Set("large", {draws, "Event_GachaChest_3", 60, 200, 300, 5, 5});
	gacha->GachaTierMap.Set("extra_large", {draws, "Event_GachaChest_4", 120, 400, 600, 5, 5});
	return gacha;
}

void Schedule(const std::vector<std::string> &names) {
	// These figures must agree with the constants in TestEvent: 72 hours are the 259200 seconds of
	// ROUND_SECONDS, and 15 minutes are the 900 seconds between COUNTDOWN and START.
	LoopbackServer::SetOffers("event_schedule", R"([{"Round Hours": 72, "Countdown Minutes": 15, "Events": )" +
													HwJson::Serialize(names) + "}]");
}

// Runs while the argument for the base class is built, so the offers are in place before the game
// can ask for them. Once names are listed, `data` goes unused.
Departure Prepare(const EventDeparture &departure) {
	if (departure.listed.empty())
		TestEvent::List(departure.data);
	else
		Schedule(departure.listed);
	std::optional<int64_t> time = departure.time;
	// A time that was asked for wins. Otherwise only a first life gets NOW, and a later one passes
	// on an empty time.
	if (!time && !Lives::LastMoment())
		time = TestEvent::NOW;
	return {
		.language = departure.language, .tips = false, .isDrawn = departure.isDrawn, .unixTime = time, .events = true};
}

} // namespace

HwLiveEventResponse TestEvent::Data() {
	HwLiveEventResponse data{
		.ID = "test",
		.Name = "test",
		.RewardData = LiveEventRewardRO(),
		.GachaData = Gacha(),
		.CurrencyToPrefabNameDict = {{1, LAMP_1}, {5, LAMP_5}, {25, LAMP_25}},
		.ExternalResources = {{"teaser", "/pictures/Glowmoth_Teaser.png"},
							  {"icon", "/pictures/Glowmoth_Icon.png"},
							  {"countdown_icon", "/pictures/Glowmoth_Countdown.png"}},
		.Localizations = {{"title", {{"en", "Lantern Night"}, {"zh-CN", "灯笼之夜"}, {"zh-TW", "燈籠之夜"}}}}};
	// Paired with PRIZES by index, so a prize added there needs a threshold here: 100 belongs to
	// Life_Orb_3_Root and 2000 to Event_MothTree_3.
	const int thresholds[] = {100, 250, 500, 900, 1400, 2000};
	for (size_t i = 0; i < PRIZES.size(); i++)
		data.RewardData->Tiers.push_back({thresholds[i], PRIZES[i]});
	data.CustomParameters = {
		.levelName = LEVEL,
		.gachaUnlockThreshold = 40,
		.eventAtlasName = "Event_Atlas_Glowmoth",
		.eventResourceId = LAMP_1,
		.eventResourceIconSpriteName = "UI_Event_MothLamp",
		.eventTimedOfferIconSpriteName = "UI_Event_Offer",
		.eventBackdropSpriteName = "Event_Backdrop_Night",
		.offerKey = "event_offer",
		.offerNotificationThreshold = 5,
		.offerItems = {{{.PrefabName = "EventCurrency", .Amount = 130, .isInEventLevel = true},
						{.PrefabName = EGG, .Amount = 2, .isInCamp = true, .isInEventLevel = true},
						{.PrefabName = "SoftCurrency", .Amount = 100, .isInCamp = true}}},
		.actionRewards = {{GameActionTypeID::Match5Groups, {Times(3), Times(4, 2)}}},
		.finalMissionRewards = {{.PrefabName = "Dreamflower_2", .Amount = 3, .ShowLevel = true, .isInCamp = true},
								{.PrefabName = "SoftCurrency", .Amount = 25, .isInCamp = true},
								{.PrefabName = "EventCurrency", .Amount = 40}}};
	return data;
}

HwLiveEventResponse TestEvent::DataForCamp() {
	HwLiveEventResponse data = Data();
	data.GachaData = nullptr;
	data.CurrencyToPrefabNameDict.clear();
	// This replaces the whole set of parameters. What isn't named here, such as the offer's items
	// or the final mission's rewards, falls back to its default instead of keeping the value from
	// Data. The reward tiers, pictures and texts do stay.
	data.CustomParameters = {.levelName = "Level_Home",
							 .shopUnlockThreshold = 0,
							 .offerKey = "event_offer",
							 .actionRewards = {{GameActionTypeID::Match5Groups, {Times(3), Times(4, 2)}},
											   {GameActionTypeID::MatchCombo, {Times(2), Times(5, 0, 3)}}},
							 .eventType = HwEventType::MergeCombo};
	return data;
}

void TestEvent::List(const HwLiveEventResponse &data) {
	LoopbackServer::SetOffers("event", R"([{"name": "test", "Data": )" + HwJson::Serialize(data) + "}]");
	// The schedule refers to the event by name, so this must be the "name" given in the line
	// above.
	Schedule({"test"});
}

void TestEvent::MakeCurrent(HwLiveEventResponse data, HwEventDefinition::EventState state) {
	constexpr int64_t HOUR = 3600;
	// The answer to the journey's own fetch would set the status back.
	Journey::Wait([] { return !HwEventManager::IsEventLoadInProgress(); });
	// Each phase lasts two hours, and the state's number says how many phase starts have passed,
	// which puts the present in the middle of a phase. For a state numbered 2, the teaser began 1
	// - 4 = -3 hours from now, the event began an hour ago and it ends in an hour. This relies on
	// the states being numbered from 0 in the order of time.
	data.TeaserStartDateTimestamp = int64_t(HwDate::UtcNow().UnixSeconds()) + HOUR - int(state) * 2 * HOUR;
	data.StartDateTimestamp = data.TeaserStartDateTimestamp + 2 * HOUR;
	data.EndDateTimestamp = data.StartDateTimestamp + 2 * HOUR;
	// No dragon power is then asked of the player. The data must come with custom parameters.
	data.CustomParameters->dragonPowerThreshold = 0;
	// The data is moved away here, so its times have to be set before, and saving reads the
	// finished definition.
	HwEventManager::eventDefinition = std::make_shared<HwEventDefinition>(std::move(data));
	HwEventManager::SaveEventData(*HwEventManager::eventDefinition);
	HwEventManager::SetEventFetchStatus(EventFetchStatus::Success);
}

std::shared_ptr<SaveData_Event> TestEvent::Record() {
	std::shared_ptr<SaveData_Event> record = HwEventManager::GetEventSaveDataForCurrentEvent();
	if (!record)
		throw std::runtime_error("The player has no record of the current event");
	return record;
}

std::vector<std::string> TestEvent::WaitingForCamp() {
	std::vector<std::string> kinds;
	// A player without such a record gets an empty list.
	if (std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData())
		for (const auto &object : rewards->m_drawnObjectsData)
			kinds.push_back(object->m_prefabName);
	return kinds;
}

EventJourney::EventJourney(const EventDeparture &departure) : Journey(Prepare(departure)) {
	WaitForFetch();
	// The definition is null when the fetch brought no event, and then there is nothing to mark.
	if (!departure.announcements && HwEventManager::eventDefinition) {
		HwEventManager::SetLevelToTeaserShown(*HwEventManager::eventDefinition);
		HwEventManager::SetEventStartPromoShown(*HwEventManager::eventDefinition);
	}
	// A later life whose camp is already strong enough skips the visit to the camp.
	if (DrawnObject::GetCampDragonPower() < departure.dragonPower) {
		LevelData &first = *LevelDataManager::Get("Level_Start_1");
		// A greater number of wins from an earlier life is kept.
		first.TimesWon = std::max(first.TimesWon, 1);
		HwSaveLoad::SaveLevelStats(first.GetSaveDataObject(), first.LevelID);
		Enter("Level_Home");
		RaiseCampPowerTo(departure.dragonPower);
		LeaveForMap();
	}
	// The map is no level, so it is reached by leaving one and not through Enter.
	if (departure.place == "map" && Place() != "map")
		LeaveForMap();
	else if (!departure.place.empty() && departure.place != Place())
		Enter(departure.place);
}

void EventJourney::WaitForFetch() {
	// Looking only for a load in progress would end the wait before a fetch that is still due has
	// begun. The timer service counts as dirty until it has its time.
	bool hasEnded = Wait([] {
		return !HwEventManager::ShouldTryLoadEvent() && !HwEventManager::IsEventLoadInProgress() &&
			   !HwServices::GetTimerService()->isDirty();
	});
	if (!hasEnded)
		throw std::runtime_error("The fetch of the event doesn't end");
	AwaitReplies();
}

void EventJourney::SkipTo(int64_t time) {
	// The first jump waits for what is on its way, and the second lands on the very tick.
	SkipTime(double(time) - HwDate::UtcNow().UnixSeconds());
	engine::Clock::SetUtcTicks(HwDate::FromUnixTime(time).Ticks());
}

void EventJourney::RaiseCampPowerTo(int dragonPower) {
	// Goes from the first kind to the last and fills the gap greedily. If the powers were 9, 3 and
	// 1, a gap of 25 would take two, two and one. Each power must be above zero, or the inner loop
	// wouldn't end.
	for (const char *kind : {"Dragon_Crimson_3_Root", "Dragon_Crimson_2_Root", HATCHLING}) {
		int power = MatchObjectDefinition::Definitions[kind]->DragonPower;
		// The total is read once for each kind and then counted down by hand. The frames after the
		// loop come before the next kind reads it anew.
		for (int missing = dragonPower - DrawnObject::TotalDragonPower; missing >= power; missing -= power)
			Hatch(kind);
		Run(2 * FRAME);
	}
	// This also catches a camp that was above the wanted power from the start, as dragons are only
	// ever added.
	if (DrawnObject::TotalDragonPower != dragonPower)
		throw std::runtime_error("The camp has a dragon power of " + std::to_string(DrawnObject::TotalDragonPower));
}
