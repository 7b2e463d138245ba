#pragma once

#include "engine/core/Component.h"

// Lives are no currency any more. This component once brought them back over time; now it only tells whoever still
// puts it into a template.
class Component_LifeAppointment : public engine::Component {
public:
	static void Describe(engine::Description<Component_LifeAppointment> &d);

private:
	void Awake() override;
};
