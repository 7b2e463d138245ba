/*
 * Takes the whole chain of services through its start, once with a failure in it and once to the
 * end. Init starts the first services, the event "gdpr-boot-complete" stands for the player's
 * sign-in, and the rest follows behind both. The event is sent during the start, after it and
 * twice, as the order isn't fixed and the rest may run only once. Before a stage is reached its
 * services answer with error codes, which the tests compare. Finally the ids and the saving on
 * pause and quit are checked.
 */
#include "framework/HwServices.h"

#include "analytics/abtests/IABTestService.h"
#include "compliance/identity/IIDService.h"
#include "compliance/identity/IInstrumentsSDKService.h"
#include "engine/core/Engine.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "support/DataFolder.h"
#include "support/LoadSteps.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using testing::ElementsAre;
using testing::MatchesRegex;

namespace {

// 0 means that no HwException came; a failure of another type passes through and fails the test.
int ErrorOf(const std::function<void()> &call) {
	try {
		call();
	} catch (const HwException &failure) {
		return failure.ErrorCode;
	}
	return 0;
}

// Sends the sign-in event from within a log message, which places it exactly between two steps of
// the start without a hook in the services.
struct SignInDuringStart final : engine::LogSink {
	void Write(const engine::LogMessage &message) override {
		if (message.text.ends_with("preStart UserService"))
			EventDispatcher::DispatchEvent("gdpr-boot-complete");
	}
};

// A feature that fails in its turn, after the player has signed in.
TEST(StartTest, WhoeverStartedItHearsOfAFailure) {
	DataFolder folder;
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	ContextBuilder().BeginContext("AnalyticsService").EndContext().BeginContext("ctx/abservice");
	// An empty configuration is refused before the start, so the same process can start properly
	// below.
	EXPECT_EQ(ErrorOf([] { HwApp::Init({}); }), 10004);
	// Fails after the services are up. The exception must come out in OnStartFailedCallback and
	// not in whoever sent the event.
	EventDispatcher::AddEventListener(
		"hwapp-init-complete",
		[](const std::string &, const EventDispatcher::EventPayload &) { throw std::runtime_error("no flour"); });
	// Failures are appended, so a second start would read "no flourno flour".
	std::string heard;
	HwAppConfig config;
	config.HwAppID = "test";
	config.OnABTestRegisterSuccessCallback = [](std::shared_ptr<ABTestInstanceData>) {};
	config.OnABTestRegisterFailCallback = [](int, const std::string &) {};
	config.OnABTestExitTestCallback = [](const std::string &, const std::string &) {};
	config.OnABTestBootFlowCompletedCallback = [] {};
	config.OnStartFailedCallback = [&](const std::exception &failure) { heard += failure.what(); };

	// The player is signed in while the first services are still starting; the start goes on behind them, and once.
	auto early = std::make_shared<SignInDuringStart>();
	// Has to be added before Init, as the message it waits for is written inside it.
	engine::Log::Add(early);
	HwApp::Init(config);
	engine::Log::Remove(early);
	EXPECT_TRUE(ServiceLocator::Instance().HasService<IIDService>());
	EXPECT_EQ(heard, "no flour");
	// Signing in again must not repeat the rest of the start.
	EventDispatcher::DispatchEvent("gdpr-boot-complete");
	EXPECT_EQ(heard, "no flour");
	engine::Engine::Stop();
}

// The registry lives as long as the process, so one test sees the whole start.
TEST(StartTest, AllServicesStartAndThenTheGameHasItsTurn) {
	DataFolder folder;
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	// Registered before the start, so that it receives the analytics steps in their order.
	auto reports = std::make_shared<LoadSteps>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAnalyticsService>(reports));
	// Nothing is started yet, which has a code of its own, unlike the 10002 of a service that
	// comes later.
	EXPECT_EQ(ErrorOf([] { HwApp::AppBuildNumber(); }), 10001);

