/*
 * Tells whether any building site is open to work, and sends a dragon to a random site, which must
 * be reserved before the order to build is given.
 */
#include "creatures/dragons/Buildings.h"

#include "creatures/dragons/Monster.h"
#include "foundation/values/Chance.h"

#include <algorithm>

using engine::Ref;

bool Buildings::BuildingAvailableForWork() {
	return std::ranges::any_of(DrawnObject::Buildables,
							   [](const Ref<DrawnObject> &site) { return site->Build_IsAvailable(); });
}

bool Buildings::TryReserveABuildTarget(Ref<Monster> monster, AutonomyLevelID autonomyLevel) {
	// A site that refuses the reservation is passed over, and the next one in the shuffled copy is
	// tried.
	for (const Ref<DrawnObject> &site : Globals::RandomizedListCopy(DrawnObject::Buildables))
		if (site->TryReserveForBuild(monster)) {
			monster->InitiateBuildOnReservedObject(site, autonomyLevel);
			return true;
		}
	return false;
}
