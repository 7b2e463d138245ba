#pragma once

#include "creatures/Being.h"

#include <string>

// A dragon.
class Monster : public Being {
public:
	// How many dragons may harvest at once, before what the player has earned.
	static inline int s_baseNumConcurrentHarvesters = 0;

	std::string FirstName;

	// Whether it is up and about: neither away, nor asleep, nor at rest.
	bool IsActive() const { return true; }
	// Whether it is a guest in this level, from the camp.
	bool Summoned() const { return false; }

	// The player's orders.
	void InitiatePlayerDirectedAttackOn(engine::Ref<DrawnObject> target) {}
	static void TrySendAttackerToTarget(engine::Ref<DrawnObject> target) {}
	static void TrySendDragonToInteractWithTarget_FromDoubleTap(engine::Ref<DrawnObject> target) {}
};
