// Asking for offers: the token, the triggers, the queue and what goes wrong on the way.

#include "ads_crm/crm/HypeConstants.h"
#include "ads_crm/crm/ICRMService.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/OlvetVYRAdapter.h"
#include "ads_crm/offers/ParentFirmToken.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "compliance/identity/IRUVService.h"
#include "economy/Currencies.h"
#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "platform/Deployment.h"
#include "platform/local/LoopbackServer.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "support/Journey.h"
#include "support/LogListener.h"
#include "support/players/Wayfarer.h"
#include "support/services/Backend.h"
#include "support/services/Offers.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace testing;
using engine::Json;

namespace {

// These tests follow a request for an offer from its trigger to its end. A trigger or the loading
// of a scene puts a request in the stored queue, which sends one at a time with a signed token. A
// proper reply ends the request, with or without an offer, while a failure leaves it in the queue
// for another try. The loopback server plays the firm: it can refuse, break, hold or replace an
// answer, and its journal tells what was asked. Most tests call Settle first, so that requests
// made by the start don't mix with their own.
const Departure CAMP{.place = "Level_Home", .tips = false};
constexpr const char *FIRM = "parent_firm";
constexpr const char *LEVEL_OFFER = "qd_level_complete_offer";

size_t Queued() {
	// Read from the store, so it counts what a restart would find. A request under way is still
	// among them.
	return engine::ReadJson(HwServices::GetDB()->GetString("crm_request_queue", "[]")).size();
}

void Settle() {
	// The wait comes before the clearing, or a late request from the start would land in the clean
	// journal.
	Journey::AwaitReplies();
	LoopbackServer::ClearJournal();
}

Json LastAttribute(const std::string &name) {
	// At least one request must have been made. An attribute that was not sent gives a null value,
	// which tests use to show its absence.
	return OfferRequests().back().at("attributes").value("request.custom." + name, Json());
}

TEST(ParentFirmToken, CountsTheLocalClockAsUtcInEveryZone) {
	std::string settings = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	// Known keys make the hash in the expected token a constant.
	engine::Files::Write(
		settings,
		engine::PrintJson({{FIRM, {{"shared_secret", std::string(32, '0')}, {"seed", std::string(32, '1')}}}}));
	Deployment::Load(settings);
	for (int zone : {0, 480, -330}) {
		engine::Clock::SetLocalOffsetMinutes(zone);
		// The local clock shows 8:00 in each round, while the true UTC time is 8:00, 0:00 and
		// 13:30.
		engine::Clock::SetUtcTicks((engine::DateTime(2030, 1, 1, 8) - engine::TimeSpan::FromMinutes(zone)).Ticks());
		// The last field is the end of the token: 8:00 on the local clock read as if it were UTC,
		// and 24 hours more. It is therefore the same in all three zones.
		std::string token = engine::ToBase64(
			"5a46d44453acaf78935bb21d15615f7aea6e6c0d7bc878020c5c0c6e416f6c8c|vesk|p1|5004763|1893571200");
		EXPECT_THAT(ParentFirmToken::Headers("p1", "5004763"),
					ElementsAre(Pair("Authorization", "token " + token), Pair("app-id", "5004763"),
								Pair("auth-type", "user"), Pair("content-type", "application/json")));
	}
	LoopbackServer::Stop();
}

TEST(LocalParentFirm, TakesOnlyAFreshTokenOfThatPlayerAndServesOnlyItsPictures) {
	Journey journey({.tips = false});
	auto statusOf = [](engine::WebRequest request) {
		request.url = Deployment::Get().parent_firm.api + request.url;
		auto reply = engine::Web::Send(request);
		Journey::Wait([&] { return reply->Done(); });
		return reply->Status();
	};
	auto ask = [&](engine::WebFields headers) {
		return statusOf({.url = "/optimize/v3/assignments",
						 .method = "POST",
						 .headers = headers,
						 .body = R"({"playerId":"p","appId":"1","assignments":[]})"});
	};
	engine::WebFields good = ParentFirmToken::Headers("p", "1"), forged = good;
	// The form is right and the end lies far ahead, so only the false hash can be the ground for
	// refusal.
	forged[0].second = "token " + engine::ToBase64(std::string(64, '0') + "|vesk|p|1|9999999999");
	EXPECT_EQ(ask(good), 200);
	// Beside the forged token, there is one for another player, one for another app and no headers
	// at all. The body names player p and app 1 each time.
	for (auto &bad : {forged, ParentFirmToken::Headers("q", "1"), ParentFirmToken::Headers("p", "2"), {}})
		EXPECT_EQ(ask(bad), 401);
	// One second over the life of the token, the very headers that passed before are refused.
	journey.SkipTime(24 * 3600 + 1);
	journey.Run(Journey::FRAME);
	EXPECT_EQ(ask(good), 401);
	EXPECT_EQ(statusOf({.url = "/pictures/Offer_Garden.png"}), 200);
	// The encoded slash would lead out of the folder of pictures, and the server must not follow
	// it.
	EXPECT_EQ(statusOf({.url = "/pictures/..%2Foffer.json"}), 404);
}

TEST(AssignmentClient, TurnsEveryOutcomeIntoOneCallback) {
	Journey journey({.tips = false});
	Settle();
	// The short time limit lets the slow case end in a third of a second.
	OlvetVYRAdapter client("1", "3", "staging", 0.3f);
	auto ask = [&] {
		// Outcomes are added on and not overwritten, so two callbacks in one wait would make a
		// text that fits no case.
		std::string outcome;
		client.GetAssignments(
			"id", "p", {}, [&](auto &id, auto &, auto &) { outcome += id + " ok"; },
			[&](auto &id, auto &error, auto &) {
				outcome += std::to_string(error.ErrorCode) + " " + error.ErrorMessage;
			});
		journey.Wait([&] { return !outcome.empty(); });
		return outcome;
	};
	Complaints complaints;
	// The log also tells the reason.
	const std::tuple<const char *, const char *, const char *> cases[] = {
		{"{}", "id ok", nullptr},
		{R"({"data":7})", "10000 INVALID_JSON", "wrong form"},
		{"broken", "10000 INVALID_JSON", "wrong form"},
		{"offline", "10000 UNKNOWN", "brought nothing: "},
		{"slow", "10000 Timeout", "Timeout"}};
	for (auto [mode, outcome, reason] : cases) {
		LoopbackServer::SetMode(FIRM, mode);
		EXPECT_EQ(ask(), outcome) << mode;
		// Taking the lines also empties the log, so each case answers only for its own.
		std::vector<std::string> lines = complaints.Take();
		EXPECT_EQ(lines.size(), reason ? 1 : 0) << mode;
		if (reason)
			EXPECT_THAT(lines, Each(HasSubstr(reason))) << mode;
	}
	LoopbackServer::SetMode(FIRM, "");
	// With another seed the server works out another hash. The error then carries the server's own
	// code and message, and not 10000.
	LoopbackServer::SetSetting("parent_firm.seed", std::string(32, 'f'));
	EXPECT_EQ(ask(), "401 The token is refused.");
	EXPECT_THAT(complaints.Take(), ElementsAre("[Assignments] id brought nothing: Status 401: "
											   R"({"errorCode":401,"errorMessage":"The token is refused."})"));
}

TEST(OfferRequests, TheCampAsksTwiceInTurnAndAFirstWinOnce) {
	Journey journey({.tips = false});
	Wayfarer(Wayfarer::Manner::Careful).Play(120);
	// Wins the first level for real, as the offer hangs on the first completion and not on a call
	// from the test.
	journey.Wait([] { return Game::Instance->m_levelIDJustCompletedForFirstTime == "Level_Start_1"; });
	if (journey.Place() != "map")
		journey.LeaveForMap();
	Journey::AwaitReplies();
	ASSERT_THAT(ExperimentsAsked(), ElementsAre(LEVEL_OFFER));
	EXPECT_EQ(LastAttribute("completed_level"), "Level_Start_1");

	journey.Enter("Level_Home");
	journey.Put("Dragon_Moon_4_Root");
	journey.Run(0.2f);
	// Noted while the camp is loaded, to be compared with what the request says later.
	int power = DrawnObject::TotalDragonPower;
	journey.LeaveForMap();
	Settle();
	Currencies::SetPremium(17);
	// The dollars are written straight into the record without a purchase, so further down the
	// payer flag stays false and the most recent spend is -1.
	InnerMetrics::Data().DollarsSpentCounted = 4;
	journey.SkipTime(3600);
	// With the first answer held back, the second request must not appear. Only this proves that
	// they go in turn, and not just in order.
	LoopbackServer::HoldAnswer(FIRM, "qd_dragon_power_offer");
	journey.Enter("Level_Home");
	ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	journey.Run(0.2f);
	EXPECT_THAT(ExperimentsAsked(), ElementsAre("qd_dragon_power_offer"));
	LoopbackServer::ReleaseAnswers();
	Journey::AwaitReplies();
	ASSERT_THAT(ExperimentsAsked(), ElementsAre("qd_dragon_power_offer", "qd_camp_entry_offer"));

	Json body = OfferRequests().back();
	EXPECT_EQ(body["environment"], "production");
	EXPECT_EQ(body["clientId"], "3");
	EXPECT_EQ(body["playerId"], body["ruv"]);
	// The exact sizes catch a field that is added or lost, also among those that are not compared
	// below.
	EXPECT_EQ(body.size(), 7u);
	EXPECT_EQ(body["attributes"].size(), 11u);
	Json expected = {{"dragon_power", power},    {"is_payer_user", false}, {"dollars_spent", 4},
					 {"most_recent_spend", -1},  {"gem_count", 17},        {"user_age", 0},
					 {"did_purchase_pl1", false}};
	for (const auto &attribute : expected.items())
		EXPECT_EQ(LastAttribute(attribute.key()), attribute.value()) << attribute.key();
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(OfferRequests, ThatFailAreTriedThriceMoreAndThenWaitAlsoOverARestart) {
	Live([] {
		Journey journey({.tips = false});
		Settle();
		// The first try meets the first of these and each later one the next. The last is valid
		// JSON whose entry has an empty variant, and that too counts as a failure.
		const char *faults[] = {"offline", "error", "broken", R"({"data":[{"variant":""}]})"};
		LoopbackServer::SetMode(FIRM, faults[0]);
		HwCRMOfferHelper::RequestLevelCompletedOffer("first");
		for (size_t failures = 1; failures <= 3; failures++) {
			Journey::AwaitReplies();
			// The clock starts once the failed reply is in, as the pause is counted from there.
			double start = engine::Clock::RealNow();
			LoopbackServer::SetMode(FIRM, faults[failures]);
			ASSERT_TRUE(journey.Wait([] { return engine::Web::Running() > 0; }));
			// The pauses grow as squares: 4, 9 and 16 seconds after the first, second and third
			// failure.
			EXPECT_NEAR(engine::Clock::RealNow() - start, double((failures + 1) * (failures + 1)), 1.2);
		}
		Journey::AwaitReplies();
		LoopbackServer::ClearJournal();
		// Another step of that row would come after 25 seconds, so 40 seconds of quiet show that
		// the tries have ended.
		journey.Run(40, 0.25f);
		EXPECT_THAT(ExperimentsAsked(), IsEmpty());

		// The next trigger sends the old request first.
		HwCRMOfferHelper::RequestLevelCompletedOffer("second");
		Journey::AwaitReplies();
		// The old request fails once more and keeps its place at the head, so the second one isn't
		// sent in this session.
		EXPECT_EQ(LastAttribute("completed_level"), "first");
		engine::Engine::Pause(true);
	});
	Journey journey({.tips = false});
	Journey::AwaitReplies();
	// No new trigger is needed: the start finds both in the store and sends them one after the
	// other.
	EXPECT_THAT(ExperimentsAsked(), ElementsAre(LEVEL_OFFER, LEVEL_OFFER));
	EXPECT_EQ(Queued(), 0u);
}

TEST(OfferRequests, ThatAreRefusedOrMeetSilenceAreTriedAgain) {
	Journey journey({.tips = false});
	Settle();
	// Counts whole seconds of game time until the journal holds that many tries. The one made by
	// the trigger is number one.
	auto secondsUntilTry = [&](size_t number) {
		int seconds = 0;
		for (; seconds < 60 && ExperimentsAsked().size() < number; seconds++) {
			journey.Run(1, 0.25f);
			// A silent service would keep the test waiting.
			if (LoopbackServer::HeldAnswers() == 0)
				Journey::Wait([] { return engine::Web::Running() == 0 || LoopbackServer::HeldAnswers() > 0; });
		}
		return seconds;
	};
	// With another key the firm refuses the token.
	LoopbackServer::SetSetting("parent_firm.seed", std::string(32, 'f'));
	HwCRMOfferHelper::RequestLevelCompletedOffer("first");
	Journey::AwaitReplies();
	// The right key is back before the second try, which then meets silence instead of a refusal.
	LoopbackServer::SetSetting("parent_firm.seed", Deployment::Get().parent_firm.seed);
	LoopbackServer::HoldAnswer(FIRM, LEVEL_OFFER);
	EXPECT_NEAR(secondsUntilTry(2), 4, 2);
	// Silence is given up after 15 seconds, and then comes the pause of 9 that follows a second
	// failure.
	EXPECT_NEAR(secondsUntilTry(3), 15 + 9, 2);
	LoopbackServer::ReleaseAnswers();
	EXPECT_TRUE(journey.Wait([] { return Queued() == 0; }));
}

TEST(OfferRequests, WaitForAPlayerId) {
	struct NoId final : IRUVService {
		void GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) override {
			isKnown ? success("p1") : fail();
		}
		void Awake() override {}
		void Start() override {}
		void Destroy() override {}
		bool isKnown = false;
	};
	auto ids = std::make_shared<NoId>();
	// The source of ids has to be replaced before the journey starts the services.
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IRUVService>(ids));
	Journey journey({.tips = false});
	HwCRMOfferHelper::RequestLevelCompletedOffer("first");
	journey.Run(2);
	EXPECT_THAT(ExperimentsAsked(), IsEmpty());
	// Nothing triggers again after this. The waiting request must ask for the id by itself until
	// it gets one.
	ids->isKnown = true;
	EXPECT_TRUE(journey.Wait([] { return Queued() == 0; }, 5));
}

