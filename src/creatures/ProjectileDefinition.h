#pragma once

#include "foundation/collections/UberDictionary.h"

#include <string>

// A kind of shot.
class ProjectileDefinition {
public:
	static UberDictionary<std::string, engine::Def<ProjectileDefinition>> Definitions;

	// None for an empty id, and after a report for an unknown one.
	static engine::Def<ProjectileDefinition> TryGetDef(const std::string &id);
};
