// The player's id at the parent firm, and the screening of the public address.

#include "Heard.h"
#include "compliance/identity/IOFACIntegrationService.h"
#include "compliance/identity/InstrumentsSDKServiceAPIAdapter.h"
#include "economy/Currencies.h"
#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "platform/Deployment.h"
#include "platform/local/LocalState.h"
#include "support/services/Payments.h"

using namespace Heard;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *SCREENING = "/riskservice/riskservice";
const Departure ON_MAP = {.place = "map", .tips = false};

std::string IdInSettings() {
	Tap("Place_Settings/Settings");
	Journey::Run(0.5f);
	Settle();
	std::string id = TextOf("Support/Value");
	Tap("ModalSettings/Close");
	Journey::Run(0.5f);
	return id;
}

// The start asks for the player's id too. On this journey it got no answer.
struct JourneyWithoutId : Journey {
	JourneyWithoutId() : Journey((LoopbackServer::SetMode("id_mapping", "offline"), ON_MAP)) {
		Settle();
		LoopbackServer::SetMode("id_mapping", "");
		LoopbackServer::ClearJournal();
	}
};

// All that one question is answered.
std::string Status() {
	std::string answers;
	HwServices::GetOFACService()->CheckStatusForClient([&](const std::string &status) { answers += status; },
													   [&] { answers += "failed"; });
	Settle();
	return answers;
}

