/*
 * Runs two timers: one counts down to the next energy, and the other redraws the label once a
 * second. When the first runs out, Currencies brings the energy up to date and the timer is set
 * anew.
 */
#include "economy/Component_EnergyAppointment.h"

#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "ui/hud/HudParts.h"

void Component_EnergyAppointment::Start() {
	// The timer starts at zero, so it has to be set before the countdown is shown.
	CashInApptAndResetIfDone();
	UpdateCountdown();
}

void Component_EnergyAppointment::Update() {
	SetShown(m_face, !Currencies::IsFull(CurrencyID::Energy));
	m_timeToAppt.Update(engine::Clock::Delta());
	m_secondTimer.Update(engine::Clock::Delta());
	if (m_secondTimer.Done()) {
		UpdateCountdown();
		m_secondTimer.Reset();
	}
}

void Component_EnergyAppointment::OnApplicationPause(bool paused) {
	// The countdown adds up frame times, so after a pause it is set again from the appointment
	// itself.
	if (!paused)
		StartRoutine(CashInAfterResume());
}

engine::Routine Component_EnergyAppointment::CashInAfterResume() {
	co_await engine::NextFrame{};
	CashInApptAndResetIfDone();
}

void Component_EnergyAppointment::CashInApptAndResetIfDone() {
	Currencies::UpdateEnergyFromAppointment();
	// Read after the update, so that the timer follows the appointment as the update left it.
	m_timeToAppt.Set(float(Currencies::s_nextEnergyTime->Appointment_SecondsUntil()));
}

void Component_EnergyAppointment::UpdateCountdown() {
	if (m_labelTime)
		m_labelTime->SetText(m_timeToAppt.GetDisplayString(1));
	// The label is already written by now, so a new time shows at the next tick.
	if (m_timeToAppt.Done())
		CashInApptAndResetIfDone();
}

void Component_EnergyAppointment::Describe(engine::Description<Component_EnergyAppointment> &d) {
	d.Field("m_labelTime", &Component_EnergyAppointment::m_labelTime);
	d.Field("face", &Component_EnergyAppointment::m_face);
}
REGISTER_COMPONENT(Component_EnergyAppointment)
