#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The button of the shop, or of one of its tabs, with a pip that counts what the player can afford.
class Component_Lumo_ShopButton : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_ShopButton> &d) { NotBuilt("shops"); }
};
