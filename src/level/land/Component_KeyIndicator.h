#pragma once

#include "engine/core/Component.h"

// Floats over a keyhole and tells what it needs.
class Component_KeyIndicator : public engine::Component {
public:
	void ShowInfoPopup() {}
	void ShowDeadInfoPopup() {}
};
