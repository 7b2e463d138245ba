#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

#include <map>
#include <string>

class MatchObjectDefinition;

// Which chest and which vault hold the eggs of a breed.
namespace EggNestChestMap {

struct Homes {
	engine::Def<MatchObjectDefinition> chest;
	engine::Def<MatchObjectDefinition> vault;
};
// By the egg's kind.
inline std::map<std::string, Homes> HomesOfEggs;

// Both are none for an egg that has no such home.
inline engine::Def<MatchObjectDefinition> TryGetChestDefinition(const std::string &forEgg) {
	NotBuilt("clock rewards"); // No sheet fills the table.
	return HomesOfEggs.contains(forEgg) ? HomesOfEggs[forEgg].chest : nullptr;
}
inline engine::Def<MatchObjectDefinition> TryGetVaultDefinition(const std::string &forEgg) {
	return HomesOfEggs.contains(forEgg) ? HomesOfEggs[forEgg].vault : nullptr;
}

} // namespace EggNestChestMap
