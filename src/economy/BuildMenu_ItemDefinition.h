#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

class MatchObjectDefinition;

// A row of the build menu: a building, its price, and how long dragons work at it.
class BuildMenu_ItemDefinition {
public:
	BuildMenu_ItemDefinition() { NotBuilt("shops"); }

	int BuildTime_Hours = 0;
	int BuildTime_Mins = 0;
	int BuildTime_Seconds = 0;
	// In gems.
	int SpeedUpCost = 0;
	engine::Def<MatchObjectDefinition> ObjectDef;
};
