/*
 * Tells whether a saved event has ended by comparing the current UTC time with its stored end; at
 * the exact end it isn't over yet.
 */
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "save/records/SaveData_Retention.h"

static bool IsOver(int64_t timeOfEventEnd) {
	return HwServices::GetTimerService()->UtcNow() > HwDate::FromUnixTime(timeOfEventEnd);
}

bool SaveData_Event::IsEventOver() const {
	return IsOver(m_timeOfEventEnd);
}

bool SaveData_Event_Challenge::IsEventOver() const {
	return IsOver(m_timeOfEventEnd);
}
