/*
 * Checks DateTime and TimeSpan against known dates: the calendar, Unix and file times, formats,
 * parsing, zones and the parts of a span. Both types rest on ticks, ten million to a second, and a
 * date counts them from the start of year 1. Tests that depend on the local zone pin its offset
 * through Clock first, and the fixture undoes that afterwards. Out-of-range dates throw when built
 * or calculated, while Parse answers with an empty optional.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/time/DateTime.h"

using namespace engine;

namespace {

using Kind = DateTime::Kind;

// Clock's settings outlast a test, so they are put back here even when an assertion ends the test
// early. A test that pins the offset needs this fixture.
struct DateTimeTest : testing::Test {
	~DateTimeTest() override { Clock::UseSystemTime(); }
};

TEST_F(DateTimeTest, CountsTheCalendarsDays) {
	// Every day of 600 years follows the one before, and comes back from its parts.
	constexpr int64_t DAY = 86400 * TimeSpan::TICKS_PER_SECOND;
	// One day before the range, so that the loop's first date, 1600-01-01, already has a
	// predecessor.
	DateTime before(1599, 12, 31);
	for (int64_t ticks = before.Ticks() + DAY; ticks < DateTime(2200, 1, 1).Ticks(); ticks += DAY) {
		DateTime date(ticks);
		ASSERT_EQ(DateTime(date.Year(), date.Month(), date.Day()), date);
		// A new month may follow any day from the 28th on; this check alone doesn't tell how long
		// each month is.
		bool next = date.Day() == before.Day() + 1 || (date.Day() == 1 && before.Day() >= 28);
		ASSERT_TRUE(next) << date.Text();
		// The count starts again on 1 January and otherwise grows by one, which covers leap days
		// without repeating the leap year rule here.
		ASSERT_EQ(date.DayOfYear(), date.Month() == 1 && date.Day() == 1 ? 1 : before.DayOfYear() + 1);
		before = date;
	}
	EXPECT_EQ(DateTime(2026, 12, 26).DayOfWeek(), 6);
	EXPECT_EQ(DateTime().Text("yyyy-MM-dd"), "0001-01-01");
	EXPECT_EQ(DateTime(DateTime::MAX_TICKS).Text("yyyy-MM-dd HH:mm:ss.fffffff"), "9999-12-31 23:59:59.9999999");
}

TEST_F(DateTimeTest, KnowsOtherCounts) {
	// As `date -u -d @SECONDS` says.
	struct {
		// -1 lies before 1970 and has to land in the second before midnight. 2000 has a 29
		// February although it is a century year.
		double seconds;
		const char *text;
	} cases[] = {{0, "1970-01-01 00:00:00"},
				 {951782400, "2000-02-29 00:00:00"},
				 {4102444800, "2100-01-01 00:00:00"},
				 {-1, "1969-12-31 23:59:59"}};
	for (const auto &[seconds, text] : cases) {
		DateTime date = DateTime::FromUnixSeconds(seconds);
		EXPECT_EQ(date.Text("yyyy-MM-dd HH:mm:ss"), text);
		EXPECT_EQ(date.GetKind(), Kind::Utc);
		EXPECT_EQ(date.UnixSeconds(), seconds);
	}
	// File times have the same tick but begin in 1601. The two numbers for 1970 differ by
	// 504911232000000000 ticks, which is 584388 days, the length of 1600 years.
	EXPECT_EQ(DateTime::FromUnixSeconds(0).FileTime(), 116444736000000000);
	EXPECT_EQ(DateTime::FromFileTime(116444736000000000).UnixSeconds(), 0);
	EXPECT_EQ(DateTime::FromUnixSeconds(0).Ticks(), 621355968000000000);
}

TEST_F(DateTimeTest, RefusesWhatIsNoDate) {
	EXPECT_THROW(DateTime(-1), Exception);
	EXPECT_THROW(DateTime(DateTime::MAX_TICKS + 1), Exception);
	EXPECT_THROW(DateTime(2025, 2, 29), Exception);
	EXPECT_THROW(DateTime(2025, 13, 1), Exception);
	EXPECT_THROW(DateTime::FromFileTime(INT64_MAX), Exception);
	// Such a number fits no integer, so the range has to be checked before the conversion.
	EXPECT_THROW(DateTime::FromUnixSeconds(1e300), Exception);
	// The plain sum would overflow 64 bits, so comparing it with MAX_TICKS afterwards would be too
	// late.
	EXPECT_THROW(DateTime(2025, 1, 1) + TimeSpan(INT64_MAX), Exception);
	EXPECT_THROW(DateTime() - TimeSpan(1), Exception);
}

TEST_F(DateTimeTest, WritesByFormat) {
	// Five and a half hours behind UTC: a negative offset with a part of an hour shows whether the
	// minus covers the minutes too. 14:07 becomes 08:37.
	Clock::SetLocalOffsetMinutes(-330);
	// 1230000 ticks are 0.123 seconds.
	DateTime date = DateTime(2026, 3, 5, 14, 7, 9, Kind::Utc) + TimeSpan(1230000);
	// f keeps trailing zeros and F drops them: the same fraction is "1230" as ffff and "123" as
	// FFFFFFF. Letters in quotes are copied.
	struct {
		const char *format;
		const char *text;
	} cases[] = {{"yyyy-MM-dd HH:mm:ss", "2026-03-05 14:07:09"},
				 {"yyMMdd_HHmmss", "260305_140709"},
				 {"yy/MM/dd", "26/03/05"},
				 {"dd/MM/yyyy", "05/03/2026"},
				 {"H:mm", "14:07"},
				 {"HH:mm:ss.ffff", "14:07:09.1230"},
				 {"s.FFFFFFF", "9.123"},
				 {"ddd d MMM, h tt", "Thu 5 Mar, 2 PM"},
				 {"dddd MMMM", "Thursday March"},
				 {"yyyy'y'M'm'", "2026y3m"},
				 {"HH:mm K", "14:07 Z"}};
	for (const auto &[format, text] : cases)
		EXPECT_EQ(date.Text(format), text);
	EXPECT_EQ(date.Text(), "03/05/2026 14:07:09");
	// The ending tells the kind: Z for UTC, an offset for local time, nothing where no kind was
	// given.
	EXPECT_EQ(date.IsoText(), "2026-03-05T14:07:09.123Z");
	EXPECT_EQ(date.ToLocal().IsoText(), "2026-03-05T08:37:09.123-05:30");
	EXPECT_EQ(DateTime(2026, 3, 5).IsoText(), "2026-03-05T00:00:00");
}

TEST_F(DateTimeTest, ReadsDates) {
	// A time with an offset is turned into UTC, which can change the day: 05:06:07+08:00 is
	// 21:06:07 on the day before. Without a zone the time stays as written. With slashes the month
	// comes first.
	struct {
		const char *text;
		const char *iso;
	} cases[] = {{"2020-03-04", "2020-03-04T00:00:00"},
				 {" 2020-03-04 05:06:07 ", "2020-03-04T05:06:07"},
				 {"2020-03-04T05:06Z", "2020-03-04T05:06:00Z"},
				 {"2020-03-04T05:06:07.1234567Z", "2020-03-04T05:06:07.1234567Z"},
				 {"2020-03-04T05:06:07+08:00", "2020-03-03T21:06:07Z"},
				 {"2020-03-04T22:06:07-0330", "2020-03-05T01:36:07Z"},
				 {"3/4/2020 5:06:07", "2020-03-04T05:06:07"}};
	for (const auto &[text, iso] : cases) {
		auto date = DateTime::Parse(text);
		ASSERT_TRUE(date) << text;
		EXPECT_EQ(date->IsoText(), iso);
	}
	// The date with +01:00 is well formed, but in UTC it would lie an hour before the first tick.
	for (const char *wrong : {"", "2020", "2020-13-01", "2020-02-30", "2020-03-04T", "2020-03-04 25:00", "2020-03-04x",
							  "-2020-03-04", "2020-03-04T05:06:07-Z", "0001-01-01T00:00:00+01:00", "2020--3-04"})
		EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
}

TEST_F(DateTimeTest, ChangesBetweenZones) {
	Clock::SetLocalOffsetMinutes(8 * 60);
	DateTime local(2026, 1, 1, 3, 0, 0, Kind::Local);
	EXPECT_EQ(local.ToUtc().IsoText(), "2025-12-31T19:00:00Z");
	EXPECT_EQ(local.ToUtc().ToLocal(), local);
	EXPECT_EQ(local.ToUtc().ToUtc(), local.ToUtc());
	EXPECT_EQ(local.UnixSeconds(), local.ToUtc().UnixSeconds());
	// A date without a kind is taken as local time here.
	EXPECT_EQ(DateTime(2026, 1, 1, 3).ToUtc(), local.ToUtc());
	// The first and the last hours have no moment in the other zone; they stay at the end.
	EXPECT_EQ(DateTime(0, Kind::Local).ToUtc().Ticks(), 0);
}

TEST_F(DateTimeTest, SpansHaveParts) {
	// 26.5 hours are 1 day, 2 hours and 30 minutes; the total is 95400 + 7.25 seconds.
	TimeSpan span = TimeSpan::FromHours(26.5) + TimeSpan::FromSeconds(7.25);
	EXPECT_EQ(span.Days(), 1);
	EXPECT_EQ(span.Hours(), 2);
	EXPECT_EQ(span.Minutes(), 30);
	EXPECT_EQ(span.Seconds(), 7);
	EXPECT_EQ(span.Milliseconds(), 250);
	EXPECT_EQ(span.TotalSeconds(), 95407.25);
	// The parts of a negative span are negative themselves.
	EXPECT_EQ((-span).Hours(), -2);
	EXPECT_EQ(DateTime(2026, 3, 1) - DateTime(2026, 2, 1), TimeSpan::FromDays(28));
	// Too long a span stops at the largest one, whereas a date out of range throws.
	EXPECT_EQ(TimeSpan::FromSeconds(1e300).Ticks(), INT64_MAX);
	// The result is above 2^53, where a double no longer holds every whole number, and must still
	// be exact to the tick.
	EXPECT_EQ(TimeSpan::FromSeconds(1700000000.25).Ticks(), 17000000002500000);
}

} // namespace
