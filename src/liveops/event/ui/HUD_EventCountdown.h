#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// Tells how long the live event goes on.
class HUD_EventCountdown : public engine::Component {
public:
	static void Describe(engine::Description<HUD_EventCountdown> &d) { NotBuilt("live event"); }
};
