#pragma once

#include "app/foundation/UberDictionary.h"

#include <string>

// A kind of shot.
class ProjectileDefinition {
public:
	static inline UberDictionary<std::string, engine::Def<ProjectileDefinition>> Definitions{"Definitions",
		"ProjectileDefinition"};

	// None for an empty id, and after a report for an unknown one.
	static engine::Def<ProjectileDefinition> TryGetDef(const std::string &id);
};
