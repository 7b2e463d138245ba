#pragma once

#include "engine/core/Component.h"

// The base of the event's widgets, which look at the event once a second while they are enabled.
class EverySecond : public engine::Component {
public:
	void OnEnable() override { m_polling = StartRoutine(Poll()); }
	void OnDisable() override { m_polling.Stop(); }

protected:
	// The first call comes one second after the widget was enabled.
	virtual void Tick() = 0;
	// Ends the calls until the widget is enabled again.
	void StopTicking() { m_polling.Stop(); }

private:
	engine::Routine Poll() {
		while (true) {
			co_await engine::Seconds{1};
			Tick();
		}
	}

	engine::RoutineHandle m_polling;
};
