#include "framework/log/HwStartupLogging.h"

#include "engine/core/Description.h"
#include "engine/widgets/Label.h"

namespace {

void Show(engine::Ref<engine::Label> label, const std::string &text) {
	if (label)
		label->SetText(text);
}

} // namespace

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
