#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// Names the labels that ride on a bar, for the bar's owner to fill.
class Component_ProgressMeterRider : public engine::Component {
public:
	static void Describe(engine::Description<Component_ProgressMeterRider> &d);

	engine::Ref<engine::Label> OptionalLabel_1;
	engine::Ref<engine::Label> OptionalLabel_2;
};
