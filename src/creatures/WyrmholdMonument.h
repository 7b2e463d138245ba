#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// A monument: when dragons have worked on it long enough, it becomes the next one of its chain.
class WyrmholdMonument : public engine::Component {
public:
	// Asks whether all dragons are to work on it.
	void Tapped() { NotBuilt("dragons"); }
};
