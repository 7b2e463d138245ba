/*
 * Bobs an object with a routine that waits a random pause and then awaits a tween that loops up
 * and down, both shaped by the values that Init has to set before StartFlying.
 */
#include "social/visit/HwFlying.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tweens.h"

void HwFlying::Init(float displacementY, float animationDuration, RangeF animationDelayRange) {
	this->displacementY = displacementY;
	this->animationDuration = animationDuration;
	this->animationDelayRange = animationDelayRange;
}

void HwFlying::StartFlying() {
	// The loop runs only while the component is enabled, so this has to come before the routine
	// starts.
	SetEnabled(true);
	StartRoutine(FlyingLoop(), "FlyingLoop");
}

void HwFlying::StopFlying() {
	SetEnabled(false);
	StopRoutine("FlyingLoop");
}

// The bob goes to and fro until somebody stops the tween, so the pause comes only once.
engine::Routine HwFlying::FlyingLoop() {
	while (Enabled()) {
		co_await engine::Seconds{animationDelayRange.Random()};
		engine::TweenHandle bob = engine::Tweens::MoveBy(
			Object(), {0, displacementY},
			{.time = animationDuration, .ease = engine::EaseType::InOutQuad, .loop = engine::LoopType::PingPong});
		co_await bob;
	}
}

REGISTER_COMPONENT(HwFlying)