TEST(OfferRequests, EndOnlyByTheirOwnReplyAndReplaceTheirLike) {
	Journey journey(CAMP);
	Settle();
	// Nothing, an empty list and a variant without variables are all proper replies: they bring no
	// offer, and yet the request is done.
	for (const char *reply : {"{}", R"({"data":[]})", R"({"data":[{"variant":"a"}]})"}) {
		LoopbackServer::FixAnswer(FIRM, LEVEL_OFFER, reply);
		AssignOffer("unseen");
		EXPECT_EQ(Queued(), 0u) << reply;
	}

	auto entry = [](const char *id) {
		return Json{{"variant", "a"},
					{"variables",
					 {{"id", id},
					  {"bundle_id", "crm_offer_small"},
					  {"offer_type", "level_offer"},
					  {"duration", 99},
					  {"items", R"([{"ItemId":"Dreamflower_1","Amount":1}])"}}}};
	};
	Settle();
	LoopbackServer::FixAnswer(FIRM, "qd_loyalty_offer",
							  engine::PrintJson({{"data", {entry("one"), {{"variant", ""}}, entry("two")}}}));
	// The first is already under way and stays. The third takes the place of the second, which is
	// still waiting, so two are sent and the last one tells day 3.
	for (const char *day : {"1", "2", "3"})
		HwCRMOfferHelper::RequestLoyaltyOffer(day);
	EXPECT_EQ(Queued(), 2u);
	Journey::AwaitReplies();
	EXPECT_THAT(ExperimentsAsked(), SizeIs(2));
	EXPECT_EQ(LastAttribute("day_count"), "3");
	CloseOfferDialogs();
	// The entry with the empty variant is passed over without harm to those on either side of it.
	EXPECT_THAT(RunningOffers(), ElementsAre("one", "two"));
}

