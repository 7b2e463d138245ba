/*
 * Runs the A/B test service against the loopback server and follows a variant through its life:
 * offered at registration, applied to the game's settings, read back at a restart and withdrawn
 * once its users are released. One long test does this in order, since most steps start from the
 * store that the step before has left. Restart builds a new service over that store, runs frames
 * until its flow is over and returns what the callbacks said as one text. The server's journal and
 * the stored strings then show what was sent and what was kept.
 */
#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/ABTestService.h"
#include "analytics/abtests/HwABTestUtils.h"
#include "engine/core/Engine.h"
#include "engine/log/CrashReporter.h"
#include "engine/web/Web.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/Context.h"
#include "framework/HwException.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/user/UserData.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <algorithm>

using namespace BrightmarrowAppConfig;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// CONFIG holds, among other things, the keys of tests that were left without the backend knowing.
// CURRENT holds the test that runs, or the word null.
constexpr const char *CONFIG = "sttg/abservice/config";
constexpr const char *CURRENT = "sttg/abservice/abconfig";

template <class F>
void StepUntil(F happened, float seconds = 0.01f) {
	// The limit of 2000 rounds turns a wait that would never end into a failed check. The network
	// is polled before each frame, so an answer can take effect in that same frame.
	for (int i = 0; i < 2000 && !happened(); i++) {
		engine::Web::Poll(5);
		engine::Engine::Step(seconds);
	}
	EXPECT_TRUE(happened());
}

// What was asked, without what the other services exchange meanwhile.
std::vector<LoopbackServer::Request> Asked() {
	std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
	std::erase_if(requests,
				  [](const auto &request) { return request.service != "abtests" && request.service != "account"; });
	return requests;
}

// Gives method and path in the order of arrival, so that a test can also see that nothing was
// asked.
std::vector<std::string> Requests() {
	std::vector<std::string> requests;
	for (const LoopbackServer::Request &request : Asked())
		requests.push_back(request.method + " " + request.path);
	return requests;
}

// A new run of the service over the same store, until its flow has ended. Tells how it ended.
std::string Restart(const std::string &mode, float seconds = 0.01f, bool leavesItsTest = false) {
	// The mode is set before the service exists because its flow begins with Start, and the
	// journal is cleared so that it covers this run alone.
	LoopbackServer::SetMode("abtests", mode);
	LoopbackServer::ClearJournal();
	// The callbacks append to one text, so a second call would show up in it; an empty result
	// means that none of the three was made.
	std::string outcome;
	int ends = 0;
	auto service = std::make_shared<ABTestService>(
		[&](std::shared_ptr<ABTestInstanceData> test) { outcome += "accepted " + test->TestKey; },
		[&](int code, const std::string &message) { outcome += std::to_string(code) + " " + message; },
		[&](const std::string &testKey, const std::string &) {
			outcome += "left " + testKey;
			// Leaving a test is what puts the settings back, so this has to delete the stored
			// variant as the game would.
			HwABTestUtils::DeleteAllABTestData();
		},
		[&] { ends++; });
	ServiceDecorator run(service);
	run.Awake();
	run.Start();
	StepUntil([&] { return service->IsABTestLoaded(); }, seconds);
	EXPECT_FALSE(service->IsABTestLoading());
	if (leavesItsTest) {
		EXPECT_TRUE(service->ForceToExitCurrentTest());
		EXPECT_FALSE(service->IsInABTest());
	}
	// Whatever is still on its way comes in.
	StepUntil([] { return engine::Web::Running() == 0; });
	// The callbacks hold references to locals of this function, so the last answers have to be
	// dealt with before it returns.
	engine::Engine::Steps(3);
	// Answers that come in after the flow is over must not end it a second time.
	EXPECT_EQ(ends, 1);
	return outcome;
}

