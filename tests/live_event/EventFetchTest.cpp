// How an event reaches the game, and what comes of answers that are no use.

#include "EventRules.h"
#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "engine/text/Json.h"
#include "foundation/text/HwJson.h"
#include "level/Level.h"
#include "liveops/event/HwEventApi.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "platform/local/LoopbackServer.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "support/DatabaseWrites.h"
#include "support/LateBundles.h"

#include <nlohmann/json.hpp>

using namespace testing;
using namespace TestEvent;
using engine::Json;
using Status = EventFetchStatus;

namespace {

// A fetch takes two steps. The answer to this experiment names the key of the event, such as
// qd_event_test_6944, and a second request with that key as its experiment brings the event's
// data. A key remembered from before is asked first, without this step.
constexpr const char *MAIN = "qd_main_event";

// The requests for events since the last question. The offers ask the same service.
std::vector<Json> TakeRequests() {
	std::vector<Json> requests;
	for (const std::string &body : ArrivedAt("parent_firm"))
		if (body.find(MAIN) != body.npos || body.find("qd_event_") != body.npos)
			requests.push_back(engine::ReadJson(body));
	ForgetArrivals();
	return requests;
}

Texts TakeExperiments() {
	Texts experiments;
	for (const Json &request : TakeRequests())
		experiments.push_back(request["assignments"][0]["experiment"]);
	return experiments;
}

void Fetch() {
	HwEventManager::LoadEvent();
	EventJourney::WaitForFetch();
}

// Fixes what the service says to the next request for this experiment. It serves one request,
// after which the usual answer returns. The experiment's name goes into the assignment, so that
// the answer matches its request.
void AnswerNext(const std::string &experiment, Json assignment) {
	assignment["experiment"] = experiment;
	LoopbackServer::FixAnswer("parent_firm", experiment, Json{{"data", {assignment}}}.dump());
}

// Another event, as its text would come, with a change laid over it.
std::string OtherEvent(const char *change) {
	Json data = engine::ReadJson(HwJson::Serialize(Data()));
	// This event has its own ID and a single offer, while the journey's own has three. The number
	// of current offers therefore tells which of the two is in place.
	data.update({{"ID", "other"}, {"StartDateTimestamp", START}, {"EndDateTimestamp", END}});
	data["CustomParameters"]["offerItems"] = Json::array({{{"PrefabName", EGG}}});
	// Objects are merged key by key, null removes a key, and an array replaces the old one whole.
	// A change of {"ID": null} thus yields an event without an ID.
	data.merge_patch(engine::ReadJson(change));
	return data.dump();
}

void FetchData(const std::string &text) {
	AnswerNext("qd_event_test_6944", {{"variant", "default"}, {"variables", {{"data", text}}}});
	Fetch();
}

const EventDeparture JUST_FETCH{.place = "", .dragonPower = 0};

} // namespace

