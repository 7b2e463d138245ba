/*
 * Lets the player choose between 60 and 30 frames a second. The choice in force is the static
 * IsHighPerformance, and the switch holds only a draft of it, which the bars follow. Okay copies
 * the draft into the static and applies it, while X sets the switch back to the static.
 */
#include "ui/dialogs/Modal_Battery.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/widgets/Label.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/settings/ToggleButton.h"

#include <string>

void Modal_Battery::SetApplicationFrameRate() {
	int target = IsHighPerformance ? 60 : 30;
	engine::Log::Info("Setting Target FPS to: " + std::to_string(target));
	engine::Clock::SetTargetFrameRate(target);
}

void Modal_Battery::Start() {
	m_performanceToggle->Turn(IsHighPerformance);
	ShowBars();
}

// The two rows run against each other: with the switch on, the battery gets the short row and the
// frame rate the long one. This reads the switch and not IsHighPerformance, so the bars show a
// choice before it is applied.
void Modal_Battery::ShowBars() {
	Battery_Label->SetText(m_performanceToggle->isOn() ? FillLow : FillHigh);
	FPS_Label->SetText(m_performanceToggle->isOn() ? FillHigh : FillLow);
}

void Modal_Battery::Event_PerformanceToggled() {
	HwAnalyticsHelper::SendUIEvent("ModalBattery", "Performance");
	ShowBars();
	ToggleButton::PlayToggleSound(m_performanceToggle->isOn());
}

// The settings come back after this dialog, and store the choice with their own.
void Modal_Battery::Event_OkayPressed() {
	HwAnalyticsHelper::SendUIEvent("ModalBattery", "Okay");
	// Must be stored before SetApplicationFrameRate, which reads it.
	IsHighPerformance = m_performanceToggle->isOn();
	SetApplicationFrameRate();
	m_transitioner->Hide();
}

void Modal_Battery::Event_XPressed() {
	HwAnalyticsHelper::SendUIEvent("ModalBattery", "X");
	m_performanceToggle->Turn(IsHighPerformance);
	m_transitioner->Hide();
}

void Modal_Battery::Describe(engine::Description<Modal_Battery> &d) {
	d.Field("Battery_Label", &Modal_Battery::Battery_Label);
	d.Field("FPS_Label", &Modal_Battery::FPS_Label);
	d.Field("m_transitioner", &Modal_Battery::m_transitioner);
	d.Field("m_performanceToggle", &Modal_Battery::m_performanceToggle);
	d.Operation("Event_PerformanceToggled", &Modal_Battery::Event_PerformanceToggled);
	d.Operation("Event_OkayPressed", &Modal_Battery::Event_OkayPressed);
	d.Operation("Event_XPressed", &Modal_Battery::Event_XPressed);
}
REGISTER_COMPONENT(Modal_Battery)