TEST(Identity, ANewPlayerIsAskedAboutOnceAndSeesNothingOfIt) {
	Spy &spy = Spy::Hire();
	Journey journey;
	EXPECT_THAT(Events(spy, "ofac_iap_status", "type"), ElementsAre("enabled"));
	Settle();
	Texts paths;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (std::ranges::count(Texts{"instruments", "risk", "id_mapping", "data_policy"}, request.service))
			paths.push_back(request.path);
	EXPECT_THAT(paths, testing::UnorderedElementsAre("/ip", SCREENING, "/ruvs/map"));
	EXPECT_THAT(At("/user/get-state"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Identity, TheSettingsAskForThePlayersIdUntilTheyHaveIt) {
	std::string id = Live([] {
		Spy &spy = Spy::Hire();
		JourneyWithoutId journey;
		for (const char *mode : {"error", "broken", "[]", R"({"somebody else":{"18":"5"}})"}) {
			LoopbackServer::SetMode("id_mapping", mode);
			EXPECT_EQ(IdInSettings(), "--") << mode;
		}
		LoopbackServer::SetMode("id_mapping", "");
		std::string id = IdInSettings();
		EXPECT_EQ(IdInSettings(), id);
		EXPECT_THAT(At("/ruvs/map"), SizeIs(5));
		EXPECT_THAT(Events(spy, "link_id", "type linked_id"), testing::Contains("olvet_ruv " + id).Times(1));
		EXPECT_THAT(journey.Reports(), IsEmpty());
		Tell(id);
	});
	EXPECT_THAT(id, testing::MatchesRegex("[0-9]+"));
	Spy &spy = Spy::Hire();
	Journey journey(ON_MAP);
	EXPECT_EQ(IdInSettings(), id);
	EXPECT_THAT(At("/ruvs/map"), IsEmpty());
	EXPECT_THAT(Events(spy, "link_id", "type"), testing::Not(testing::Contains("olvet_ruv")));
}

TEST(Identity, TheIdStaysUntilAnotherMappingIsNamed) {
	std::string id = Live([] {
		Journey journey(ON_MAP);
		Tell(IdInSettings());
		LocalState mapping;
		mapping.Put("id_mapping/ids", HwServices::GetUserService()->GetUserID(), "5");
		mapping.Commit();
	});
	Live([&] {
		Journey journey(ON_MAP);
		EXPECT_EQ(IdInSettings(), id);
		EXPECT_THAT(At("/ruvs/map"), IsEmpty());
		// As if it had come from there.
		HwServices::GetDB()->SetString("olvet_ruv_source", "https://ids.example", true);
	});
	Journey journey(ON_MAP);
	EXPECT_EQ(IdInSettings(), "5");
	EXPECT_THAT(At("/ruvs/map"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Identity, TheIdMayComeAfterTheSettingsHaveGone) {
	JourneyWithoutId journey;
	LoopbackServer::HoldAnswer("id_mapping", "/ruvs/map");
	Tap("Place_Settings/Settings");
	ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	Tap("ModalSettings/Close");
	journey.Run(0.5f);
	LoopbackServer::ReleaseAnswers();
	Settle();
	EXPECT_NE(IdInSettings(), "--");
	EXPECT_THAT(At("/ruvs/map"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Screening, SignsTheAddressAndEscapesAStrangeOne) {
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	engine::Files::Write(file, R"({"risk": {"key": "abcdefg"}})");
	Deployment::Load(file);
	LoopbackServer::SetMode("instruments", R"({"ipAddress":"203.0.113.7"})");
	Journey journey;
	EXPECT_EQ(At(SCREENING).at(0).query,
			  "client=vesk&msg=eyJpcF9hZGRyZXNzIjogIjIwMy4wLjExMy43In0&sig=kZAaa8Exg28JX8agBS-huxHuch0");

	std::string strange = R"(1", "ip_address": "???>>>\)", answers;
	auto note = [&](const std::string &status) { answers += status + " "; };
	HwServices::GetOFACService()->CheckIP(strange, note, nullptr);
	std::string message = engine::FromBase64Url(At(SCREENING).at(1).Query("msg")).value();
	EXPECT_EQ(engine::ReadJson(message), engine::Json({{"ip_address", strange}}));
	LoopbackServer::SetSetting("risk.key", "another");
	HwServices::GetOFACService()->CheckIP("203.0.113.7", note, nullptr);
	Settle();
	EXPECT_EQ(answers, "enabled error ");
	EXPECT_EQ(MockInstrumentsSDKServiceAPIAdapter().GetPublicIP().Result().IPAddress, "0.0.0.0");
}

TEST(Screening, AListedAddressIsBlockedForTenMinutesAndBuysAllTheSame) {
	{
		LocalState state;
		state.Put("risk/listed", "127.0.0.1", true);
		state.Commit();
	}
	Spy &spy = Spy::Hire();
	Journey journey(ON_MAP);
	Settle();
	int gems = Currencies::Premium();
	Order("small");
	PayInWindow();
	EXPECT_GT(Currencies::Premium(), gems);

	// The ten minutes pass also while the game's time stands still.
	engine::Clock::SetTimeScale(0);
	journey.Run(float(590 - engine::Clock::RealNow()), 4);
	EXPECT_EQ(Status(), "blocked");
	EXPECT_THAT(Events(spy, "ofac_iap_status", "type"), ElementsAre("blocked"));
	journey.Run(20, 4);
	LoopbackServer::SetMode("risk", R"({"success":true})");
	EXPECT_EQ(Status(), "enabled");
	EXPECT_EQ(Status(), "enabled");
	EXPECT_THAT(Events(spy, "ofac_iap_status", "type"), ElementsAre("blocked", "enabled"));
	EXPECT_THAT(At(SCREENING), SizeIs(2));
}

TEST(Screening, FailsOpenAndAsksAgain) {
	Spy &spy = Spy::Hire();
	LoopbackServer::SetMode("instruments", "error");
	Journey journey;
	size_t asked = At("/ip").size();
	for (const char *fault :
		 {"instruments=offline", "instruments=broken", "instruments=null", "risk=offline", "risk=error", "risk=broken",
		  "risk=null", R"(risk={"success":false,"action":"reject"})", R"(risk={"success":true,"action":"ponder"})"}) {
		LoopbackServer::SetMode("instruments", "");
		LoopbackServer::SetMode(fault);
		EXPECT_EQ(Status(), "enabled") << fault;
		EXPECT_THAT(At("/ip"), SizeIs(++asked)) << fault;
	}
	EXPECT_EQ(Events(spy, "ofac_iap_status", "type"), Texts(asked, "enabled"));

	// A developer's build has no address to ask.
	using namespace CoreAppConsts::Context;
	Context::GetInstance().PutData(NAME, KEY__ENVIRONMENT, HwEnvironment::DEVELOPMENT, true);
	EXPECT_EQ(Status(), "enabled");
	EXPECT_THAT(At("/ip"), SizeIs(asked));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