TEST(OfferRequests, BringNoOfferThatCannotBeReadOrGiven) {
	Journey journey(CAMP);
	Settle();
	// True marks data that cannot be read, which is reported. False marks data that reads well but
	// names something that cannot be given, which is dropped in silence.
	const std::pair<const char *, bool> cases[] = {{R"({"Items": "many"})", true},
												   {R"({"Items": [{"Type": "GOLD"}]})", true},
												   {R"({"Items": null, "Name": {"en": 5}})", true},
												   {R"({"Pack": "crm_offer_unheard"})", false},
												   {R"({"Pack": "small"})", false},
												   {R"({"Gems": -1})", false},
												   {R"({"Pack": "crm_premium_land_offer_3_one"})", false},
												   {R"({"Items": [{"ItemId": "Unheard", "Type": 3}]})", false}};
	for (auto [changes, isReported] : cases) {
		SCOPED_TRACE(changes);
		AssignOffer("bad", changes);
		EXPECT_FALSE(HwServices::GetCRMOfferService()->GetOfferWithID("bad"));
		// The offer counts as shown although it was dropped, and the count is 1 in each round.
		EXPECT_EQ(HwServices::GetCRMOfferService()->GetShowCount("bad"), 1);
		EXPECT_EQ(!journey.Reports().empty(), isReported);
	}
	// The reply itself is sound, but the text in its data field is broken JSON. That is reported
	// and leaves the show count alone.
	LoopbackServer::FixAnswer(FIRM, LEVEL_OFFER, R"({"data":[{"variant":"a","variables":{"id":"bad","data":"{"}}]})");
	AssignOffer("unseen");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("could not be read")));
	EXPECT_EQ(HwServices::GetCRMOfferService()->GetShowCount("bad"), 1);
}

