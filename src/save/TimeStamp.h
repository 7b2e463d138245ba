#pragma once

#include <cstdint>
#include <string>

struct SaveData_TimeStamp;

// A moment of the device's clock in whole seconds since 1970, for waits that run on while the game is closed. It can be
// an appointment that comes round again.
class TimeStamp {
public:
	static constexpr uint64_t k_SECONDS_IN_HOUR = 3600;
	static constexpr uint64_t k_SECONDS_IN_DAY = 86400;
	static constexpr uint64_t k_SECONDS_IN_WEEK = 604800;

	// A new one stands for this moment.
	TimeStamp() { SetToNow(); }
	explicit TimeStamp(int secondsFromNow) { ResetTo(secondsFromNow); }
	explicit TimeStamp(const SaveData_TimeStamp &data);

	// A saved appointment. One that a wrong clock has set is made anew, so many seconds from now.
	static TimeStamp OfSave(const SaveData_TimeStamp &data, int secondsFromNow);

	static TimeStamp Current() { return TimeStamp(); }
	static int GetElapsedSecondsSince(const TimeStamp &initial);

	void SetToNow();
	void ResetTo(int secondsFromNow);

	// The span is negative once the appointment is past.
	int Appointment_SecondsUntil() const;
	int SecondsLeft() const { return Appointment_SecondsUntil(); }
	bool Going() const { return Appointment_SecondsUntil() > 0; }
	bool Done() const { return Appointment_SecondsUntil() < 1; }
	// How often the appointment has come round: once by itself, and once more for every full cycle since. 0 while it is
	// ahead.
	int Appointment_GetElapsedCycles(int cycleLengthSeconds, bool makeTimerCurrent);
	// Moves a past appointment on to the next one on its grid.
	void Appointment_MakeCurrent(int cycleLengthSeconds);

	bool HappenedWithin_Hours(int numHours) const;
	bool HappenedWithin_Days(int numDays) const { return HappenedWithin_Hours(numDays * 24); }
	std::string GetDisplayStringOfCountdown(bool addLeadingZeros, int numberOfSignificantSections) const;

	SaveData_TimeStamp GetSaveDataObject() const;
	void InitFromSaveData(const SaveData_TimeStamp &data);

	bool operator==(const TimeStamp &) const = default;

	uint64_t m_timestamp = 0;
};
