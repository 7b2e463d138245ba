/*
 * Shows its object for the length of an animation, then hides it and calls back; without an
 * animator it ends at once.
 */
#include "world/map/Component_FirstDragonAnimation.h"

#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "foundation/NotBuilt.h"

#include <utility>

void Component_FirstDragonAnimation::Show(engine::Callback<> onComplete) {
	Object()->SetActive(true);
	callback = std::move(onComplete);
	NotBuilt("world map"); // The template has no animation, so it is over at once.
	if (!animator)
		OnAnimationOver();
}

void Component_FirstDragonAnimation::OnAnimationOver() {
	Object()->SetActive(false);
	// The member is emptied before the call, so a callback that starts Show() again doesn't have
	// its new callback wiped.
	std::exchange(callback, nullptr)();
}

void Component_FirstDragonAnimation::Describe(engine::Description<Component_FirstDragonAnimation> &d) {
	d.Field("animator", &Component_FirstDragonAnimation::animator);
	d.Operation("OnAnimationOver", &Component_FirstDragonAnimation::OnAnimationOver);
}
REGISTER_COMPONENT(Component_FirstDragonAnimation)