TEST(OfferRequests, OfThePreviousVersionAreTakenOverBesideADamagedList) {
	Live([] {
		Journey journey({.tips = false});
		IPersistencyService &store = *HwServices::GetDB();
		// Two of the current lists are damaged, and neither may keep the older entries from being
		// taken over.
		store.SetString("crm_request_queue", "[{");
		store.SetString("crm_offers", R"([{"Duration": "soon"}])");
		store.SetString("purchased_crm_offers", R"(["bought"])");
		store.SetString("historic_crm_offers", R"(["seen"])");
		store.SetString(
			"crm_offerqueue",
			R"([{"eventName": "qd_camp_entry_offer"}, {"eventName": "qd_loyalty_offer", "eventValue": "4"}])", true);
	});
	Live([] {
		Journey journey({.tips = false});
		Journey::AwaitReplies();
		// Of the old queue only the loyalty request is carried on, with its eventValue as the day
		// count. The camp entry is let go.
		EXPECT_THAT(ExperimentsAsked(), ElementsAre("qd_loyalty_offer"));
		EXPECT_EQ(LastAttribute("day_count"), "4");
		EXPECT_FALSE(HwServices::GetDB()->HasKey("crm_offerqueue") ||
					 HwServices::GetDB()->HasKey("historic_crm_offers"));
	});
	Journey journey(CAMP);
	for (const char *id : {"bought", "seen", "new"})
		AssignOffer(id);
	// A bought offer and one from the old history are known by their ids and don't start again.
	EXPECT_THAT(RunningOffers(), ElementsAre("new"));
	EXPECT_EQ(HwServices::GetCRMOfferService()->GetShowCount("seen"), 2);
}

