#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"

#include <exception>
#include <memory>
#include <optional>
#include <string>

struct ABTestInstanceData;

enum class HwMode { DEBUG, PRODUCTION, PRODUCTION_DEBUG };

enum class HwPlatform { UNKNOWN, EDITOR, IOS, ANDROID, AMAZON };
ENUM_NAMES(HwPlatform, UNKNOWN, EDITOR, IOS, ANDROID, AMAZON)

enum class HwEnvironment { UNKNWON, DEVELOPMENT, TEST, STAGING, PRODUCTION };
ENUM_NAMES(HwEnvironment, UNKNWON, DEVELOPMENT, TEST, STAGING, PRODUCTION)

namespace CoreAppConsts {
inline constexpr const char *SDK_VERSION = "0.10.1";
inline constexpr const char *EVENT_HWAPP_INIT_COMPLETE = "hwapp-init-complete";

namespace Context {
inline constexpr const char *NAME = "ctx/coreapp";
inline constexpr const char *KEY__SDK_VERSION = "SDKVersion";
inline constexpr const char *KEY__APP_ID = "hwappid";
inline constexpr const char *KEY__PLATFORM = "platform";
inline constexpr const char *KEY__PLATFORM_STR = "platformstr";
inline constexpr const char *KEY__ENVIRONMENT = "environment";
inline constexpr const char *KEY__ENVIRONMENT_STR = "environmentstr";
inline constexpr const char *KEY__APP_RUN_MODE = "apprunmode";
inline constexpr const char *KEY__BUNDLE_ID = "bundleid";
inline constexpr const char *KEY__BUNDLE_VERSION = "bundleversion";
inline constexpr const char *KEY__BUNDLE_BUILD_NUMBER = "bundlebuildnumber";
inline constexpr const char *KEY__USER_ID = "userid";
inline constexpr const char *KEY__VERSION_TRACKING_ENABLED = "versiontrackingenabled";
inline constexpr const char *KEY__VERSION_CHANGE_MIGRATOR_MAP = "versionchangemigratormap";
} // namespace Context
} // namespace CoreAppConsts

// How the framework starts.
struct HwAppConfig {
	bool Validate() const { return !HwAppID.empty(); }

	std::string HwAppID;
	engine::Callback<std::shared_ptr<ABTestInstanceData>> OnABTestRegisterSuccessCallback;
	// Hears a code and a message.
	engine::Callback<int, const std::string &> OnABTestRegisterFailCallback;
	// Hears the test's key, and an extra payload.
	engine::Callback<const std::string &, const std::string &> OnABTestExitTestCallback;
	engine::Callback<> OnABTestBootFlowCompletedCallback;
	engine::Callback<> OnDeleteDataFromDeviceCallback;
	// Hears what stopped the start after Init has returned.
	engine::Callback<const std::exception &> OnStartFailedCallback;
	std::optional<HwMode> Mode;
};

// The framework's own start: the first services, the wait for the player's sign-in, then the tests. After it, every
// service reads here which app this is.
namespace HwApp {

// How far the start has come, which only Init changes. Without its context the app has no identity yet.
inline bool s_ctxInitialized = false;
inline bool s_initialized = false;

// Returns when the first services run; the rest comes with "gdpr-boot-complete", and ends with "hwapp-init-complete".
void Init(const HwAppConfig &config);
bool Initialized();

// These throw HwException 10001 before Init has come so far.
std::string AppID();
HwPlatform Platform();
std::string PlatformStr();
HwEnvironment Environment();
std::string EnvironmentStr();
HwMode RunMode();
std::string BundleID();
std::string AppVersion();
int AppBuildNumber();

} // namespace HwApp

// What the build says of itself.
namespace AppSettings {
std::string bundleIdentifier();
std::string version();
int buildNumber();
// The game's icon carries no number on this platform.
inline int applicationIconBadgeNumber() {
	return 0;
}
inline void SetapplicationIconBadgeNumber(int) {}
// Gives the player's language and region, such as "en_US".
std::string CurrentLocale();
} // namespace AppSettings