TEST(EventFetch, TheListedEventRunsInEveryRoundAndItsKeyIsRemembered) {
	// Each call is one start of the game, and finds what the start before it has stored. The
	// expected experiments show whether the remembered key was enough.
	auto start = [](int64_t time, const Texts &experiments, const std::string &id) {
		Live([&] {
			Spy &spy = Spy::Hire();
			EventJourney journey({.place = "", .listed = {"glowmoth"}, .dragonPower = 0, .time = time});
			EXPECT_EQ(TakeExperiments(), experiments);
			ASSERT_TRUE(HwEventManager::IsEventLoaded());
			const HwEventDefinition &event = *HwEventManager::eventDefinition;
			EXPECT_EQ(event.GetID(), id);
			EXPECT_EQ(event.EventName(), "Glowmoth Isle");
			EXPECT_TRUE(event.GetEventTeaserTexture() && event.GetEventButtonIconTexture() &&
						event.GetEventCountdownIconTexture());
			EXPECT_EQ(event.GetEventState(), HwEventDefinition::EventState::Live);
			if (time == NOW) {
				// A round takes three days, 259,200 seconds. Round 6944 begins at 6944 * 259,200 =
				// 1,799,884,800, its event starts 900 seconds later, and it ends at 6945 * 259,200
				// = 1,800,144,000.
				EXPECT_EQ(event.eventStart.UnixSeconds(), 1'799'885'700);
				EXPECT_EQ(event.eventEnd.UnixSeconds(), 1'800'144'000);
				EXPECT_NEAR(event.GetTimeUntilEventEnds().TotalHours(), 40, 0.01);
			}
			journey.LeaveForMap();
			EXPECT_THAT(TakeExperiments(), IsEmpty());
			HwAnalyticsHelper::SendUIEvent("event", "event_info");
			EXPECT_EQ(spy.heard.back().second.Values("vyr_event_main_var vyr_event_data_var"), "rounds default");
			EXPECT_THAT(journey.Reports(), IsEmpty());
		});
	};
	start(NOW, {MAIN, "qd_event_glowmoth_6944"}, "glowmoth_6944");
	start(NOW, {"qd_event_glowmoth_6944"}, "glowmoth_6944");
	// One round later the remembered event is over, so its key is asked in vain, then the list,
	// then the new key.
	start(NOW + ROUND_SECONDS, {"qd_event_glowmoth_6944", MAIN, "qd_event_glowmoth_6945"}, "glowmoth_6945");
	// 3653 days make about 1217.7 rounds. Counted from 6944.4, where NOW lies, that is 8162.1, so
	// round 8162 is running.
	start(NOW + 3653 * 86400, {"qd_event_glowmoth_6945", MAIN, "qd_event_glowmoth_8162"}, "glowmoth_8162");
}

TEST(EventFetch, ListedEventsTakeTurnsAndSayWhoAsks) {
	LoopbackServer::SetOffers("abtest", R"([{"name":"t","Variant":"v","Settings":{},"Status":"PUBLISHED"}])");
	EventJourney journey({.place = "", .listed = {"glowmoth", "combos"}, .dragonPower = 0});
	EXPECT_EQ(HwEventManager::eventDefinition->GetID(), "glowmoth_6944");
	ForgetArrivals();
	FetchOnMapAt(journey, END + 5);
	// The two listed events alternate by round. Five seconds into the new round its event is still
	// counting down, as the first 15 minutes of a round are left for that.
	EXPECT_EQ(HwEventManager::eventDefinition->GetID(), "combos_6945");
	EXPECT_EQ(HwEventManager::eventDefinition->GetEventState(), HwEventDefinition::EventState::Countdown);
	EXPECT_FALSE(HwGachaManager::gachaDefinition || HwTimedEventOfferManager::GetCurrentOffer());

	Json last = TakeRequests().at(2);
	EXPECT_EQ(last["clientId"], "3");
	// The version is checked to be there and then taken out, so the exact comparison below doesn't
	// depend on it.
	EXPECT_TRUE(last["attributes"].erase("request.client.appversion"));
	EXPECT_EQ(last["attributes"].dump(),
			  R"({"request.custom.abtest.key":"t","request.custom.abtest.variant":"v",)"
			  R"("request.custom.eventkey":"qd_event_combos_6945","request.custom.platform":"android"})");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventFetch, TheServersClockCountsAndASecondEndedEventIsKept) {
	// The device is two days ahead and the server two days behind the device, so by the server it
	// is NOW, 40 hours before the end.
	LoopbackServer::SetClockOffset(-2 * 86400);
	EventJourney journey({.place = "", .dragonPower = 0, .time = NOW + 2 * 86400});
	EXPECT_NEAR(HwEventManager::eventDefinition->GetTimeUntilEventEnds().TotalHours(), 40, 0.01);

	// Two days later the event is over, and the list still names it.
	ForgetArrivals();
	AnswerNext(MAIN, {{"variant", "rounds"}, {"variables", {{"data", "qd_event_test_6944"}}}});
	// By the server 48 hours have passed since NOW, against the 40 that were left, so the event
	// ended 8 hours ago.
	FetchOnMapAt(journey, NOW + 4 * 86400);
	// The ended event sends the game to the list, which names the same key, and that is asked once
	// more. The event is then kept with its one record, neither dropped nor recorded twice.
	EXPECT_THAT(TakeExperiments(), ElementsAre("qd_event_test_6944", MAIN, "qd_event_test_6944"));
	EXPECT_TRUE(HwEventManager::IsEventLoaded());
	EXPECT_THAT(HwEventManager::userEventData, SizeIs(1));
}

TEST(EventFetch, TheServicesClockCanBeSetDaysAheadToTheEnd) {
	LoopbackServer::SetClockOffset(END - 120 - NOW);
	EventJourney journey({.place = "", .dragonPower = 0});
	ASSERT_TRUE(HwEventManager::IsEventLoaded());
	// Accepts 99 to 121 seconds, so the start may use up some of the 120 that the server's clock
	// leaves.
	EXPECT_NEAR(HwEventManager::eventDefinition->GetTimeUntilEventEnds().TotalSeconds(), 110, 11);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventFetch, AFailedFetchIsAskedAgainOnTheNextMapAndInTheCamp) {
	LoopbackServer::SetMode("parent_firm", "offline");
	EventJourney journey(JUST_FETCH);
	EXPECT_EQ(journey.Place(), "Level_Start_1");
	// Each fault begins just before the game leaves for the map. The first has nothing to do,
	// since the service is offline already.
	const std::pair<const char *, std::function<void()>> faults[] = {
		{"offline", [] {}},
		{"error", [] { LoopbackServer::SetMode("parent_firm", "error"); }},
		{"HTML", [] { LoopbackServer::SetMode("parent_firm", "broken"); }},
		{"no entries", [] { LoopbackServer::SetMode("parent_firm", R"({"data": []})"); }},
		{"silent", [] { LoopbackServer::HoldAnswer("parent_firm", MAIN); }},
		{"signature", [] { LoopbackServer::SetSetting("parent_firm.seed", "another"); }}};
	for (const auto &[name, begin] : faults) {
		journey.Enter("Level_Start_1");
		journey.Reports();
		begin();
		journey.LeaveForMap();
		EXPECT_TRUE(HwEventManager::IsEventLoadInProgress()) << name;
		// Twenty frames of one second each give the silent request time to be given up.
		for (int second = 0; second < 20 && name == std::string("silent"); second++)
			journey.Run(1, 1);
		journey.WaitForFetch();
		EXPECT_EQ(HwEventManager::eventFetchStatus, Status::Error) << name;
		EXPECT_FALSE(HwEventManager::eventDefinition) << name;
		EXPECT_THAT(journey.Reports(), Contains(StartsWith("VyrEventException"))) << name;
		LoopbackServer::SetMode("parent_firm", "");
		LoopbackServer::ReleaseAnswers();
	}
	LoopbackServer::SetSetting("parent_firm.seed", OlvetVYRAdapterConsts::API::SEED());
	journey.Enter("Level_Home");
	journey.WaitForFetch();
	EXPECT_TRUE(HwEventManager::IsEventLoaded());
}

TEST(EventFetch, WithoutAPlayerIdNobodyIsAsked) {
	LoopbackServer::SetMode("id_mapping", "error");
	EventJourney journey(JUST_FETCH);
	EXPECT_EQ(HwEventManager::eventFetchStatus, Status::Error);
	// The player's id comes first, so a failure there ends the fetch before a request for events
	// is sent.
	EXPECT_THAT(TakeExperiments(), IsEmpty());
}

TEST(EventFetch, ASilentServiceDoesNotHoldUpTheStart) {
	// A plain Journey is used here, so the test lists the event itself. The start must reach its
	// level while the fetch is still open.
	List(Data());
	LoopbackServer::HoldAnswer("parent_firm", MAIN);
	Journey journey({.tips = false, .events = true});
	EXPECT_EQ(journey.Place(), "Level_Start_1");
	EXPECT_TRUE(HwEventManager::IsEventLoadInProgress());
	LoopbackServer::ReleaseAnswers();
	EXPECT_TRUE(journey.Wait(HwEventManager::IsEventLoaded));
}

TEST(EventFetch, AnAnswerWithoutAnEventDropsTheKeyButAFailedCallKeepsIt) {
	EventJourney journey(JUST_FETCH);
	const std::string key = "qd_event_test_6944";
	// Each answer stands with the reports that one fetch makes of it. The first three just say
	// that there is no event, so they aren't reported, though the fetch still ends in Error.
	const std::pair<const char *, Texts> answers[] = {
		{R"({"variant": "control", "variables": {"data": "{}"}})", {}},
		{R"({"variant": "holdout"})", {}},
		{R"({"error": {"code": "PLATFORM_NOT_FOUND"}})", {}},
		{R"({"error": {"code": "TOO_BUSY"}})", {"VyrEventException : TOO_BUSY"}},
		{R"({"variant": "a", "variables": {"data": ""}})", {"VyrEventException : MISSING_DATA"}}};
	for (const auto &[answer, reports] : answers) {
		AnswerNext(key, engine::ReadJson(answer));
		Fetch();
		EXPECT_EQ(HwEventManager::eventFetchStatus, Status::Error) << answer;
		EXPECT_EQ(HwEventManager::GetVariantInfo().eventVariant, "") << answer;
		ForgetArrivals();
		// The same answer now comes from the list. That the list is asked at all shows that the
		// fetch before dropped the key. Both fetches report alike, which is why the expected
		// report is written twice.
		AnswerNext(MAIN, engine::ReadJson(answer));
		Fetch();
		EXPECT_THAT(journey.Reports(), ElementsAreArray(reports.empty() ? reports : Texts{reports[0], reports[0]}));
		Fetch();
		EXPECT_THAT(TakeExperiments(), ElementsAre(MAIN, MAIN, key)) << answer;
	}
	// Here the call itself fails and says nothing about the event, so the key stays and both
	// fetches ask for it directly.
	LoopbackServer::LoseAnswer("parent_firm", key);
	Fetch();
	EXPECT_THAT(journey.Reports(), Contains(StartsWith("VyrEventException : 10000 - ")));
	Fetch();
	EXPECT_THAT(TakeExperiments(), ElementsAre(key, key));
}

TEST(EventFetch, AnEventThatIsRefusedReplacesNothing) {
	EventJourney journey(JUST_FETCH);
	// Kept to compare identity: after a refusal the very same objects must be in place, not equal
	// ones.
	auto event = HwEventManager::eventDefinition;
	auto gacha = HwGachaManager::gachaDefinition;
	// Text that isn't JSON, JSON that isn't an object, and brackets nested 5000 deep, which must
	// end in a refusal and not in an exhausted stack.
	Texts refused = {"<html>", "[1]", std::string(5000, '[')};
	for (const char *change :
		 {R"({"RewardData": {"Tiers": [{"Tier": "many"}]}})", R"({"CustomParameters": {"eventType": "Racing"}})",
		  R"({"CurrencyToPrefabNameDict": {"five": "Lamp"}})", R"({"ID": null})", R"({"RewardData": null})",
		  R"({"RewardData": {"Tiers": []}})", R"({"CustomParameters": null})",
		  R"({"RewardData": {"Tiers": [{"Tier": 20}, {"Tier": 10}]}})", R"({"EndDateTimestamp": 9000000000000000000})",
		  R"({"StartDateTimestamp": -99999999999})", R"({"CustomParameters": {"levelName": "Level_Nowhere"}})"})
		refused.push_back(OtherEvent(change));
	for (const std::string &text : refused) {
		FetchData(text);
		EXPECT_THAT(journey.Reports(), Contains(StartsWith("Failed to parse event data from server: "))) << text;
		EXPECT_EQ(HwEventManager::eventFetchStatus, Status::Error) << text;
		EXPECT_EQ(HwEventManager::eventDefinition, event);
		EXPECT_EQ(HwGachaManager::gachaDefinition, gacha);
		EXPECT_THAT(*HwTimedEventOfferManager::GetCurrentOffer(), SizeIs(3));
		EXPECT_THAT(HwEventManager::userEventData, SizeIs(1));
	}
	// Without a change the same event is accepted, so the refusals above come from the changes
	// alone.
	FetchData(OtherEvent("{}"));
	EXPECT_TRUE(HwEventManager::IsEventLoaded());
	EXPECT_THAT(*HwTimedEventOfferManager::GetCurrentOffer(), SizeIs(1));
}

TEST(EventFetch, WithoutItsBundlesOrAPrizeItCannotBePlayed) {
	std::shared_ptr<LateBundles> bundles = LateBundles::Install();
	EventJourney journey({.place = "map"});
	FetchData(OtherEvent(R"({"RewardData": {"Tiers": [{"Tier": 5, "RewardObjectID": "Unicorn"}]}})"));
	EXPECT_EQ(HwEventManager::eventFetchStatus, Status::BundleFailed);
	EXPECT_THAT(journey.Reports(), ElementsAre("MissingEventRewardPrefab : Missing event reward prefab: Unicorn"));
	EXPECT_FALSE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(LEVEL));

	// From here loads wait until the test answers them, so it can see the fetch still open and
	// then end it with an error.
	bundles->isLate = true;
	HwEventManager::LoadEvent();
	ASSERT_TRUE(journey.Wait([&] { return !bundles->waiting.empty(); }));
	EXPECT_TRUE(HwEventManager::IsEventLoadInProgress());
	bundles->Answer(0, "no disk");
	EXPECT_EQ(HwEventManager::eventFetchStatus, Status::BundleFailed);
	EXPECT_THAT(journey.Reports(), Contains("EventBundlesFail : Failed to load event data: no disk"));
	EXPECT_FALSE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(LEVEL));

	bundles->isLate = false;
	FetchOnMapAt(journey, NOW);
	EXPECT_TRUE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(LEVEL));
}

