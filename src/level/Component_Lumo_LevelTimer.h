#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <string>

namespace engine {
class Label;
class Slider;
class UISprite;
} // namespace engine

// The clock that the HUD shows in a challenge level: a bar that runs down from green to red. While it is red it
// trembles, and a tap on it offers more time.
class Component_Lumo_LevelTimer : public engine::Component {
public:
	static constexpr engine::Color GREEN{0.486f, 0.788f, 0.373f, 1};
	static constexpr engine::Color YELLOW{1, 0.812f, 0.341f, 1};
	static constexpr engine::Color RED{0.941f, 0.439f, 0.416f, 1};

	// Writes whole minutes and seconds, and drops the hours.
	static std::string FormatTimeSpan(float seconds);

	void SetTimerValue(float currentTimeInSeconds, float totalTimeInSeconds, bool isPaused);
	void OnTimerClicked();

	static void Describe(engine::Description<Component_Lumo_LevelTimer> &d);

	engine::Ref<engine::SceneObject> PlusButtonTransform;
	engine::Ref<engine::SceneObject> ClockTransform;
	engine::Ref<engine::Label> TimerLabel;
	engine::Ref<engine::Slider> Slider;
	engine::Ref<engine::UISprite> sliderFill;
	float shakeFrequency = 60;
	bool isBuyTimeActive = false;

private:
	void Awake() override;

	engine::Vec3 initialClockPosition;
	// The whole seconds that the label says; -1 while it says something else.
	int m_shownSeconds = -1;
};
