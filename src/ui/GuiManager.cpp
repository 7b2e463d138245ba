#include "ui/GuiManager.h"

#include "app/foundation/Globals.h"
#include "engine/core/Description.h"

std::deque<DevMessage> GuiManager::MessageQueue;

void GuiManager::ErrorMessage(std::string_view message, bool showTrace) {
	Globals::RecordException("Error", message);
}

void GuiManager::ErrorMessage(const std::exception &e, std::string_view message) {
	Globals::RecordException(e);
}

void GuiManager::Describe(engine::Description<GuiManager> &d) {
	d.Operation("SwapToBonusPointSoundAndVFX", &GuiManager::SwapToBonusPointSoundAndVFX);
}

REGISTER_COMPONENT(GuiManager)