	int turns = 0;
	// Runs only after the sign-in below; by then both stages must have been reported.
	HwServices::Init([&] {
		EXPECT_TRUE(HwServices::isReady());
		EXPECT_THAT(reports->steps, ElementsAre("1 core_services_init", "2 additional_services_init"));
		turns++;
		return true;
	});
	// The player has not signed in, and no test has said anything about the settings.
	EXPECT_TRUE(Context::GetInstance().GetValue<bool>("qdsettingsctx", "sttg/rewardedenabled"));
	EXPECT_TRUE(HwServices::GetDB());
	// The store is there after the first stage, but the timers wait for the sign-in.
	EXPECT_EQ(ErrorOf([] { HwServices::GetTimerService(); }), 10002);
	EXPECT_EQ(HwUtils::GetFramesPerSecond(), "");
	EventDispatcher::DispatchEvent("gdpr-boot-complete");
	// Sent twice on purpose: turns must still be 1.
	EventDispatcher::DispatchEvent("gdpr-boot-complete");
	engine::Engine::Steps(3);
	EXPECT_EQ(turns, 1);
	// Empty before the start was complete, and "NaN" after it.
	EXPECT_EQ(HwUtils::GetFramesPerSecond(), "NaN");

	ServiceLocator &services = ServiceLocator::Instance();
	EXPECT_TRUE(services.HasService<IABTestService>());
	EXPECT_TRUE(services.HasService<IInstrumentsSDKService>());
	EXPECT_TRUE(HwServices::GetLevelTestToolService());
	EXPECT_EQ(HwApp::PlatformStr() + " " + HwApp::EnvironmentStr(), "android production");
	EXPECT_EQ(HwApp::RunMode(), HwMode::PRODUCTION);
	// Without the number in the context the answer falls back to -1 and doesn't throw.
	Context::GetInstance().RemoveData("ctx/coreapp", "bundlebuildnumber");
	EXPECT_EQ(HwApp::AppBuildNumber(), -1);

	// Who this installation is
	std::string userID = HwServices::GetUserService()->GetUserID();
	EXPECT_THAT(userID, MatchesRegex("[0-9a-f]{32}"));
	EXPECT_TRUE(HwServices::GetUserService()->IsFirstInstall());
	// The same id has to be found in the service, in the store and in the context.
	EXPECT_EQ(HwServices::GetDB()->GetString("userService_UserId"), userID);
	EXPECT_EQ(Context::GetInstance().GetValue<std::string>("ctx/coreapp", "userid"), userID);
	IIDService *ids = services.GetService<IIDService>();
	EXPECT_FALSE(ids->GetGameCenterID());
	// An empty id is accepted but doesn't take the place: "y" can still be set. After that the
	// place is taken and "z" is refused.
	EXPECT_TRUE(ids->AssignAmazonID(""));
	EXPECT_TRUE(ids->AssignAmazonID("y"));
	EXPECT_FALSE(ids->AssignAmazonID("z"));
	auto stored = nlohmann::json::parse(HwServices::GetDB()->GetString("sttg/id/idmap"));
	// Just the two ids that exist; the missing Game Center id leaves no empty entry.
	EXPECT_EQ(stored.size(), 2u);
	EXPECT_EQ(stored["amazon_id"], "y");
	EXPECT_THAT(std::string(stored["hwdevice_id"]), MatchesRegex("[0-9a-f]{32}"));

	// What was set without a flush reaches the disk when the player leaves.
	HwServices::GetDB()->SetInt("last", 7);
	engine::Engine::Pause(true);
	// Drops what is in memory and reads the disk, so the 7 can only come from the save at the
	// pause.
	engine::Preferences::Reload();
	EXPECT_EQ(engine::Preferences::GetInt("last"), 7);
	engine::Engine::Pause(false);
	HwServices::GetDB()->SetInt("last", 8);
	engine::Engine::Quit();
	// The save at quitting needs a step before it can be seen on disk.
	engine::Engine::Steps(1);
	engine::Preferences::Reload();
	EXPECT_EQ(engine::Preferences::GetInt("last"), 8);
	engine::Engine::Stop();
}

} // namespace
