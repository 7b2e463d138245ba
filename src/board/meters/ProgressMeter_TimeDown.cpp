/*
 * Shows a countdown as a text and a bar. The owner sets m_duration and m_secondsLeft, Update draws
 * them frame by frame, and the first value below 0 leads to Expire, after which m_expired stops
 * all further drawing.
 */
#include "board/meters/ProgressMeter_TimeDown.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Timer.h"

void ProgressMeter_TimeDown::Update() {
	if (m_expired)
		return;
	if (m_secondsLeft < 0)
		return Expire();
	m_label_timer->SetText(m_secondsLeft > 0 ? Timer::GetDisplayString(m_secondsLeft, false) : "");
	// With 30 of 120 seconds left the bar stands at 0.25.
	m_meter->SetValue(ProgressValue(m_secondsLeft, m_duration));
}

void ProgressMeter_TimeDown::Expire() {
	m_expired = true;
	// ProgressValue would give a negative share here, or a full bar without a duration.
	m_meter->SetValue(0);
	// The whole scene object goes, not just this component.
	if (m_endState == TimeDownEndStateID::KillMeter)
		return engine::Destroy(Object());
	m_label_header->SetText(ScriptLocalization::Script::Expired());
	m_label_timer->SetText(ScriptLocalization::Script::ContentsPerished());
	m_sprite_clock->SetActive(false);
	m_sprite_skull->SetActive(true);
}

void ProgressMeter_TimeDown::Describe(engine::Description<ProgressMeter_TimeDown> &d) {
	d.Field("m_sprite_clock", &ProgressMeter_TimeDown::m_sprite_clock);
	d.Field("m_sprite_skull", &ProgressMeter_TimeDown::m_sprite_skull);
	d.Field("m_label_header", &ProgressMeter_TimeDown::m_label_header);
	d.Field("m_label_timer", &ProgressMeter_TimeDown::m_label_timer);
	d.Field("m_meter", &ProgressMeter_TimeDown::m_meter);
	d.Field("m_endState", &ProgressMeter_TimeDown::m_endState);
}
REGISTER_COMPONENT(ProgressMeter_TimeDown)
