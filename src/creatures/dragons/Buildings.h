#pragma once

#include "board/object/AutonomyLevelID.h"
#include "engine/core/Ref.h"

class Monster;

// Finds a building site for a dragon.
namespace Buildings {

bool BuildingAvailableForWork();
// Sends the dragon to one of the free sites, by chance. False when there is none.
bool TryReserveABuildTarget(engine::Ref<Monster> monster, AutonomyLevelID autonomyLevel);

} // namespace Buildings
