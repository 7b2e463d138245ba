/*
 * Turns ticks of 100 nanoseconds into calendar dates, texts and other systems' counts, and back. A
 * DateTime made from ticks passes through CheckedTicks, so a sum or conversion that leaves the
 * range throws, while Parse gives back nothing for a text it can't read. DaysBefore maps a date to
 * a day number and Calendar maps the number back; both start the year in March and have to change
 * together. Text walks through its format run by run and gets the offset from ToUtc.
 */
#include "engine/time/DateTime.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

namespace engine {

namespace {

constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;
constexpr int64_t FILE_EPOCH_TICKS = 504'911'232'000'000'000;

constexpr std::string_view MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
									   "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view WEEKDAYS[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// Days from the start of year 1. Counted from March, so that a leap day ends its year.
int64_t DaysBefore(int year, int month, int day) {
	// January and February count as months 10 and 11 of the year before, with March as 0. Five
	// months from March on have 153 days, and (153 * m + 2) / 5 adds up such months. For
	// 2020-03-04 dayOfYear is 3, and 737300 + 505 - 20 + 5 + 3 - 306 gives 737487.
	int64_t y = year - (month <= 2);
	int64_t dayOfYear = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
	return y * 365 + y / 4 - y / 100 + y / 400 + dayOfYear - 306;
}

int DaysInMonth(int year, int month) {
	constexpr int DAYS[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
	bool leap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
	// The month indexes the table unchecked, so it must be 1 to 12; IsDay tests that before it
	// calls here.
	return DAYS[month - 1] + (month == 2 && leap);
}

bool IsDay(int year, int month, int day) {
	return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= DaysInMonth(year, month);
}

int64_t CheckedTicks(int64_t ticks) {
	if (ticks < 0 || ticks > DateTime::MAX_TICKS)
		throw Exception("No date has " + ToText(ticks) + " ticks.");
	return ticks;
}

int64_t Sum(int64_t ticks, int64_t more) {
	int64_t sum;
	// An overflow becomes -1, which CheckedTicks refuses like any other count out of range.
	return CheckedTicks(__builtin_add_overflow(ticks, more, &sum) ? -1 : sum);
}

std::string Digits(int number, size_t width) {
	std::string text = ToText(number);
	// Pads but doesn't cut: 7 in width 2 is "07", 2026 in width 3 stays "2026".
	return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

std::string OffsetText(int64_t ticks) {
	// Seconds of an offset are dropped. Minus 12600 seconds are 210 minutes, written "-03:30".
	int minutes = int(std::abs(ticks) / TimeSpan::TICKS_PER_SECOND / 60);
	return (ticks < 0 ? "-" : "+") + Digits(minutes / 60, 2) + ":" + Digits(minutes % 60, 2);
}

// Reads a date from left to right; what doesn't fit clears `good`.
struct DateReader {
	std::string_view text;
	bool good = true;

	// A missing character is no error here, so optional pieces can be tried in turn; Expect is for
	// those that must be there.
	bool Take(char c) {
		bool found = !text.empty() && text[0] == c;
		text.remove_prefix(found);
		return found;
	}
	void Expect(char c) { good &= Take(c); }
	int Number(size_t maxDigits) {
		int value = 0;
		size_t length = std::min(text.size(), maxDigits);
		const char *end = std::from_chars(text.data(), text.data() + length, value).ptr;
		// Without a digit from_chars doesn't move, and it accepts a minus sign, so both cases are
		// refused here.
		good &= end != text.data() && value >= 0;
		text.remove_prefix(size_t(end - text.data()));
		return value;
	}
	// Up to seven digits behind a point; more are skipped.
	int64_t Fraction() {
		int64_t ticks = 0;
		int64_t unit = TimeSpan::TICKS_PER_SECOND;
		for (; !text.empty() && text[0] >= '0' && text[0] <= '9'; text.remove_prefix(1)) {
			// "25" gives 2 * 1,000,000 + 5 * 100,000 ticks. After seven digits the unit is 0, so
			// further ones add nothing.
			unit /= 10;
			ticks += (text[0] - '0') * unit;
		}
		return ticks;
	}
};

} // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
	// Whole seconds apart, for a double can't hold the ticks of a year to the last digit.
	double whole = std::trunc(seconds);
	// 9.2e11 seconds are 9.2e18 ticks, just inside int64_t. The negated test also catches NaN,
	// which becomes the longest span. The lower bound is INT64_MIN + 1 because INT64_MIN can't be
	// negated.
	if (!(std::abs(whole) < 9.2e11))
		return TimeSpan(seconds < 0 ? INT64_MIN + 1 : INT64_MAX);
	return TimeSpan(int64_t(whole) * TICKS_PER_SECOND + std::llround((seconds - whole) * TICKS_PER_SECOND));
}

DateTime::DateTime(int64_t ticks, Kind kind) : m_ticks(CheckedTicks(ticks)), m_kind(kind) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind) : m_kind(kind) {
	if (!IsDay(year, month, day) || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
		throw Exception("There is no such date: " + Digits(year, 4) + "-" + Digits(month, 2) + "-" + Digits(day, 2) +
						" " + Digits(hour, 2) + ":" + Digits(minute, 2) + ":" + Digits(second, 2));
	// No further check is needed: the last second of 9999 still lies below MAX_TICKS.
	m_ticks = DaysBefore(year, month, day) * TICKS_PER_DAY +
			  (hour * 3600 + minute * 60 + second) * TimeSpan::TICKS_PER_SECOND;
}

DateTime DateTime::FromUnixSeconds(double seconds) {
	// Seconds too large for a TimeSpan arrive as its longest length, which Sum then refuses, so
	// they throw.
	return DateTime(Sum(UNIX_EPOCH_TICKS, TimeSpan::FromSeconds(seconds).Ticks()), Kind::Utc);
}

DateTime DateTime::FromFileTime(int64_t fileTime) {
	return DateTime(Sum(FILE_EPOCH_TICKS, fileTime), Kind::Utc);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
	DateReader reader{Trim(text)};
	int year, month, day;
	// The sign behind the first number decides the order: "2020-" begins with the year, "03/" with
	// the month.
	int first = reader.Number(4);
	if (reader.Take('-')) {
		year = first;
		month = reader.Number(2);
		reader.Expect('-');
		day = reader.Number(2);
	} else {
		reader.Expect('/');
		month = first;
		day = reader.Number(2);
		reader.Expect('/');
		year = reader.Number(4);
	}
	int hour = 0, minute = 0, second = 0;
	int64_t more = 0;
	if (reader.Take('T') || reader.Take(' ')) {
		hour = reader.Number(2);
		reader.Expect(':');
		minute = reader.Number(2);
		if (reader.Take(':'))
			second = reader.Number(2);
		// A fraction is kept apart from the seconds and added as ticks at the end, together with
		// the offset.
		if (reader.Take('.'))
			more = reader.Fraction();
	}
	Kind kind = Kind::Unmarked;
	if (reader.Take('Z')) {
		kind = Kind::Utc;
	} else if (bool behind = reader.Take('-'); behind || reader.Take('+')) {
		kind = Kind::Utc;
		// An offset is taken off to reach UTC: 12:00+02:00 is 10:00. Two digits are read at a
		// time, so "+0200" works without its colon.
		int offset = reader.Number(2) * 60;
		reader.Take(':');
		offset += reader.Number(2);
		more += (behind ? offset : -offset) * 60 * TimeSpan::TICKS_PER_SECOND;
	}
	// Tested before the constructor is called, since that would throw where Parse must return
	// nothing. Text left over at the end also refuses the date.
	if (!reader.good || !reader.text.empty() || !IsDay(year, month, day) || hour > 23 || minute > 59 || second > 59)
		return {};
	// Adding ticks lets the offset carry into another day or year. That can leave the range, as
	// 0001-01-01T00:00+01:00 does, so the sum is tested once more.
	int64_t ticks = DateTime(year, month, day, hour, minute, second).Ticks() + more;
	return ticks >= 0 && ticks <= MAX_TICKS ? std::optional(DateTime(ticks, kind)) : std::nullopt;
}

DateTime::CalendarDay DateTime::Calendar() const {
	// Days are counted from the March before year 1, in eras of 400 years.
	int64_t days = m_ticks / TICKS_PER_DAY + 306;
	// 400 years have 146097 days. The divisions below take out the leap days, so that a leap day,
	// the last of its year, doesn't open the next one: day 1460 gives 1459 / 365, still year 3.
	int64_t dayOfEra = days % 146097;
	int64_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
	int64_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
	int64_t month = (5 * dayOfYear + 2) / 153;
	int day = int(dayOfYear - (153 * month + 2) / 5 + 1);
	// Months 0 to 9 are March to December; 10 and 11 become January and February, which belong to
	// the next calendar year. Tick 0 is day 306, month 10, and so 0001-01-01.
	month += month < 10 ? 3 : -9;
	return {int(days / 146097 * 400 + yearOfEra + (month <= 2)), int(month), day};
}

int DateTime::DayOfYear() const {
	return int(m_ticks / TICKS_PER_DAY - DaysBefore(Year(), 1, 1) + 1);
}

DateTime DateTime::ToUtc() const {
	if (m_kind == Kind::Utc)
		return *this;
	// The offset is known by UTC: the first guess may lie on the wrong side of a change to summer time.
	int64_t guess = m_ticks - Clock::LocalOffsetTicks(m_ticks);
	// Say a zone goes from +1 to +2 hours at 01:00 UTC. For 01:30 local the first guess takes off
	// 2 hours and lands on 23:30, where +1 holds, so the result is 00:30. Near the ends of the
	// range the time is clamped instead of throwing.
	return DateTime(std::clamp<int64_t>(m_ticks - Clock::LocalOffsetTicks(guess), 0, MAX_TICKS), Kind::Utc);
}

DateTime DateTime::ToLocal() const {
	if (m_kind == Kind::Local)
		return *this;
	return DateTime(std::clamp<int64_t>(m_ticks + Clock::LocalOffsetTicks(m_ticks), 0, MAX_TICKS), Kind::Local);
}

double DateTime::UnixSeconds() const {
	// A double can lose the last tick of a recent date; FileTime stays with integers and keeps it.
	return TimeSpan((m_kind == Kind::Local ? ToUtc() : *this).m_ticks - UNIX_EPOCH_TICKS).TotalSeconds();
}

int64_t DateTime::FileTime() const {
	return (m_kind == Kind::Local ? ToUtc() : *this).m_ticks - FILE_EPOCH_TICKS;
}

std::string DateTime::Text(std::string_view format) const {
	CalendarDay date = Calendar();
	int hour = Hour();
	int64_t fraction = m_ticks % TimeSpan::TICKS_PER_SECOND;
	std::string text;
	for (size_t at = 0; at < format.size();) {
		char letter = format[at];
		// A run of one letter is one field, and its length chooses the form: "M" is 3, "MM" 03,
		// "MMM" Mar, "MMMM" March.
		size_t length = std::min(format.find_first_not_of(letter, at), format.size()) - at;
		at += length;
		switch (letter) {
		case 'y':
			text += length <= 2 ? Digits(date.year % 100, length) : Digits(date.year, length);
			break;
		case 'M':
			// Nine letters hold the longest name, here and for the weekdays.
			text += length <= 2 ? Digits(date.month, length) : MONTHS[date.month - 1].substr(0, length == 3 ? 3 : 9);
			break;
		case 'd':
			text += length <= 2 ? Digits(date.day, length) : WEEKDAYS[DayOfWeek()].substr(0, length == 3 ? 3 : 9);
			break;
		case 'H':
			text += Digits(hour, length);
			break;
		case 'h':
			// Hour 0 becomes 12, 12 stays 12 and 13 becomes 1.
			text += Digits((hour + 11) % 12 + 1, length);
			break;
		case 'm':
			text += Digits(Minute(), length);
			break;
		case 's':
			text += Digits(Second(), length);
			break;
		case 't':
			text += std::string_view(hour < 12 ? "AM" : "PM").substr(0, length);
			break;
		case 'f':
			// Cut, not rounded: 2,500,000 ticks are "2500000", so "fff" gives "250".
			text += Digits(int(fraction), 7).substr(0, length);
			break;
		case 'F': {
			// Without the zeros at the end, and without the point when none is left.
			std::string digits = Digits(int(fraction), 7).substr(0, length);
			digits.resize(digits.find_last_not_of('0') + 1);
			if (digits.empty() && text.ends_with('.'))
				text.pop_back();
			text += digits;
			break;
		}
		case 'K':
			// An unmarked time gets no mark here, while 'z' treats it as local.
			if (m_kind == Kind::Utc)
				text += 'Z';
			else if (m_kind == Kind::Local)
				text += OffsetText(m_ticks - ToUtc().m_ticks);
			break;
		case 'z':
			text += OffsetText(m_kind == Kind::Utc ? 0 : m_ticks - ToUtc().m_ticks);
			break;
		case '\'': {
			// A quoted piece stands as it is written.
			size_t end = std::min(format.find('\'', at), format.size());
			// Without a closing quote the rest of the format is taken as it is. Two quotes
			// together write nothing.
			if (length == 1) {
				text += format.substr(at, end - at);
				at = std::min(end + 1, format.size());
			}
			break;
		}
		default:
			text.append(length, letter);
		}
	}
	return text;
}

DateTime DateTime::operator+(TimeSpan span) const {
	return DateTime(Sum(m_ticks, span.Ticks()), m_kind);
}

DateTime DateTime::operator-(TimeSpan span) const {
	return *this + -span;
}

} // namespace engine
