/*
 * Runs a countdown and writes times for players. Update lowers the time left, while Set and Reset
 * start it over together with the duration. A timer built from a range draws a duration at each
 * Reset; one without a range repeats its last duration.
 */
#include "foundation/values/Timer.h"

#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"

Timer::Timer(const RangeF &lifeRange) : m_timeRange(lifeRange) {
	Reset();
}

void Timer::Update(float deltaTime, bool clamp) {
	m_timeLeft -= deltaTime;
	// Only the end towards which time moves is checked. With a duration of 10 and 12 left, a step
	// of 1 leaves 11, not 10.
	if (clamp && deltaTime > 0 && m_timeLeft < 0)
		m_timeLeft = 0;
	if (clamp && deltaTime < 0 && m_timeLeft > m_originalTime)
		m_timeLeft = m_originalTime;
}

void Timer::Set(const RangeF &newLifetimeRange) {
	Set(newLifetimeRange.Random());
}

void Timer::SetOriginalTime(float newLifetime) {
	m_originalTime = newLifetime;
	// The time left is only ever cut: 8 left becomes 5 for a duration of 5, but stays 8 for one of
	// 20.
	m_timeLeft = std::min(m_timeLeft, newLifetime);
}

void Timer::Reset() {
	Set(m_timeRange ? m_timeRange->Random() : m_originalTime);
}

std::string Timer::ToString() const {
	return "Timer: " + engine::ToText(m_timeLeft);
}

std::string Timer::GetDisplayString(float totalSeconds, bool addLeadingZeros, int numberOfSignificantSections) {
	if (numberOfSignificantSections < 1 || numberOfSignificantSections > 3)
		Globals::ReportError("Timer.GetDisplayString() only handles 1-3 significant sections. You are asking for: " +
							 engine::ToText(numberOfSignificantSections));

	auto section = [&](int number, const std::string &unit) {
		return (addLeadingZeros && number < 10 ? "0" : "") + engine::ToText(number) + unit;
	};
	const std::string &hourUnit = ScriptLocalization::Script::Time_Abbreviation_Hours();
	const std::string &minuteUnit = ScriptLocalization::Script::Time_Abbreviation_Minutes();
	const std::string &secondUnit = ScriptLocalization::Script::Time_Abbreviation_Seconds();
	// The sign is dropped, so a timer that ran over shows by how much. 3725 seconds split into 1,
	// 2 and 5.
	int total = Globals::WholePart(std::abs(double(totalSeconds)));
	int hours = total / 3600;
	int minutes = total / 60 % 60;
	std::string seconds = section(total % 60, secondUnit);

	// The last unit shown counts one more than is left, even when nothing is left out.
	if (hours > 0 && numberOfSignificantSections == 1)
		return engine::ToText(hours + 1) + hourUnit;
	// The added minute can carry into the hours: 1 hour 59 minutes reads as 2 hours 0 minutes.
	if (hours > 0 && numberOfSignificantSections == 2)
		return engine::ToText(hours + (minutes + 1) / 60) + hourUnit + " " + section((minutes + 1) % 60, minuteUnit);
	if (hours > 0)
		return engine::ToText(hours) + hourUnit + " " + section(minutes, minuteUnit) + " " + seconds;
	if (minutes == 0)
		return seconds;
	if (numberOfSignificantSections == 1)
		return section(minutes + 1, minuteUnit);
	return section(minutes, minuteUnit) + " " + seconds;
}
