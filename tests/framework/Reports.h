/*
 * Holds an analytics service that records loading steps, and a test that runs the whole start of
 * the app with a failure in it. The test signs the player in from inside a log call, lets a
 * listener throw when the start completes, and checks that the failure arrives at the callback of
 * the config once. The start works on objects shared by the process, so it can be tested only
 * where nothing has booted yet.
 */
#pragma once

#include "analytics/IAnalyticsService.h"

#include <any>
#include <string>
#include <vector>

// In place of the analytics service: writes down the steps of the start.
class Reports final : public IAnalyticsService {
public:
	void TrackEvent(const std::string &eventName, const AnalyticsParameters &data) override {
		// Parameters are read by position, so a load event must carry at least two. The second
		// value is written before the first.
		if (eventName == "load")
			steps.push_back(data[1].second + " " + data[0].second);
	}
	HwEnvironment Environment() const override { return HwEnvironment::TEST; }
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> &implementationEventDelegate() override {
		return m_event;
	}
	std::any CreateServerRevenueEvent(const std::string &, int, const AnalyticsParameters &) override { return {}; }
	void TrackRevenue(int, const AnalyticsParameters &) override {}
	void PublishEvent(std::shared_ptr<const AnalyticsImplementationEvent>) override {}
	void DestroyAnalyticsData() override {}
	void AddConfigFromContext(const std::string &, std::function<std::string()>) override {}
	void RemoveConfigFromContext(const std::string &) override {}
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	std::vector<std::string> steps;

private:
	engine::Event<std::shared_ptr<const AnalyticsImplementationEvent>> m_event;
};

// Uses the log as a hook: the line about UserService appears in the middle of HwApp::Init, and the
// event is dispatched right there, before Init has returned.
struct SignInDuringStart final : engine::LogSink {
	void Write(const engine::LogMessage &message) override {
		if (message.text.ends_with("preStart UserService"))
			EventDispatcher::DispatchEvent("gdpr-boot-complete");
	}
};

// A feature that fails in its turn, after the player has signed in.
TEST(StartTest, WhoeverStartedItHearsOfAFailure) {
	if (ServiceLocator::Instance().isBooted())
		GTEST_SKIP() << "needs a process of its own";
	DataFolder folder;
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	ContextBuilder().BeginContext("AnalyticsService").EndContext().BeginContext("ctx/abservice");
	// An empty config is refused with 10004, and the start further down must still work after
	// that.
	EXPECT_EQ(ErrorOf([] { HwApp::Init({}); }), 10004);
	// The exception must not leave HwApp::Init, which is called without a guard below, but reach
	// OnStartFailedCallback.
	EventDispatcher::AddEventListener("hwapp-init-complete",
		[](const std::string &, const EventDispatcher::EventPayload &) { throw std::runtime_error("no flour"); });
	std::string heard;
	HwAppConfig config;
	config.HwAppID = "test";
	config.OnABTestRegisterSuccessCallback = [](std::shared_ptr<ABTestInstanceData>) {};
	config.OnABTestRegisterFailCallback = [](int, const std::string &) {};
	config.OnABTestExitTestCallback = [](const std::string &, const std::string &) {};
	config.OnABTestBootFlowCompletedCallback = [] {};
	// Appends instead of assigning, so a second call would show as "no flourno flour".
	config.OnStartFailedCallback = [&](const std::exception &failure) { heard += failure.what(); };

	// The player is signed in while the first services are still starting; the start goes on behind them, and once.
	auto early = std::make_shared<SignInDuringStart>();
	// The sink has to be in place before Init, or it would miss the line it waits for. It is
	// removed afterwards, so that the later sign-in comes from the test alone.
	engine::Log::Add(early);
	HwApp::Init(config);
	engine::Log::Remove(early);
	EXPECT_TRUE(ServiceLocator::Instance().HasService<IIDService>());
	EXPECT_EQ(heard, "no flour");
	// Another sign-in must not run the start again, so the text stays the same.
	EventDispatcher::DispatchEvent("gdpr-boot-complete");
	EXPECT_EQ(heard, "no flour");
	engine::Engine::Stop();
}
