#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

#include <string>

// The panel that offers one of the camp's three golden lands.
class Component_Lumo_PremiumLand : public engine::Component {
public:
	// It can be bought only with its goal complete.
	void ShowForPremiumLandId(const std::string &id, bool isGoalComplete) { NotBuilt("shops"); }
};
