#pragma once

#include "app/foundation/Timer.h"
#include "engine/core/Component.h"

#include <optional>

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

private:
	std::optional<Timer> m_timeToAppt;
	Timer m_secondTimer{1.0f};
};

// Keeps the caps of coins and stone at what the storage buildings hold.
class CurrencyStorage_FixUp : public engine::Component {
public:
	void CheckStorage();

	static void Describe(engine::Description<CurrencyStorage_FixUp> &d);
};
