/*
 * Offers the switch to bonus point ticking to the engine by name.
 */
#include "ui/GuiManager.h"

#include "engine/core/Description.h"

void GuiManager::Describe(engine::Description<GuiManager> &d) {
	d.Operation("SwapToBonusPointSoundAndVFX", &GuiManager::SwapToBonusPointSoundAndVFX);
}

REGISTER_COMPONENT(GuiManager)
