#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/values/Ranges.h"

#include <functional>

// Where a wanderer goes next.
struct HwDestination {
	engine::Vec3 position;
};

// Moves its object in straight lines from one destination to the next, with a pause before each. It stands still until
// it is started, and knows nothing of boards or cells.
class HwWanderer final : public engine::Component {
public:
	// The speed is in units of the world a second, before its factor.
	void Init(float speed, float speedFactor, RangeF idleTimeRange, std::function<HwDestination()> getDestination);
	void StartWandering();
	void StopWandering();

	// A template has nothing to set in it.
	static void Describe(engine::Description<HwWanderer> &) {}

private:
	void Awake() override { StopWandering(); }
	engine::Routine Loop();

	float speed = 0;
	float speedFactor = 1;
	RangeF idleTimeRange;
	std::function<HwDestination()> getDestination;
};
