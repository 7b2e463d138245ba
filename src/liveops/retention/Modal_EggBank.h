#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The egg bank's dialog, with the eggs that the player has collected.
class Modal_EggBank : public engine::Component {
public:
	void Show() { NotBuilt("clock rewards"); }
	void Hide() { NotBuilt("clock rewards"); }
};
