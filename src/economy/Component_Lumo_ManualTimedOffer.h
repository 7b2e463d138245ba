#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The camp's button for a timed bundle that is started by hand.
class Component_Lumo_ManualTimedOffer : public engine::Component {
public:
	void Init() { NotBuilt("offers"); }

	static void Describe(engine::Description<Component_Lumo_ManualTimedOffer> &d) { NotBuilt("offers"); }
};