// The registry lives as long as the process, so one test sees several runs.
TEST(ABTestsTest, AVariantChangesTheGameUntilItsTestEnds) {
	DataFolder folder;
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	UserData::wx = WeChatUserData();
	// A mode can be the very answer to give. This one mixes good values with a feature that
	// doesn't exist, foo, and a time that is no number.
	LoopbackServer::SetMode(
		"abtests",
		R"({"testKey":"t","variantKey":"v","testSlug":"s","testInstanceStatus":"ACCEPTED",)"
		R"("variantData":{"abonus_enabled":true,"locked_chest_cost":1.5,"foo":1,"egg_bank":{"isEnabled":false},"mirt_refresh_time":"soon"}})");
	bool isReady = false;
	HwServices::Init([&] { return isReady = true; });
	StepUntil([&] { return isReady && HwServices::GetABTestService()->IsABTestLoaded(); });
	EXPECT_THAT(Requests(), ElementsAre("GET /login/login", "POST /v2/register"));
	EXPECT_THAT(Asked().at(1).body, HasSubstr(R"("platform":"android")"));
	EXPECT_THAT(Asked().at(1).body, HasSubstr(R"("type":"NEW_USER")"));

	// The refresh time keeps its 24 because "soon" can't be read; one bad value doesn't spoil the
	// others.
	auto hasVariant = [] {
		return ALARM_BONUSES_ENABLED() && CHEST_PRICE_MULTIPLIER() == 1.5f && !EGG_BANK_DATA().isEnabled &&
			   MIRT_REFRESH_TIME() == 24;
	};
	EXPECT_TRUE(hasVariant());
	EXPECT_EQ(std::ranges::count(engine::CrashReporter::Records(), "Unknown AB test feature",
								 &engine::CrashReporter::Record::name),
			  1);
	// As at the next start.
	for (const std::string &key : HwABTestUtils::REGISTERED_AB_TEST_FEATURES)
		Context::GetInstance().RemoveData("qdsettingsctx", key);
	EXPECT_FALSE(hasVariant());
	// The variant comes back from the store alone, with no request to the server.
	HwABTestUtils::ReadPersistedABTestConfigToContext();
	EXPECT_TRUE(hasVariant());

	// A test that runs is only asked about by its key, without a new registration, and an error in
	// the answer leaves the variant in force.
	EXPECT_EQ(Restart(""), "");
	EXPECT_THAT(Requests(), ElementsAre("GET /v2/test/t"));
	EXPECT_EQ(Restart("error"), "");
	EXPECT_TRUE(hasVariant());
	EXPECT_EQ(Restart(R"({"testStatus":"USERS_RELEASED"})"), "left t");
	EXPECT_FALSE(ALARM_BONUSES_ENABLED());
	EXPECT_EQ(CHEST_PRICE_MULTIPLIER(), 1);
	IPersistencyService *store = HwServices::GetDB();
	EXPECT_EQ(store->GetString(CURRENT), "null");
	EXPECT_THAT(store->GetString("sttg/abservice/abtest_history"), HasSubstr(R"("LeaveAppVersion":"9.9.9")"));

	// The next registration waits for half a day.
	EXPECT_EQ(Restart(""), "");
	EXPECT_THAT(Requests(), ElementsAre());
	// Spoiling both stored texts makes the service forget its wait and its test, so each call
	// registers afresh.
	auto register_ = [&](const std::string &mode, const char *config = "damaged", float seconds = 0.01f) {
		store->SetString(CONFIG, config);
		store->SetString(CURRENT, "{");
		return Restart(mode, seconds);
	};
	EXPECT_EQ(register_(""), "904 INVALID_JSON");
	EXPECT_EQ(register_("broken"), "10000 INVALID_JSON");
	EXPECT_EQ(register_("null"), "10000 INVALID_JSON");
	// The brackets match, but 100,000 levels of them must end as an error and not exhaust the
	// stack.
	EXPECT_EQ(register_(R"({"variantData":)" + std::string(100'000, '[') + std::string(100'000, ']') + "}"),
			  "10000 INVALID_JSON");
	EXPECT_EQ(register_("error"), "10002 Under maintenance");
	EXPECT_THAT(register_("offline"), HasSubstr("10000 "));
	// Eleven frames of a second are enough.
	EXPECT_EQ(register_("slow", "damaged", 1), "10000 Timeout");
	EXPECT_EQ(register_(R"({"testKey":"a","testSlug":"s"})"), "905 INVALID_VARIANT");
	// Numbers are taken where texts are expected: the key 7 and the start date are kept as
	// strings.
	EXPECT_EQ(register_(R"({"testKey":7,"variantData":{},"startDate":1700000000,"testInstanceStatus":"ACCEPTED"})"),
			  "accepted 7");
	EXPECT_THAT(store->GetString(CURRENT), HasSubstr(R"("startDate":"1700000000")"));
	// The slash in the key must reach the server as %2F, or it would split the path.
	std::string offer = R"({"testKey":"a/b","variantData":{},"testInstanceStatus":"ASSIGNED"})";
	// The key is on the list of tests already left, so the client turns the offer down and tells
	// the server why.
	EXPECT_EQ(register_(offer, R"({"forcedExitButNotNotifiedTestKeyList":["a/b"]})"), "906 CLIENT_FORCED_TO_REJECT");
	EXPECT_THAT(Asked().back().body,
				HasSubstr(R"("testInstanceStatus":"REJECTED","reason":"CLIENT_FORCED_TO_REJECT")"));

	// The word that it is accepted gets lost, and is said again at the next start.
	EXPECT_EQ(register_(offer), "");
	EXPECT_THAT(Requests(), ElementsAre("POST /v2/register", "POST /v2/test/a%2Fb/notify-status"));
	EXPECT_THAT(store->GetString(CURRENT), HasSubstr(R"("testInstanceStatus":"ASSIGNED")"));
	EXPECT_EQ(Restart(""), "accepted a/b");
	EXPECT_THAT(Requests(), ElementsAre("GET /v2/test/a%2Fb", "POST /v2/test/a%2Fb/notify-status"));
	EXPECT_THAT(store->GetString(CURRENT), HasSubstr(R"("testInstanceStatus":"ACCEPTED")"));

	// A test that the game leaves by itself is remembered until the backend has heard of it.
	std::string accepted = store->GetString(CURRENT);
	// The test is left at once although the server can't be told, so its key goes on the list in
	// CONFIG.
	EXPECT_EQ(Restart("offline", 0.01f, true), "");
	EXPECT_THAT(store->GetString(CONFIG), HasSubstr(R"(["a/b"])"));
	EXPECT_EQ(store->GetString(CURRENT), "null");
	// Puts the accepted test back, so that the same exit can be played with a server that answers;
	// the list then ends up empty.
	store->SetString(CURRENT, accepted);
	store->SetString(CONFIG, "{}");
	EXPECT_EQ(Restart("", 0.01f, true), "");
	EXPECT_THAT(store->GetString(CONFIG), HasSubstr("[]"));

	LoopbackServer::SetMode("abtests", "");
	engine::Engine::Stop();
}

} // namespace
