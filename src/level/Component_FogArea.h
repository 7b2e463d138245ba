#pragma once

#include "engine/core/Component.h"

// What stands over a group of fog: the goal that uncovers it.
class Component_FogArea : public engine::Component {
public:
	bool IsAnyPremiumType() const { return false; }
};