TEST(OfferRequests, CountDaysByTheServersClock) {
	Journey journey({.tips = false, .later = 9 * 3600 + 50 * 60});
	auto loadAfter = [&](double hours) {
		Settle();
		journey.SkipTime(hours * 3600);
		journey.Enter("Level_Start_1");
		Journey::AwaitReplies();
		std::string asked;
		// The fourth letter tells the two experiments apart, l for loyalty and w for welcome back,
		// since each names its count differently.
		for (const std::string &experiment : ExperimentsAsked())
			asked += experiment + LastAttribute(experiment[3] == 'l' ? "day_count" : "absent_day_count").dump();
		return asked + " " + std::to_string(HwServices::GetDB()->GetInt("crm_logincount"));
	};
	EXPECT_EQ(loadAfter(0), " 0");
	// Twenty minutes bring the first counted day, and five hours more still belong to it.
	EXPECT_EQ(loadAfter(1 / 3.0), "qd_loyalty_offer\"1\" 1");
	EXPECT_EQ(loadAfter(5), " 1");
	// A day passes on the device, but without a time from the server nothing is counted: first the
	// call fails, then its reply holds no time. The next good reply makes up for it with day 2.
	Backend::FixError("getCurrentServerUTC", "ERROR_UNKNOWN");
	EXPECT_EQ(loadAfter(24), " 1");
	Backend::FixData("getCurrentServerUTC", R"({"callbackPayload": "consecutiveOfferSync"})");
	EXPECT_EQ(loadAfter(0), " 1");
	EXPECT_EQ(loadAfter(0), "qd_loyalty_offer\"2\" 2");
	// The offset cancels the 72 hours that the device moves ahead, so for the server no time has
	// gone by.
	LoopbackServer::SetClockOffset(-3 * 86400);
	EXPECT_EQ(loadAfter(72), " 2");
	LoopbackServer::SetClockOffset(0);
	// With the offset gone the server sees three days of absence. The welcome names them, and the
	// row of days starts again from 0.
	EXPECT_EQ(loadAfter(0), "qd_welcome_back_offer\"3\" 0");
}

