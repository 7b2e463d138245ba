// The framework's start: which services come first, and what waits for the player's sign-in.

#include "analytics/AnalyticsService.h"
#include "analytics/abtests/ABTestService.h"
#include "compliance/data_policy/GDPRClientService.h"
#include "compliance/identity/IDService.h"
#include "engine/text/Strings.h"
#include "framework/CommonUtils.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwAppVersionTracker.h"
#include "framework/HwException.h"
#include "framework/HwLogger.h"
#include "framework/SceneAttachment.h"
#include "framework/ServiceLocator.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "framework/user/UserService.h"

#include <utility>

using namespace CoreAppConsts::Context;

namespace {

// ContextInitializer writes a context under this same name, so the two must be changed together.
constexpr const char *ANALYTICS_CONTEXT = "AnalyticsService";

// This flag and the next are the two halves of the gate in FinishStartWhenReady. Nothing here sets
// either back to false.
bool s_gdprCompleted = false;
bool s_coreInitCompleted = false;
bool s_versionTrackerEnabled = false;
// A copy, because the callbacks in it are still needed after Init has returned, when the sign-in
// comes late.
HwAppConfig s_config;

LogWriter Logger() {
	return HwLogger::GetLogWriter("HwApp");
}

// Reads s_config, so Init must have stored the config before. A config without a mode counts as
// PRODUCTION.
void FillCoreContext() {
	HwPlatform platform = HwPlatform::ANDROID;
	HwEnvironment environment = HwEnvironment::PRODUCTION;
	ContextBuilder()
		.BeginContext(NAME)
		.PutData(KEY__SDK_VERSION, CoreAppConsts::SDK_VERSION)
		.PutData(KEY__APP_ID, s_config.HwAppID)
		.PutData(KEY__PLATFORM, platform)
		.PutData(KEY__PLATFORM_STR, CommonUtils::EnumToString(platform, true))
		.PutData(KEY__ENVIRONMENT, environment)
		.PutData(KEY__ENVIRONMENT_STR, CommonUtils::EnumToString(environment, true))
		.PutData(KEY__APP_RUN_MODE, s_config.Mode.value_or(HwMode::PRODUCTION))
		.PutData(KEY__BUNDLE_ID, AppSettings::bundleIdentifier())
		.PutData(KEY__BUNDLE_VERSION, AppSettings::version())
		.PutData(KEY__BUNDLE_BUILD_NUMBER, AppSettings::buildNumber());
}

// The flag counts only as text: " True " turns tracking on, while a bool or a missing value leaves
// it off. The cast through a pointer gives null for a wrong type, where a cast by value would
// throw.
bool IsVersionTrackingAskedFor() {
	std::any flag = Context::GetInstance().GetData(NAME, KEY__VERSION_TRACKING_ENABLED);
	const std::string *text = std::any_cast<std::string>(&flag);
	return text && engine::EqualsIgnoreCase(engine::Trim(*text), "true");
}

// Does nothing as long as no persistency service is registered, so it can be called at any moment.
void SaveStore() {
	if (ServiceLocator::Instance().HasService<IPersistencyService>())
		ServiceLocator::Instance().GetService<IPersistencyService>()->PersistData();
}

// The listener hears of both pausing and resuming, and only pausing needs a write.
void SaveStoreOnPause(bool paused) {
	if (paused)
		SaveStore();
}

void LoadFirstServices() {
	ServiceBatch batch;
	batch
		.Add<IPersistencyService>(std::make_shared<PersistencyService>(
			std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()}))
		.Add<IUserService>(std::make_shared<UserService>())
		.Add<IAnalyticsService>(std::make_shared<AnalyticsService>())
		.Add<IIDService>(std::make_shared<IDService>())
		.Add<IGDPRClientService>(std::make_shared<GDPRClientService>(s_config.OnDeleteDataFromDeviceCallback));
	ServiceLocator::Instance().LoadServices(batch);
	// Android may end a paused app without letting it quit in order, so the store is written on
	// pause as well as on quit.
	SceneAttachment::GetInstance()->AddPauseListener(&SaveStoreOnPause);
	SceneAttachment::GetInstance()->AddQuitListener(&SaveStore);
}

