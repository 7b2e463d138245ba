#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

struct HwAlarmClock;

// Tells what an alarm clock on the board promises, and how many seconds are left to earn it.
class Modal_TimedBonus : public engine::Component {
public:
	void Show(engine::Def<const HwAlarmClock> alarmClock, float timeRemaining) { NotBuilt("clock rewards"); }
};
