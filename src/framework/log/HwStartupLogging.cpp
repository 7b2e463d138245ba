#include "framework/log/HwStartupLogging.h"

#include "app/GameLoader.h"
#include "engine/core/Description.h"
#include "engine/widgets/Label.h"

namespace {

engine::Ref<HwStartupLoggingUI> Labels() {
	return GameLoader::Instance ? GameLoader::Instance->HwStartupLoggingUI_ : nullptr;
}

void Show(engine::Ref<engine::Label> label, const std::string &text) {
	if (label)
		label->SetText(text);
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
	if (auto labels = Labels())
		labels->Log(text);
}

void HwStartupLoggingUI::Awake() {
	DisplayUserId("");
	DisplayAppVersion("");
	Log("");
}

void HwStartupLoggingUI::DisplayUserId(const std::string &userId) {
	Show(UserIdLabel, userId);
}

void HwStartupLoggingUI::DisplayAppVersion(const std::string &appVersion) {
	Show(VersionLabel, appVersion);
}

void HwStartupLoggingUI::Log(const std::string &text) {
	Show(LogLabel, text);
}

void HwStartupLoggingUI::Describe(engine::Description<HwStartupLoggingUI> &d) {
	d.Field("UserIdLabel", &HwStartupLoggingUI::UserIdLabel);
	d.Field("VersionLabel", &HwStartupLoggingUI::VersionLabel);
	d.Field("LogLabel", &HwStartupLoggingUI::LogLabel);
}
REGISTER_COMPONENT(HwStartupLoggingUI)
