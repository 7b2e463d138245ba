#include "framework/HwApp.h"

#include "analytics/AnalyticsService.h"
#include "analytics/abtests/ABTestService.h"
#include "compliance/GDPRClientService.h"
#include "compliance/IIDService.h"
#include "framework/CommonUtils.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"
#include "framework/HwException.h"
#include "framework/HwLogger.h"
#include "framework/SceneAttachment.h"
#include "framework/ServiceLocator.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"

#include <cstdlib>
#include <utility>

using namespace CoreAppConsts::Context;

namespace {

constexpr const char *ANALYTICS_CONTEXT = "AnalyticsService";

bool s_initialized = false;
// Before this the app has no identity yet.
bool s_ctxInitialized = false;
bool s_gdprCompleted = false;
bool s_coreInitCompleted = false;
HwAppConfig s_config;

LogWriter Logger() {
	return HwLogger::GetLogWriter("HwApp");
}

HwException Failure(int errorCode, const std::string &argument) {
	// Errors name the class that fails.
	struct HwApp {};
	return HwExceptionHelper::CreateException(errorCode, typeid(HwApp), {argument});
}

void RequireContext(const char *constant) {
	if (!s_ctxInitialized)
		throw Failure(HwCoreErrors::SERVICE_PARAMETERS_ARE_NOT_SET_IN_CONTEXT__ERROR_CODE,
			std::string("CoreAppConsts.Context.") + constant);
}

template <class T>
T Read(const char *key, const char *constant, T otherwise) {
	RequireContext(constant);
	return Context::GetInstance().GetValue<T>(NAME, key, otherwise);
}

std::string ReadText(const char *key, const char *constant) {
	RequireContext(constant);
	std::any value = Context::GetInstance().GetData(NAME, key);
	const std::string *text = std::any_cast<std::string>(&value);
	return text ? *text : "";
}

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

void SaveStore() {
	if (ServiceLocator::Instance().HasService<IPersistencyService>())
		ServiceLocator::Instance().GetService<IPersistencyService>()->PersistData();
}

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
	SceneAttachment::GetInstance()->AddPauseListener(&SaveStoreOnPause);
	SceneAttachment::GetInstance()->AddQuitListener(&SaveStore);
}

void FinishStart() {
	Logger().Log(LogLevel::Custom, "GDPR boot complete event received... continuing to initialize the Hollowmir Core App...",
		HwLogger::COLOR__YELLOW);
	ServiceBatch batch;
	batch.Add<IABTestService>(std::make_shared<ABTestService>(s_config.OnABTestRegisterSuccessCallback,
		s_config.OnABTestRegisterFailCallback, s_config.OnABTestExitTestCallback,
		s_config.OnABTestBootFlowCompletedCallback));
	ServiceLocator::Instance().LoadServices(batch);
	s_initialized = true;
	Logger().Log(LogLevel::Custom,
		"Starting initialization Hollowmir Core App ended successfully! =============================",
		HwLogger::COLOR__GREEN);
	EventDispatcher::DispatchEvent(CoreAppConsts::EVENT_HWAPP_INIT_COMPLETE);
}

// Goes on once both the first services run and the player has signed in, in whichever order.
void FinishStartWhenReady() {
	if (!s_gdprCompleted || !s_coreInitCompleted)
		return;
	try {
		FinishStart();
	} catch (const std::exception &failure) {
		if (!s_config.OnStartFailedCallback)
			throw;
		s_config.OnStartFailedCallback(failure);
	}
}

void OnGDPRBootComplete(const std::string &, const EventDispatcher::EventPayload &) {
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
	EventDispatcher::AddEventListener(GDPRClientServiceConsts::EVENT__BOOT_COMPLETE, &OnGDPRBootComplete, true);

	s_config = config;
	if (!config.Validate())
		throw Failure(HwCoreErrors::SDK_NOT_CONFIGURED_PROPERLY_TO_RUN, "HwApp");
	logger.Info("Creating CoreApp context.");
	FillCoreContext();
	s_ctxInitialized = Context::GetInstance().HasContext(NAME) && Context::GetInstance().HasContext(ANALYTICS_CONTEXT);
	logger.Info("Updating necessary Core SDK contexts.");
	Context::GetInstance().PutData(ANALYTICS_CONTEXT, "Environment", Environment(), false);

	logger.Info(std::string("Starting core frameworks... [") + (s_ctxInitialized ? "True" : "False") + "]");
	LoadFirstServices();
	logger.Log(LogLevel::Custom, "Waiting for GDPR boot event...", HwLogger::COLOR__YELLOW);
	s_coreInitCompleted = true;
	FinishStartWhenReady();
}

bool HwApp::Initialized() {
	return s_initialized;
}

std::string HwApp::AppID() {
	return ReadText(KEY__APP_ID, "KEY__APP_ID");
}

HwPlatform HwApp::Platform() {
	return Read(KEY__PLATFORM, "KEY__PLATFORM", HwPlatform::UNKNOWN);
}

std::string HwApp::PlatformStr() {
	return ReadText(KEY__PLATFORM_STR, "KEY__PLATFORM_STR");
}

HwEnvironment HwApp::Environment() {
	return Read(KEY__ENVIRONMENT, "KEY__ENVIRONMENT", HwEnvironment::UNKNWON);
}

std::string HwApp::EnvironmentStr() {
	return ReadText(KEY__ENVIRONMENT_STR, "KEY__ENVIRONMENT_STR");
}

HwMode HwApp::RunMode() {
	return Read(KEY__APP_RUN_MODE, "KEY__APP_RUN_MODE", HwMode::DEBUG);
}

std::string HwApp::BundleID() {
	return ReadText(KEY__BUNDLE_ID, "KEY__BUNDLE_ID");
}

std::string HwApp::AppVersion() {
	return ReadText(KEY__BUNDLE_VERSION, "KEY__BUNDLE_VERSION");
}

int HwApp::AppBuildNumber() {
	return Read(KEY__BUNDLE_BUILD_NUMBER, "KEY__BUNDLE_BUILD_NUMBER", -1);
}

std::string AppSettings::bundleIdentifier() {
	return "bundleIdentifier";
}

std::string AppSettings::version() {
	return "9.9.9";
}

int AppSettings::buildNumber() {
	return 0;
}

std::string AppSettings::CurrentLocale() {
	for (const char *name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
		const char *locale = std::getenv(name);
		std::string_view text = locale ? locale : "";
		text = text.substr(0, text.find_first_of(".@"));
		if (text.find('_') != text.npos)
			return std::string(text);
	}
	return "en_US";
}
