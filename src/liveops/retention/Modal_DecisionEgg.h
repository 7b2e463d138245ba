#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// Lets the player choose what a decision egg of the egg bank becomes.
class Modal_DecisionEgg : public engine::Component {
public:
	void Show() { NotBuilt("clock rewards"); }
	void Hide() { NotBuilt("clock rewards"); }
};
