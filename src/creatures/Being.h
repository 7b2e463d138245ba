#pragma once

#include "board/object/DrawnObject.h"

// A creature: a board object with a will of its own.
class Being : public DrawnObject {
public:
	// Whether it chose what it does, or the player did.
	AutonomyLevelID AutonomyLevel = AutonomyLevelID::Autonomous;
	// What it uses, builds, harvests, attacks or visits.
	engine::Ref<DrawnObject> m_actionTarget;
};