TEST(EventFetch, WithoutPicturesThereIsNoTeaserButTheEventPlays) {
	HwLiveEventResponse data = Data();
	data.ExternalResources = {{"teaser", "/pictures/None.png"}};
	EventJourney journey({.place = "map", .data = data, .time = COUNTDOWN, .announcements = true});
	journey.Run(1);
	EXPECT_FALSE(HwEventManager::ShouldShowEventTeaser() || Record()->m_hasTeaserBeenShown);
	journey.SkipTo(NOW);
	EXPECT_TRUE(HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(LEVEL));
}

TEST(EventFetch, ALatePictureNeverReachesTheNextEvent) {
	EventJourney journey(JUST_FETCH);
	// Holds back the first event's picture until the second event has replaced it. The second has
	// no pictures, so a teaser found on it could only have come from the first.
	LoopbackServer::HoldAnswer("parent_firm", "Offer_Garden");
	HwEventManager::OnEventSuccess(HwLiveEventResponse::FromJson(
		OtherEvent((R"({"ExternalResources": {"teaser": ")" + LoopbackServer::Address("parent_firm") +
					R"(/pictures/Offer_Garden.png"}})")
					   .c_str())));
	ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	HwEventManager::OnEventSuccess(
		HwLiveEventResponse::FromJson(OtherEvent(R"({"ID": "next", "ExternalResources": null})")));
	LoopbackServer::ReleaseAnswers();
	journey.WaitForFetch();
	EXPECT_FALSE(HwEventManager::eventDefinition->GetEventTeaserTexture());
}

