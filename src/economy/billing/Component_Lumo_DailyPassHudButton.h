#pragma once

#include "engine/core/Component.h"

// Collects today's gems of the daily pass. It shares its spot on the HUD with two other buttons.
class Component_Lumo_DailyPassHudButton : public engine::Component {
public:
	// The button of the HUD that is on the screen, if that has one.
	static engine::Ref<engine::SceneObject> DailyPassButtonObj();

	void Pressed();
	// HUDButtonSpotManager decides when it shows.
	void Show() {}

	static void Describe(engine::Description<Component_Lumo_DailyPassHudButton> &d);
};
