#pragma once

#include "engine/core/Component.h"

// Shows while a new kind waits to be looked at, and opens that kind's chain.
class HUD_Button_Discovery : public engine::Component {
public:
	// The button of the open level, and its object. Both are none outside a level and the camp.
	static engine::Ref<HUD_Button_Discovery> Instance();
	static engine::Ref<engine::SceneObject> DiscoveryButtonObj();

	bool WantsToShow() const;
	bool IsShowing() const;
	void Pressed();

	static void Describe(engine::Description<HUD_Button_Discovery> &d);
};
