#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The clock that the HUD shows in a challenge level.
class Component_Lumo_LevelTimer : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_LevelTimer> &d) { NotBuilt("world map"); }
};
