/*
 * Lists the fields of a timer and of the range inside it, in byte order.
 */
#include "save/records/SaveData_Timer.h"

#include "save/records/RecordFields.h"

void SaveData_RangeF::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f(0, m_min);
	f(1, m_max);
}
RECORD_FROM_FIELDS(SaveData_RangeF)

void SaveData_Timer::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f(0, m_timeLeft);
	f(1, m_originalTime);
	// The range is visited only behind a true flag.
	if (f.Has(m_exists_timeRange, 2))
		f(2, m_timeRange);
}
RECORD_FROM_FIELDS(SaveData_Timer)
