#include "liveops/alarms/Component_AlarmBonus.h"

#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/values/HwDate.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "save/records/SaveData_DrawnObject.h"

#include <algorithm>

void Component_AlarmBonus::Awake() {
	m_drawnObject = Get<DrawnObject>();
}

// One that was saved before it had landed names no alarm, and binds itself later.
void Component_AlarmBonus::InitFromSave(const SaveData_DrawnObject &data) {
	alarmClock = HwAlarmClockManager::GetAlarmClockWithId(data.m_alarmBonusId);
	startingTime = data.m_alarmBonusStartingTime;
	if (alarmClock)
		alarmClock->attachedDrawnObjectGuid = m_drawnObject->GUID_String();
}

std::string Component_AlarmBonus::AlarmID() const {
	return alarmClock ? alarmClock->id : "";
}

bool Component_AlarmBonus::isOnCell() const {
	return m_drawnObject && m_drawnObject->m_metaCell && !m_drawnObject->m_destroyedProperly;
}

float Component_AlarmBonus::GetTimeRemaining() const {
	if (!alarmClock)
		return 0;
	// A stored time may be anything, so the ticks aren't subtracted as whole numbers.
	double passed = (double(HwDate::UtcNow().Ticks()) - double(startingTime)) / 1e7;
	return float(std::max(alarmClock->timeout - passed, 0.0));
}
