/*
 * Runs a loop of pausing, asking for a destination and walking there a step each frame, until the
 * component is disabled or the routine stopped. Init must come before StartWandering, because the
 * loop calls the function that Init stores.
 */
#include "social/visit/HwWanderer.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

using engine::Vec3;

void HwWanderer::Init(float speed, float speedFactor, RangeF idleTimeRange,
					  std::function<HwDestination()> getDestination) {
	this->speed = speed;
	this->speedFactor = speedFactor;
	this->idleTimeRange = idleTimeRange;
	this->getDestination = std::move(getDestination);
}

void HwWanderer::StartWandering() {
	SetEnabled(true);
	StartRoutine(Loop(), "Loop");
}

void HwWanderer::StopWandering() {
	SetEnabled(false);
	StopRoutine("Loop");
}

// The last step of a walk goes past the destination, and the frame after it puts that right.
engine::Routine HwWanderer::Loop() {
	while (Enabled()) {
		co_await engine::Seconds{idleTimeRange.Random()};
		Vec3 destination = getDestination().position;
		Vec3 direction = (destination - Object()->Position()).Normalized();
		float remaining, step;
		do {
			step = speed * speedFactor * engine::Clock::Delta();
			// The distance is taken before the move. At speed 2, factor 1.5 and a frame of 0.02 s,
			// step is 0.06; with 0.05 remaining, this step ends the walk.
			remaining = (destination - Object()->Position()).Length();
			Object()->SetPosition(Object()->Position() + direction * step);
			co_await engine::NextFrame{};
		} while (remaining > step);
		Object()->SetPosition(destination);
	}
}

REGISTER_COMPONENT(HwWanderer)
