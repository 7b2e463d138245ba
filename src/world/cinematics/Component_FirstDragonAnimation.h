#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Animator;
}

// Welcomes the first dragon that hatches in the camp.
class Component_FirstDragonAnimation : public engine::Component {
public:
	void Show(engine::Callback<> onComplete);
	// The animation calls it at its end.
	void OnAnimationOver();

	static void Describe(engine::Description<Component_FirstDragonAnimation> &d);

private:
	engine::Ref<engine::Animator> animator;
	engine::Ref<Component_Lumo_DrawnObjectIcon> dragonIcon;
	engine::Callback<> callback;
};