TEST(OfferRequests, CarryTheServersAttributesOnceTheSettingsSaySo) {
	Journey journey({.tips = false});
	Settle();
	EXPECT_THAT(Backend::Requests("commonGetApplicationSettings"), IsEmpty());
	// The values come as texts, so 2 and True have to be turned into a number and a flag.
	LoopbackServer::SetOffers("application", R"([{"name": "brightmarrowa", "Current Version": "1.0.0",
		"Force Update?": false, "Data": {"hypePopupMaxShowCount": "2", "crm_server_attributes_enabled": "True"}}])");
	Game::Instance->updateRemoteApplicationSettings();
	Journey::AwaitReplies();
	EXPECT_EQ(HwServices::GetDB()->GetInt(HypeConstants::HYPE_POPUP_MAX_SHOW_COUNT), 2);
	ASSERT_TRUE(HwServices::GetCRMService()->IsUserAttributesEnabled());

	LoopbackServer::SetOffers("crm_segment", R"([{"name": "ALL", "Everybody": true, "Users": [],
		"Attributes": {"tier": "gold", "gem_count": 9999}}])");
	AssignOffer("one");
	EXPECT_EQ(LastAttribute("tier"), "gold");
	// An attribute from the server is added only where the game has none of its own: tier gets in,
	// while the gem count stays the true one and not 9999.
	EXPECT_EQ(LastAttribute("gem_count"), Currencies::Premium());
	// Without the server's attributes the offer is still asked for, and tier is simply absent from
	// the request.
	LoopbackServer::SetMode("crm", "offline");
	AssignOffer("two");
	EXPECT_THAT(ExperimentsAsked(), SizeIs(2));
	EXPECT_EQ(LastAttribute("tier"), Json());
}

} // namespace
