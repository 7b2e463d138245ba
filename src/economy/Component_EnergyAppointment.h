#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

namespace engine {
class Label;
}

// Brings energy back when it is due, and counts down to the next. The level and the map each need one.
class Component_EnergyAppointment : public engine::Component {
public:
	void CashInApptAndResetIfDone();
	void UpdateCountdown();
	void Cheat_ApptChanged() { CashInApptAndResetIfDone(); }

	static void Describe(engine::Description<Component_EnergyAppointment> &d);

	engine::Ref<engine::Label> m_labelTime;
	// What shows the time. While the energy is full nothing would come of it, so it is hidden.
	engine::Ref<engine::SceneObject> m_face;

private:
	void Start() override;
	void Update() override;
	void OnApplicationPause(bool paused) override;
	engine::Routine CashInAfterResume();

	Timer m_timeToAppt{0.0f};
	Timer m_secondTimer{1.0f};
};
