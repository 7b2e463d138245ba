#pragma once

#include "engine/core/Component.h"

class DrawnObject;

// The bubble over an object whose tap must be confirmed. Its button lets the tap through; a touch anywhere else drops
// the tap. Either way the bubble goes.
class Component_ConfirmButton : public engine::Component {
public:
	void Clicked();
	void OnHide();

	static void Describe(engine::Description<Component_ConfirmButton> &d);

	engine::Ref<DrawnObject> forObject;

private:
	void Awake() override;
	void Update() override;
};
