/*
 * Switches its object on with the icon of the first monster in the list, and waits for the
 * animation to report its end. That switches the object off and calls what Show was given.
 */
#include "world/cinematics/Component_FirstDragonAnimation.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

#include <utility>

void Component_FirstDragonAnimation::Show(engine::Callback<> onComplete) {
	Object()->SetActive(true);
	callback = std::move(onComplete);
	if (!Monster::Monsters.empty())
		ShowHudIcon(dragonIcon, Monster::Monsters.front()->Definition->PrefabName, false);
}

void Component_FirstDragonAnimation::OnAnimationOver() {
	Object()->SetActive(false);
	// The callback is taken out before it runs, so a Show from inside it can store a new one.
	std::exchange(callback, nullptr)();
}

void Component_FirstDragonAnimation::Describe(engine::Description<Component_FirstDragonAnimation> &d) {
	d.Field("animator", &Component_FirstDragonAnimation::animator);
	d.Field("dragonIcon", &Component_FirstDragonAnimation::dragonIcon);
	d.Operation("OnAnimationOver", &Component_FirstDragonAnimation::OnAnimationOver);
}
REGISTER_COMPONENT(Component_FirstDragonAnimation)
