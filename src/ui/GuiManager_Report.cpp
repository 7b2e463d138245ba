// Problems go to the log and to the crash reporter.
#include "devtools/DevMessage.h"
#include "foundation/Reports.h"
#include "ui/GuiManager.h"

std::deque<DevMessage> GuiManager::MessageQueue;

void GuiManager::ErrorMessage(std::string_view message, bool showTrace) {
	Globals::ReportError(message);
}

void GuiManager::ErrorMessage(const std::exception &e, std::string_view message) {
	Globals::ReportError(e, message);
}
