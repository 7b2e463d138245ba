/*
 * Answers which app is running, from the values in the "ctx/coreapp" context, and gives the
 * build's own data and the player's locale. The getters go through Read or ReadText, which both
 * refuse to answer until s_ctxInitialized is set.
 */
#include "framework/HwApp.h"

#include "framework/Context.h"
#include "framework/HwException.h"

#include <cstdlib>

using namespace CoreAppConsts::Context;

namespace {

void RequireContext(const char *constant) {
	// Errors name the class that fails.
	struct HwApp {};
	// The local struct hides the namespace of the same name, so the flag needs the leading colons.
	if (!::HwApp::s_ctxInitialized)
		throw HwExceptionHelper::CreateException(HwCoreErrors::SERVICE_PARAMETERS_ARE_NOT_SET_IN_CONTEXT__ERROR_CODE,
												 typeid(HwApp), {std::string("CoreAppConsts.Context.") + constant});
}

template <class T>
T Read(const char *key, const char *constant, T otherwise) {
	RequireContext(constant);
	// A value has to be stored as exactly T, so the platform goes in as HwPlatform and not as an
	// int.
	return Context::GetInstance().GetValue<T>(NAME, key, otherwise);
}

std::string ReadText(const char *key, const char *constant) {
	RequireContext(constant);
	std::any value = Context::GetInstance().GetData(NAME, key);
	// The pointer form of any_cast gives null instead of throwing, so a missing value and one of
	// another type both read as an empty text.
	const std::string *text = std::any_cast<std::string>(&value);
	return text ? *text : "";
}

} // namespace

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

// The game comes in no package that would name these three. The remote services know it by these values.
std::string AppSettings::bundleIdentifier() {
	return "bundleIdentifier";
}

std::string AppSettings::version() {
	return "9.9.9";
}

// This edition does not number its builds.
int AppSettings::buildNumber() {
	return 0;
}

std::string AppSettings::CurrentLocale() {
	for (const char *name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
		const char *locale = std::getenv(name);
		// getenv gives null for an unset variable, from which no string_view may be made.
		std::string_view text = locale ? locale : "";
		// Cuts off encoding and modifier: "de_DE.UTF-8" becomes "de_DE". "C.UTF-8" becomes "C",
		// which has no region, so the next variable is tried.
		text = text.substr(0, text.find_first_of(".@"));
		if (text.find('_') != text.npos)
			return std::string(text);
	}
	return "en_US";
}
