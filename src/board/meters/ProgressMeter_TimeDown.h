#pragma once

#include "engine/core/Component.h"
#include "engine/text/EnumNames.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

// What a countdown does when its time is over.
enum class TimeDownEndStateID { KillMeter, ShowExpired };
ENUM_NAMES(TimeDownEndStateID, KillMeter, ShowExpired)

// A bar that empties as a time runs out. It doesn't count by itself: its owner keeps writing what is left.
class ProgressMeter_TimeDown : public engine::Component {
public:
	// The share that is left; a full bar without a duration.
	static float ProgressValue(float secondsLeft, float duration) { return duration == 0 ? 1 : secondsLeft / duration; }

	static void Describe(engine::Description<ProgressMeter_TimeDown> &d);

	engine::Ref<engine::SceneObject> m_sprite_clock;
	engine::Ref<engine::SceneObject> m_sprite_skull;
	engine::Ref<engine::Label> m_label_header;
	engine::Ref<engine::Label> m_label_timer;
	engine::Ref<engine::Slider> m_meter;
	TimeDownEndStateID m_endState = TimeDownEndStateID::ShowExpired;
	bool m_expired = false;
	// Both in seconds. It expires below 0, not at 0.
	float m_duration = 0;
	float m_secondsLeft = 0;

private:
	void Update() override;
	void Expire();
};
