#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// Floats over a keyhole and tells what it needs.
class Component_KeyIndicator : public engine::Component {
public:
	void ShowInfoPopup() { NotBuilt("board life"); }
	void ShowDeadInfoPopup() { NotBuilt("board life"); }
};
