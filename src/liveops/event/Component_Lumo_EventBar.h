#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

// The points of a live event, with its prizes. Event points fly to it.
class Component_Lumo_EventBar : public Singleton<Component_Lumo_EventBar> {
public:
	static void Describe(engine::Description<Component_Lumo_EventBar> &d) { NotBuilt("live event"); }
};
