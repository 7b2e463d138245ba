// The way to the loading screen's labels.

#include "app/GameLoader.h"
#include "framework/log/HwStartupLogging.h"

namespace {

// Looked up at each call and null while there is no GameLoader, so the methods below can be called
// before the loading screen exists.
engine::Ref<HwStartupLoggingUI> Labels() {
	return GameLoader::Instance ? GameLoader::Instance->HwStartupLoggingUI_ : nullptr;
}

} // namespace

void HwStartupLogging::DisplayUserId(const std::string &userId) {
	if (auto labels = Labels())
		labels->DisplayUserId(userId);
}

void HwStartupLogging::DisplayAppVersion(const std::string &appVersion) {
	if (auto labels = Labels())
		labels->DisplayAppVersion(appVersion);
}

void HwStartupLogging::Log(const std::string &text) {
	// Without labels the text is dropped, not kept for later.
	if (auto labels = Labels())
		labels->Log(text);
}
