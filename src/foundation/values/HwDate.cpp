/*
 * Converts between engine dates and saved times, replaces dates too far in the future, and runs
 * HwClock. The clock stores its start and end as UTC ticks and compares them with the present on
 * each query, so nothing has to update it.
 */
#include "foundation/values/HwDate.h"

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/log/Log.h"

#include <cmath>

using engine::DateTime;
using engine::TimeSpan;

DateTime HwDate::UtcNow() {
	return DateTime(engine::Clock::UtcTicks(), DateTime::Kind::Utc);
}

DateTime HwDate::FromUnixTime(int64_t unixTimeInSeconds) {
	return DateTime::FromUnixSeconds(double(unixTimeInSeconds));
}

DateTime HwDate::FromSavedFileTime(int64_t fileTime) {
	try {
		return DateTime::FromFileTime(fileTime);
	} catch (const engine::Exception &failure) {
		engine::Log::Exception(failure);
		return DateTime::FromFileTime(0);
	}
}

// Up to two days ahead of this clock is still accepted.
bool HwDate::IsOfWrongClock(double unixSeconds) {
	return unixSeconds > UtcNow().UnixSeconds() + TimeSpan::FromDays(2).TotalSeconds();
}

DateTime HwDate::Mend(DateTime saved) {
	return IsOfWrongClock(saved.UnixSeconds()) ? UtcNow() : saved;
}

int64_t DateTimeExtensions::ToUnixTime(const DateTime &date) {
	return std::llrint(date.ToUtc().UnixSeconds());
}

HwClock::HwClock(float seconds) {
	// Within some thousand years, which also takes care of what is no number.
	constexpr double LONGEST = 1e11;
	timeStart = now();
	// fmin returns its other argument for NaN, so NaN becomes LONGEST.
	timeEnd = now() + int64_t(std::fmax(-LONGEST, std::fmin(seconds, LONGEST)) * TimeSpan::TICKS_PER_SECOND);
}

int64_t HwClock::now() {
	return engine::Clock::UtcTicks();
}

// Rounds up, so 0.2 seconds left still count as 1; past the end the result goes negative.
float HwClock::GetRemaining() const {
	return std::ceil(float(timeEnd - now()) / TimeSpan::TICKS_PER_SECOND);
}

float HwClock::GetElapsed() const {
	return std::ceil(float(now() - timeStart) / TimeSpan::TICKS_PER_SECOND);
}

float HwClock::GetCyclesElapsed() const {
	return std::floor(float(now() - timeStart) / float(duration()));
}

void HwClock::Reset() {
	timeEnd = now() + duration();
	timeStart = now();
}

void HwClock::ResetCycleSensitive() {
	int64_t cycle = duration();
	// A clock without a duration has no cycles.
	if (cycle <= 0)
		return;
	// Moves the end by whole cycles, rounded up, to keep the rhythm. With a cycle of 10 and 25
	// late, it moves by 30 and lies 5 ahead.
	if (int64_t late = now() - timeEnd; late > 0)
		timeEnd += (late + cycle - 1) / cycle * cycle;
	timeStart = timeEnd - cycle;
}
