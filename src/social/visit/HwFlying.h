#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Ranges.h"

// Lets its object bob up and down, after a pause that keeps neighbours out of step.
class HwFlying final : public engine::Component {
public:
	// The duration is that of one way up.
	void Init(float displacementY, float animationDuration, RangeF animationDelayRange);
	void StartFlying();
	// A bob that has begun goes on.
	void StopFlying();

	// A template has nothing to set in it.
	static void Describe(engine::Description<HwFlying> &) {}

private:
	engine::Routine FlyingLoop();

	float displacementY = 0;
	float animationDuration = 1;
	RangeF animationDelayRange;
};
