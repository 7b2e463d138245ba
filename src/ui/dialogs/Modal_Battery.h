#pragma once

#include "engine/core/Component.h"

class Component_Lumo_UITransition;
class ToggleButton;
namespace engine {
class Label;
}

// The player's choice between smooth pictures and a long battery life, and the dialog in which it is made.
class Modal_Battery : public engine::Component {
public:
	static inline bool IsHighPerformance = true;
	static constexpr const char *FillHigh = "||||||||||||";
	static constexpr const char *FillLow = "||||||";

	static void SetApplicationFrameRate();
	// The choice is stored as 1 for smooth pictures and 0 for a long battery life.
	static float GetPerformanceAsFloat() { return IsHighPerformance ? 1.0f : 0.0f; }
	static void InitPerformanceWithFloat(float performance) { IsHighPerformance = performance >= 0.5f; }

	// Only Okay applies what the switch says.
	void Event_PerformanceToggled();
	void Event_OkayPressed();
	void Event_XPressed();

	static void Describe(engine::Description<Modal_Battery> &d);

private:
	void Start() override;
	void ShowBars();

	engine::Ref<engine::Label> Battery_Label;
	engine::Ref<engine::Label> FPS_Label;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<ToggleButton> m_performanceToggle;
};