TEST(EventFetch, OnlyAMovedEndChangesTheRecord) {
	DatabaseWrites::Watch();
	EventJourney journey({.place = "map", .dragonPower = 0});
	auto receive = [](const char *change) {
		return DatabaseWrites::During(
			[&] { HwEventManager::OnEventSuccess(HwLiveEventResponse::FromJson(OtherEvent(change))); });
	};
	EXPECT_EQ(receive(R"({"ExternalResources": null})"), 1);
	Record()->m_eventProgress = 30;
	// A new name alone writes nothing, and the record keeps the old one. Once the end moves too, a
	// single write takes over both, and the points stay.
	EXPECT_EQ(receive(R"({"ExternalResources": null, "Name": "renamed"})"), 0);
	EXPECT_EQ(Record()->m_eventName, "test");
	EXPECT_EQ(receive(R"({"ExternalResources": null, "Name": "renamed", "EndDateTimestamp": 1900000000})"), 1);
	EXPECT_EQ(Record()->m_eventName, "renamed");
	EXPECT_EQ(Record()->m_timeOfEventEnd, 1'900'000'000);
	EXPECT_EQ(Record()->m_eventProgress, 30);
	EXPECT_THAT(Record()->m_rewardProgressThresholds, ElementsAre(100, 250, 500, 900, 1400, 2000));
}

TEST(EventFetch, ARestoredCopyKeepsThePointsAndADeletionDoesNot) {
	EventJourney journey;
	journey.Run(0.2f);
	journey.LeaveForMap();
	Record()->m_eventProgress = 70;
	// Puts the records into the saved player data, loads the game from it and returns the points
	// it then holds. Whether the copy knows the event or not, exactly one record must come out.
	auto restore = [&](std::vector<std::shared_ptr<SaveData_Event>> records) {
		std::shared_ptr<SaveData_PlayerData> copy = SaveData_PlayerData::GetSaveDataObject();
		copy->eventsData = records;
		HwSaveLoad::SavePlayerData(copy);
		Game::Instance->ReloadFromSave();
		journey.Arrive();
		EXPECT_THAT(HwSaveLoad::LoadPlayerData()->eventsData, SizeIs(1));
		return Record()->m_eventProgress;
	};
	auto own = std::make_shared<SaveData_Event>(*Record());
	own->m_eventProgress = 40;
	// The copy has 40 points against the 70 in the game, and the copy wins even though it has
	// fewer.
	EXPECT_EQ(restore({own}), 40);
	EXPECT_TRUE(Level::LevelSaveFileExists(LEVEL));
	// A copy without the event leaves the 40 points alone, yet the island's file goes, so the
	// island begins anew.
	EXPECT_EQ(restore({}), 40);
	EXPECT_FALSE(Level::LevelSaveFileExists(LEVEL)) << "A copy that doesn't know the event has an earlier island.";

	SaveLoad::DELETE_ALL_SAVES_CONFIRMED();
	journey.Arrive();
	EXPECT_EQ(Record()->m_eventProgress, 0);
	EXPECT_FALSE(Record()->m_hasUserStartedEvent);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(EventFetch, ItsLinesInTheLogAreMarked) {
	LogListener log;
	HwEventManager::LogAdhoc("early");
	HwEventApi::Log("late");
	EXPECT_THAT(log.All(), ElementsAre("(0) [Event] early", "[Event] late"));
}

TEST(EventFetch, AReplyToAnotherRequestChangesNothing) {
	// Notes the attributes of each request and keeps its handlers, so the test itself answers,
	// when and under whichever experiment it likes. Only the handlers of the latest request are
	// kept.
	struct Client : IOlvetVYRAdapter {
		std::string GetCurrentEnvironment() const override { return "stage"; }
		void GetAssignments(const std::string &, const std::string &, VYRGetAssignmetsRequest request,
							OlvetVYRAdapterConsts::InternalVYRGetAssignmentsSuccessHandler onSuccess,
							OlvetVYRAdapterConsts::InternalVYRGetAssignmentsErrorHandler onError) override {
			sent.push_back(HwJson::Serialize(request.Attributes));
			succeed = onSuccess;
			fail = onError;
		}
		Texts sent;
		OlvetVYRAdapterConsts::InternalVYRGetAssignmentsSuccessHandler succeed;
		OlvetVYRAdapterConsts::InternalVYRGetAssignmentsErrorHandler fail;
	};
	Journey journey({.tips = false});
	ArrivedAt("id_mapping");
	journey.Run(0.1f);
	auto client = std::make_shared<Client>();
	HwEventApi api(client, *HwServices::GetRUVService(), "fair");
	EXPECT_EQ(api.GetEnvironment(), "stage");
	Texts answers;
	auto request = [&] { api.RequestEvent({}, [&](const std::string &data) { answers.push_back(data); }); };
	auto reply = [](const char *experiment, const char *data) {
		VYRGetAssignmentsResponse response;
		// Two assignments for the same experiment. The first must count, as "control" is neither
		// asked for as a key nor handed on as data.
		response.Data = {
			{{.Experiment = experiment, .Variant = data, .Variables = VYRAssignmentsVariables{.Data = data}},
			 {.Experiment = experiment, .Variant = "control"}}};
		return response;
	};
	request();
	// Both replies bear another experiment than the one waited for. They are dropped with a single
	// report in all, and the request stays open.
	client->succeed("another", reply("fair", "wrong"), "");
	client->fail("another", {}, "");
	// The first request is still open, so a second one sends nothing, and a single answer arrives
	// in the end.
	request();
	EXPECT_THAT(journey.Reports(), ElementsAre("VyrEventException : got incorrect request id back"));
	EXPECT_THAT(client->sent, SizeIs(1));

	client->succeed("fair", reply("fair", "key"), "");
	client->succeed("key", reply("key", "data"), "");
	EXPECT_THAT(client->sent, ElementsAre("{}", R"({"request.custom.eventkey":"key"})")) << "The variant is the key.";
	EXPECT_THAT(answers, ElementsAre("data"));
}
