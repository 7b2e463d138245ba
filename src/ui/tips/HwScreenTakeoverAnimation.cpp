#include "ui/tips/HwScreenTakeoverAnimation.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

#include <utility>

void HwScreenTakeoverAnimation::OnTutorialConfirmClicked() {
	// The object lives until the frame's end, and a callback that fails doesn't leave it over the screen.
	engine::Destroy(Object());
	std::exchange(_onTutorialConfirmed, nullptr)();
}

void HwScreenTakeoverAnimation::Describe(engine::Description<HwScreenTakeoverAnimation> &d) {
	d.Operation("OnTutorialConfirmClicked", &HwScreenTakeoverAnimation::OnTutorialConfirmClicked);
}
REGISTER_COMPONENT(HwScreenTakeoverAnimation)
