/*
 * Keeps moments as unsigned seconds and gets the spans between them by subtraction, cut down to a
 * signed 32-bit number. The present is read from the clock anew for each question, so two calls in
 * a row may differ by a second. Repeating appointments move along their own grid and don't start
 * over from now.
 */
#include "save/TimeStamp.h"

#include "foundation/values/HwDate.h"
#include "foundation/values/Timer.h"
#include "save/records/RecordFields.h"
#include "save/records/SaveData_TimeStamp.h"

#include <cmath>

void SaveData_TimeStamp::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_timestamp);
}
RECORD_FROM_FIELDS(SaveData_TimeStamp)

TimeStamp::TimeStamp(const SaveData_TimeStamp &data) : m_timestamp(data.m_timestamp) {}

TimeStamp TimeStamp::OfSave(const SaveData_TimeStamp &data, int secondsFromNow) {
	return HwDate::IsOfWrongClock(double(data.m_timestamp)) ? TimeStamp(secondsFromNow) : TimeStamp(data);
}

// The difference wraps when `initial` lies ahead, and the cast turns it into a negative span: 100
// seconds ahead gives 4294967196 in the low 32 bits, which is -100. Spans beyond some 68 years no
// longer fit.
int TimeStamp::GetElapsedSecondsSince(const TimeStamp &initial) {
	return int(uint32_t(Current().m_timestamp - initial.m_timestamp));
}

void TimeStamp::SetToNow() {
	m_timestamp = uint64_t(std::floor(HwDate::UtcNow().UnixSeconds()));
}

void TimeStamp::ResetTo(int secondsFromNow) {
	SetToNow();
	m_timestamp += uint64_t(int64_t(secondsFromNow));
}

int TimeStamp::Appointment_SecondsUntil() const {
	return int(uint32_t(m_timestamp - Current().m_timestamp));
}

// With cycles of 60 seconds, an appointment 130 seconds past gives 130 / 60 + 1 = 3, and moving it
// on puts it 60 - 10 = 50 seconds ahead.
int TimeStamp::Appointment_GetElapsedCycles(int cycleLengthSeconds, bool makeTimerCurrent) {
	int elapsed = GetElapsedSecondsSince(*this);
	// Without its tuning a cycle has no length, and never comes round.
	if (elapsed < 0 || cycleLengthSeconds <= 0)
		return 0;
	if (makeTimerCurrent)
		Appointment_MakeCurrent(cycleLengthSeconds);
	return elapsed / cycleLengthSeconds + 1;
}

void TimeStamp::Appointment_MakeCurrent(int cycleLengthSeconds) {
	int elapsed = GetElapsedSecondsSince(*this);
	if (elapsed >= 0 && cycleLengthSeconds > 0)
		ResetTo(cycleLengthSeconds - elapsed % cycleLengthSeconds);
}

bool TimeStamp::HappenedWithin_Hours(int numHours) const {
	uint64_t now = Current().m_timestamp;
	// A moment still ahead doesn't count. It is ruled out first, as the unsigned difference would
	// wrap.
	return m_timestamp <= now && now - m_timestamp <= uint64_t(int64_t(numHours)) * k_SECONDS_IN_HOUR;
}

std::string TimeStamp::GetDisplayStringOfCountdown(bool addLeadingZeros, int numberOfSignificantSections) const {
	return Timer::GetDisplayString(float(Appointment_SecondsUntil()), addLeadingZeros, numberOfSignificantSections);
}

SaveData_TimeStamp TimeStamp::GetSaveDataObject() const {
	return {m_timestamp};
}

void TimeStamp::InitFromSaveData(const SaveData_TimeStamp &data) {
	m_timestamp = data.m_timestamp;
}
