// How timers and their ranges are saved.

#include "foundation/values/Timer.h"
#include "save/records/SaveData_Timer.h"

// Copies timers and their ranges field by field into save records and back. A timer's range is
// optional, while its record holds a plain range with a flag beside it, so the flag decides
// whether that range is used.
RangeF::RangeF(const SaveData_RangeF &data) : Min(data.m_min), Max(data.m_max) {}

SaveData_RangeF RangeF::GetSaveDataObject() const {
	return {Min, Max};
}

Timer::Timer(const SaveData_Timer &data) {
	InitFromSaveData(data);
}

void Timer::InitFromSaveData(const SaveData_Timer &data) {
	m_timeLeft = data.m_timeLeft;
	m_originalTime = data.m_originalTime;
	if (data.m_exists_timeRange)
		m_timeRange = RangeF(data.m_timeRange);
}

SaveData_Timer Timer::GetSaveDataObject() const {
	SaveData_Timer data{m_timeLeft, m_originalTime, m_timeRange.has_value(), {}};
	if (m_timeRange)
		data.m_timeRange = m_timeRange->GetSaveDataObject();
	return data;
}