void FinishStart() {
	Logger().Log(LogLevel::Custom,
				 "GDPR boot complete event received... continuing to initialize the Hollowmir Core App...",
				 HwLogger::COLOR__YELLOW);
	if (s_versionTrackerEnabled)
		HwAppVersionTracker::Track();
	ServiceBatch batch;
	batch.Add<IABTestService>(
		std::make_shared<ABTestService>(s_config.OnABTestRegisterSuccessCallback, s_config.OnABTestRegisterFailCallback,
										s_config.OnABTestExitTestCallback, s_config.OnABTestBootFlowCompletedCallback));
	ServiceLocator::Instance().LoadServices(batch);
	// Set before the event goes out, so a listener that asks already finds the app initialized. If
	// loading the service above throws, the flag stays false and no event is sent.
	HwApp::s_initialized = true;
	Logger().Log(LogLevel::Custom,
				 "Starting initialization Hollowmir Core App ended successfully! =============================",
				 HwLogger::COLOR__GREEN);
	EventDispatcher::DispatchEvent(CoreAppConsts::EVENT_HWAPP_INIT_COMPLETE);
}

// Goes on once both the first services run and the player has signed in, in whichever order.
void FinishStartWhenReady() {
	// Called from both sides, by Init and by the sign-in event. The first call finds one flag
	// still false and returns, and the second goes through.
	if (!s_gdprCompleted || !s_coreInitCompleted)
		return;
	try {
		FinishStart();
	} catch (const std::exception &failure) {
		// Without a callback the exception goes on to the caller, which is either Init or the code
		// that dispatched the sign-in event. With one, the callback gets it and the caller sees a
		// normal return.
		if (!s_config.OnStartFailedCallback)
			throw;
		s_config.OnStartFailedCallback(failure);
	}
}

void OnGDPRBootComplete(const std::string &, const EventDispatcher::EventPayload &) {
	// Only the first event passes. A repeated one would otherwise load the test service and
	// announce the finished start again.
	if (std::exchange(s_gdprCompleted, true))
		return;
	FinishStartWhenReady();
}

} // namespace

void HwApp::Init(const HwAppConfig &config) {
	LogWriter logger = Logger();
	if (s_initialized) {
		logger.Log(LogLevel::Custom, "Hollowmir Core App already initialized, skipping init this request!!!",
				   HwLogger::COLOR__GREEN);
		return;
	}
	logger.Log(LogLevel::Custom,
			   "Starting initialization Hollowmir Core App =================================================",
			   HwLogger::COLOR__GREEN);
	logger.Info("Starting HwErrorRepository...");
	HwErrorRepository::Start();
	// The listener is in place before LoadFirstServices starts the service that handles the
	// sign-in, so an event sent during loading isn't lost. It is remembered in s_gdprCompleted
	// until Init has finished its part.
	EventDispatcher::AddEventListener(GDPRClientServiceConsts::EVENT__BOOT_COMPLETE, &OnGDPRBootComplete, true);

	s_config = config;
	if (!config.Validate()) {
		// Errors name the class that fails.
		struct HwApp {};
		throw HwExceptionHelper::CreateException(HwCoreErrors::SDK_NOT_CONFIGURED_PROPERLY_TO_RUN, typeid(HwApp),
												 {"HwApp"});
	}
	logger.Info("Creating CoreApp context.");
	FillCoreContext();
	s_versionTrackerEnabled = IsVersionTrackingAskedFor();
	// Asked before the environment is put into the analytics context below, so the answer tells
	// whether that context was there already. A false answer doesn't stop the start.
	s_ctxInitialized = Context::GetInstance().HasContext(NAME) && Context::GetInstance().HasContext(ANALYTICS_CONTEXT);
	logger.Info("Updating necessary Core SDK contexts.");
	Context::GetInstance().PutData(ANALYTICS_CONTEXT, "Environment", Environment(), false);

	logger.Info(std::string("Starting core frameworks... [") + (s_ctxInitialized ? "True" : "False") + "]");
	LoadFirstServices();
	logger.Log(LogLevel::Custom, "Waiting for GDPR boot event...", HwLogger::COLOR__YELLOW);
	// Set only after the first services are loaded, as FinishStart builds on them. If the player's
	// sign-in was reported during loading, the next line finishes the start at once, and if not,
	// OnGDPRBootComplete does so later.
	s_coreInitCompleted = true;
	FinishStartWhenReady();
}
