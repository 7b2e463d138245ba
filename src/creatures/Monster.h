#pragma once

#include "creatures/Being.h"

// A dragon.
class Monster : public Being {
public:
	// How many dragons may harvest at once, before what the player has earned.
	static inline int s_baseNumConcurrentHarvesters = 0;

	// Whether it is a guest in this level, from the camp.
	bool Summoned() const { return false; }
};
