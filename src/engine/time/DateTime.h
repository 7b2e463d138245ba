#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A length of time in ticks of 100 nanoseconds. It may be negative.
class TimeSpan {
public:
	static constexpr int64_t TICKS_PER_SECOND = 10'000'000;

	constexpr TimeSpan() = default;
	constexpr explicit TimeSpan(int64_t ticks) : m_ticks(ticks) {}
	// Rounds to the nearest tick; a length out of range becomes the longest one.
	static TimeSpan FromSeconds(double seconds);
	static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
	static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
	static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

	constexpr int64_t Ticks() const { return m_ticks; }
	constexpr double TotalSeconds() const { return double(m_ticks) / TICKS_PER_SECOND; }
	constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
	constexpr double TotalHours() const { return TotalSeconds() / 3600; }
	constexpr double TotalDays() const { return TotalSeconds() / 86400; }

	// The parts of the length: 26.5 hours are 1 day, 2 hours and 30 minutes.
	constexpr int Days() const { return int(WholeSeconds() / 86400); }
	constexpr int Hours() const { return int(WholeSeconds() / 3600 % 24); }
	constexpr int Minutes() const { return int(WholeSeconds() / 60 % 60); }
	constexpr int Seconds() const { return int(WholeSeconds() % 60); }
	constexpr int Milliseconds() const { return int(m_ticks / 10'000 % 1000); }

	constexpr auto operator<=>(const TimeSpan &) const = default;
	constexpr TimeSpan operator-() const { return TimeSpan(-m_ticks); }
	constexpr TimeSpan operator+(TimeSpan o) const { return TimeSpan(m_ticks + o.m_ticks); }
	constexpr TimeSpan operator-(TimeSpan o) const { return TimeSpan(m_ticks - o.m_ticks); }
	constexpr TimeSpan &operator+=(TimeSpan o) { return *this = *this + o; }
	constexpr TimeSpan &operator-=(TimeSpan o) { return *this = *this - o; }

private:
	constexpr int64_t WholeSeconds() const { return m_ticks / TICKS_PER_SECOND; }

	int64_t m_ticks = 0;
};

// A moment as the calendar shows it: ticks of 100 nanoseconds since the start of year 1, and whose calendar that is.
//
// Saves and other services store the ticks, so nothing here is ever rounded. A moment outside the years 1 to 9999
// can't be made: that throws an Exception. The time by itself comes from the clock, never from here.
class DateTime {
public:
	enum class Kind : uint8_t { Unmarked, Utc, Local };

	static constexpr int64_t MAX_TICKS = 3155378975999999999;

	// The start of year 1, which stands for "never".
	constexpr DateTime() = default;
	explicit DateTime(int64_t ticks, Kind kind = Kind::Unmarked);
	DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::Unmarked);

	// Both give a time in UTC. A file time counts ticks since 1601.
	static DateTime FromUnixSeconds(double seconds);
	static DateTime FromFileTime(int64_t fileTime);
	// An ISO date ("2020-03-04", "2020-03-04T05:06:07.25Z", with a blank for the T or an offset for the Z), or
	// "03/04/2020 05:06:07", month first. With an offset or a Z it is UTC, else unmarked.
	static std::optional<DateTime> Parse(std::string_view text);

	constexpr int64_t Ticks() const { return m_ticks; }
	constexpr Kind GetKind() const { return m_kind; }
	DateTime WithKind(Kind kind) const { return DateTime(m_ticks, kind); }

	int Year() const { return Calendar().year; }
	int Month() const { return Calendar().month; }
	int Day() const { return Calendar().day; }
	int DayOfYear() const;
	// 0 is Sunday.
	int DayOfWeek() const { return int((m_ticks / TICKS_PER_DAY + 1) % 7); }
	int Hour() const { return TimeOfDay().Hours(); }
	int Minute() const { return TimeOfDay().Minutes(); }
	int Second() const { return TimeOfDay().Seconds(); }
	int Millisecond() const { return TimeOfDay().Milliseconds(); }
	TimeSpan TimeOfDay() const { return TimeSpan(m_ticks % TICKS_PER_DAY); }
	// Midnight at the start of the day.
	DateTime Date() const { return DateTime(m_ticks - m_ticks % TICKS_PER_DAY, m_kind); }

	// The same moment in the other calendar, by the clock's time zone. An unmarked one counts as local for ToUtc and as
	// UTC for ToLocal.
	DateTime ToUtc() const;
	DateTime ToLocal() const;

	// Both tell the same moment in UTC; an unmarked time counts as UTC.
	double UnixSeconds() const;
	int64_t FileTime() const;

	// By a format such as "yyyy-MM-dd HH:mm:ss.fff" or "dd/MM/yyyy H:mm"; without one "03/25/2026 14:05:09".
	std::string Text(std::string_view format = "MM/dd/yyyy HH:mm:ss") const;
	// ISO 8601 with all that is known: "2020-03-04T05:06:07.25Z".
	std::string IsoText() const { return Text("yyyy-MM-ddTHH:mm:ss.FFFFFFFK"); }

	// The kind counts for nothing here, as in any difference.
	constexpr auto operator<=>(const DateTime &o) const { return m_ticks <=> o.m_ticks; }
	constexpr bool operator==(const DateTime &o) const { return m_ticks == o.m_ticks; }
	constexpr TimeSpan operator-(const DateTime &o) const { return TimeSpan(m_ticks - o.m_ticks); }
	DateTime operator+(TimeSpan span) const;
	DateTime operator-(TimeSpan span) const;
	DateTime &operator+=(TimeSpan span) { return *this = *this + span; }
	DateTime &operator-=(TimeSpan span) { return *this = *this - span; }

private:
	static constexpr int64_t TICKS_PER_DAY = 86400 * TimeSpan::TICKS_PER_SECOND;

	struct CalendarDay {
		int year;
		int month;
		int day;
	};
	CalendarDay Calendar() const;

	int64_t m_ticks = 0;
	Kind m_kind = Kind::Unmarked;
};

} // namespace engine
