#pragma once

#include "foundation/collections/UberDictionary.h"

#include <string>

// Which enemies come into a level, and when. There are none yet.
class EnemyScenarioDefinition {
public:
	static inline UberDictionary<std::string, engine::Def<EnemyScenarioDefinition>> Scenarios{
		"Scenarios", "EnemyScenarioDefinition"};
};
