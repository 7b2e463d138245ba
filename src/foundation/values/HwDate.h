#pragma once

#include "engine/time/DateTime.h"

#include <cstdint>

// The device's time in UTC.
namespace HwDate {
engine::DateTime UtcNow();
engine::DateTime FromUnixTime(int64_t unixTimeInSeconds);
// A file time that was saved. One that no date has is damaged, and counts as never: the rest of the save is still good.
engine::DateTime FromSavedFileTime(int64_t fileTime);
// Whether a saved moment lies more than two days ahead. Nothing is waited for that long, so the clock ran wrong when it
// was set, and what depends on it had better begin anew.
bool IsOfWrongClock(double unixSeconds);
// The saved moment, or now in place of one that a wrong clock has set.
engine::DateTime Mend(engine::DateTime saved);
} // namespace HwDate

namespace DateTimeExtensions {
// The nearest whole second of Unix time. A date that isn't marked as UTC counts as local.
int64_t ToUnixTime(const engine::DateTime &date);
} // namespace DateTimeExtensions

// A span of the wall clock that can come round again: it runs on while the game is closed.
class HwClock {
public:
	HwClock() = default;
	explicit HwClock(float seconds);
	HwClock(int64_t start, int64_t end) : timeStart(start), timeEnd(end) {}

	static int64_t now();
	int64_t duration() const { return timeEnd - timeStart; }

	// How many seconds are left, rounded up.
	float GetRemaining() const;
	float GetElapsed() const;
	float GetCyclesElapsed() const;
	bool IsDue() const { return now() >= timeEnd; }
	void Reset();
	// Moves on by whole cycles, so that the clock stays in step.
	void ResetCycleSensitive();
	HwClock Clone() const { return *this; }

	// Both in ticks of 100 ns.
	int64_t timeStart = 0;
	int64_t timeEnd = 0;
};
