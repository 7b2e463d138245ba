#pragma once

// A dragon.
class Monster {
public:
	// How many dragons may harvest at once, before what the player has earned.
	static inline int s_baseNumConcurrentHarvesters = 0;
};
