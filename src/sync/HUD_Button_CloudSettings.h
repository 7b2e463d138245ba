#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

// The map's button of the cloud copy, which shows whether that is connected, at work or failing.
class HUD_Button_CloudSettings : public Singleton<HUD_Button_CloudSettings> {
public:
	void RefreshVisualState() { NotBuilt("cloud"); }

	static void Describe(engine::Description<HUD_Button_CloudSettings> &d) { NotBuilt("cloud"); }
};
