#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_DrawnObject.h"

#include <cstdint>
#include <memory>
#include <string>

struct HwAlarmClock;

// Binds an object on the board to an alarm clock, whose bonus can be had while it runs.
class Component_AlarmBonus : public engine::Component {
public:
	const std::string &AlarmID() const { return m_alarmID; }
	void InitFromSave(const SaveData_DrawnObject &data) {
		NotBuilt("clock rewards");
		m_alarmID = data.m_alarmBonusId;
		startingTime = data.m_alarmBonusStartingTime;
	}

	// In seconds.
	float GetTimeRemaining() const {
		NotBuilt("clock rewards");
		return 0;
	}

	static void Describe(engine::Description<Component_AlarmBonus> &d);

	// None until it is bound.
	engine::Def<const HwAlarmClock> alarmClock;
	int64_t startingTime = 0;

private:
	std::string m_alarmID;
};
