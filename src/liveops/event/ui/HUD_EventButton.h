#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The live event's button at the side of the HUD.
class HUD_EventButton : public engine::Component {
public:
	static void Describe(engine::Description<HUD_EventButton> &d) { NotBuilt("live event"); }

	engine::Ref<engine::SceneObject> button;
};
