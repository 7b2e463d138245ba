#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Ranges.h"

#include <vector>

class MatchObjectDefinition;

// One row of the merchant's catalogue.
// NotBuilt("shops"): only what the list of drop rates reads is here.
class TimedShopMenu_ItemDefinition {
public:
	// The row's weight in the draw of its tier.
	int Weight = 0;
	// How often it can be bought once it is in stock.
	RangeI SaleLimitRange;
	engine::Def<MatchObjectDefinition> ObjectDef;
};

// The merchant's stall in the camp.
// NotBuilt("shops"): only what the list of drop rates reads is here.
class Component_Lumo_TimedShopMenu : public engine::Component {
public:
	// The rows from which the fourth, hidden slot is drawn.
	static inline std::vector<engine::Def<TimedShopMenu_ItemDefinition>> SlotMysteryMenuItemDefinitions;
};
