// Timers, ranges, clocks and the other small values.

#include "FoundationTest.h"

#include "board/kinds/CategoryID.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/random/Random.h"
#include "foundation/Globals.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/values/HwDate.h"
#include "foundation/values/HwGrid.h"
#include "foundation/values/Rarity.h"
#include "foundation/values/SmallValues.h"
#include "foundation/values/Timer.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "save/records/SaveData_Timer.h"

using engine::DateTime;
using engine::Vec2;
using engine::Vec3;
using testing::ElementsAre;

namespace {

struct ValuesTest : FoundationTest {
	ValuesTest() {
		// The unit letters come from the texts too, so without these entries the countdowns below
		// would lack them.
		AddText("texts", "Script/Time_Abbreviation_Hours\n\ten: h\nScript/Time_Abbreviation_Minutes\n\ten: m\n"
						 "Script/Time_Abbreviation_Seconds\n\ten: s\nScript/Rarity_Epic\n\ten: Epic\n");
		LanguageManager::Initialize();
	}
};

TEST_F(ValuesTest, CountdownsReadWell) {
	// With fewer than three sections, the last one shown is raised when it stands for minutes or
	// hours: 3725 s is 1h 2m 5s, so two sections give 1h 3m and one gives 2h. Whole values are
	// raised as well, so 7200 s gives 3h. Seconds are cut instead: 59.9 gives 59s. A carry runs
	// through, so 7199 s gives 2h 0m and not 1h 60m.
	struct {
		float seconds;
		bool zeros;
		int sections;
		const char *expected;
	} cases[] = {
		{3725, false, 3, "1h 2m 5s"}, {3725, true, 3, "1h 02m 05s"}, {3725, false, 2, "1h 3m"},
		{3725, true, 2, "1h 03m"},    {3725, false, 1, "2h"},        {7200, false, 1, "3h"},
		{3600, false, 2, "1h 1m"},    {7199, false, 2, "2h 0m"},     {59.9f, true, 3, "59s"},
		{5, true, 3, "05s"},          {0, false, 1, "0s"},           {125, false, 3, "2m 5s"},
		{125, false, 2, "2m 5s"},     {125, false, 1, "3m"},         {125, true, 1, "03m"},
		{540, true, 1, "10m"},        {-90, false, 3, "1m 30s"},     {INFINITY, false, 1, "596524h"},
		{NAN, false, 3, "0s"},
	};
	// The odd inputs must come through quietly: -90 loses its sign, NaN counts as 0, and infinity
	// is held to 2147483647 s, which is 596523 whole hours and is then raised to 596524h.
	for (auto &c : cases)
		EXPECT_EQ(Timer::GetDisplayString(c.seconds, c.zeros, c.sections), c.expected)
			<< c.seconds << ", " << c.sections;
	EXPECT_THAT(Reports(), ElementsAre());
	// A count of sections out of range is reported, and the text still comes out with all three.
	EXPECT_EQ(Timer(1, 2, 5).GetDisplayString(4), "1h 2m 5s");
	EXPECT_THAT(Reports(),
				ElementsAre("Error : Timer.GetDisplayString() only handles 1-3 significant sections. You are "
							"asking for: 4"));
}

TEST_F(ValuesTest, TimersCountDown) {
	Timer timer(3.0f);
	// Five seconds off a timer of three stop at 0; the time left doesn't go below it.
	timer.Update(5, true);
	EXPECT_EQ(timer.TimeLeft(), 0);
	EXPECT_TRUE(timer.Done() && !timer.Going());
	timer.Set(8.0f);
	// The argument is the time that is left, not the time that has passed: 2 of 8 left means 6 / 8
	// = 0.75 elapsed.
	timer.TimeTravelTo(2);
	EXPECT_EQ(timer.PercentElapsed(), 0.75f);
	// A negative step gives time back, but no further than the original: 2 + 10 would be 12 and
	// stays at 8.
	timer.Update(-10, true);
	EXPECT_EQ(timer.TimeLeft(), 8);
	timer.TimeTravelTo(2);
	// AddTime, unlike Update, may go past the original time: 2 + 10 = 12, with an original of 8.
	timer.AddTime(10);
	EXPECT_EQ(timer.TimeLeft(), 12);
	// A new original time also replaces the 12 seconds left.
	timer.SetOriginalTime(4);
	EXPECT_EQ(timer.TimeLeft(), 4);

	// Each draw is a fraction of the range from 2 to 4: 0 gives 2, 0.5 gives 3 and 0.25 gives 2.5.
	// They are used up in this order by the constructor and the two resets, so loading from a save
	// must not draw.
	engine::Random::SetNextDraws({0, 0.5, 0.25});
	Timer ranged(2, 4);
	EXPECT_EQ(ranged.OriginalTime(), 2);
	ranged.Reset();
	EXPECT_EQ(ranged.OriginalTime(), 3);
	ranged.Update(1);
	// A timer that comes back from a save still draws from its range.
	Timer loaded(ranged.GetSaveDataObject());
	EXPECT_EQ(loaded.TimeLeft(), 2);
	EXPECT_EQ(loaded.OriginalTime(), 3);
	loaded.Reset();
	EXPECT_EQ(loaded.OriginalTime(), 2.5f);
	EXPECT_EQ(loaded.ToString(), "Timer: 2.5");
}

TEST_F(ValuesTest, RangesKeepTheirOrder) {
	// The upper end is not part of the range, so 2 to 5 holds 2, 3 and 4.
	RangeI range(2, 5);
	EXPECT_FALSE(range.Contains(5));
	EXPECT_EQ(range.Midpoint(), 3.5f);
	EXPECT_EQ(range.ToReadableString() + " " + RangeI(3, 3).ToReadableString(), "2-5 3");
	EXPECT_EQ(range.ToString() + " " + RangeF(0.5f, 2).ToString(), "RangeI: [2, 5] RangeF: (0.5, 2)");
	// 0.99 of the way is 9.9, cut to 9, so the excluded 10 isn't returned.
	EXPECT_EQ(RangeI(0, 10).GetValueAtPercentOfRange(0.99f), 9);

	// A range whose ends are reversed is kept as it is. Its span is positive, but no number is at
	// least 5 and below 1, so it contains nothing, and clamping 3 gives the first end, 5. A draw
	// still runs from the first end to the second: 5 + 0.25 * (1 - 5) = 4.
	RangeF falling(5, 1);
	EXPECT_EQ(falling.Span(), 4);
	EXPECT_FALSE(falling.Contains(3));
	EXPECT_EQ(falling.ClampF(3), 5);
	engine::Random::SetNextDraws({0.25});
	EXPECT_EQ(falling.Random(), 4);
}

TEST_F(ValuesTest, NumbersAndTexts) {
	EXPECT_EQ(Globals::FormatWithCommas(-1234567), "-1,234,567");
	// Missing digits are filled up with zeros and surplus ones are cut, not rounded.
	EXPECT_EQ(Globals::TruncateFloatString("3", 2), "3.00");
	EXPECT_EQ(Globals::TruncateFloatString("3.14159", 2), "3.14");
	EXPECT_EQ(Globals::TruncateFloatString("2.50", 2), "2.50");
	// With no digits wanted the point itself stays.
	EXPECT_EQ(Globals::TruncateFloatString("12.5", 0), "12.");
	EXPECT_FLOAT_EQ(Globals::Truncate(2.789f, 2), 2.78f);
	// The cut goes towards zero on both sides: -2.789 becomes -2.7 and not -2.8.
	EXPECT_FLOAT_EQ(Globals::Truncate(-2.789f, 1), -2.7f);
	EXPECT_EQ(Globals::GetRemainder(-2.25f), 0.25f);
	EXPECT_TRUE(Globals::IsOdd(-3) && Globals::IsEven(-2) && !Globals::IsEven(-3));
	EXPECT_EQ(IntToString::Get(7) + IntToString::Get(99) + IntToString::Get(100) + IntToString::Get(-1), "799100-1");
	EXPECT_EQ(Globals::GetRepeatedCharacterString('*', 3) + Globals::GetRepeatedCharacterString('*', -1), "***");
	EXPECT_EQ(Globals::StripPathAndFileExtension("Levels/Level_12.xml"), "Level_12");
	EXPECT_EQ(Globals::StripPathAndFileExtension("Level_12"), "Level_12");
	EXPECT_THAT(Reports(), ElementsAre());
	// A path that ends in a slash has no file name, so it comes back whole and is reported.
	EXPECT_EQ(Globals::StripPathToFilename("a/b/"), "a/b/");
	// Only the components that aren't finite become 0; a finite vector passes unchanged and
	// without a report.
	EXPECT_EQ(Globals::InfinityAndNaNCheck(Vec3(1, INFINITY, NAN)), Vec3(1, 0, 0));
	EXPECT_EQ(Globals::InfinityAndNaNCheck(Vec2{1, 2}), (Vec2{1, 2}));
	EXPECT_EQ(Globals::InfinityAndNaNCheck(Vec2{NAN, 2}), (Vec2{0, 2}));
	// A name that the enum doesn't have gives the value 0 and a report, not an exception.
	EXPECT_EQ(Globals::GetEnumValue<CategoryID>("dragons"), CategoryID(0));
	EXPECT_THAT(
		Reports(),
		ElementsAre(
			testing::EndsWith("part of my reality: a/b/"),
			"Error : Found vector with NaN or Infinity:(1, Infinity, NaN)",
			"Error : Found vector with NaN or Infinity:(NaN, 2)",
			"ParseError: Error when trying to parse enum value from string [dragons] with enum type [CategoryID]"));
}

TEST_F(ValuesTest, FeedbackGoesOutByMail) {
	std::string file = engine::Files::Join(engine::Files::DataFolder(), "settings.json");
	engine::Files::Write(file, R"({"support_mailbox": "help@play.example"})");
	Deployment::Load(file);
	std::string opened;
	// The opener writes to a local variable by reference, so it has to be taken out again before
	// this test ends.
	Links::SetOpener([&](const std::string &address) {
		opened = address;
		return true;
	});
	Globals::SendFeedbackEmail_General("Eggs & 龙");
	Links::SetOpener(nullptr);
	// Subject and body are percent-encoded by their UTF-8 bytes: 龙 is E9 BE 99, and the ampersand
	// becomes %26, or it would start a new field of the address.
	EXPECT_THAT(opened, testing::MatchesRegex(
							"mailto:help@play.example\\?subject=Eggs%20%26%20%E9%BE%99&body=Hi%21%20I%20have%20some%"
							"20feedback%20about%20Wyrmhold%3A%20%20%20%20%20"));
}

// The device's clock stands at noon of 2026-03-25.
TEST_F(ValuesTest, DatesAndClocks) {
	// With an offset of 120 minutes this noon in UTC is 14:00 on the device.
	DateTime noon(2026, 3, 25, 12, 0, 0, DateTime::Kind::Utc);
	engine::Clock::SetUtcTicks(noon.Ticks());
	engine::Clock::SetLocalOffsetMinutes(120);
	EXPECT_TRUE(Globals::IsToday(DateTime(2026, 3, 25)));
	EXPECT_FALSE(Globals::IsToday(DateTime(2026, 3, 24, 23, 59)));
	// Days gone by count up and days to come are negative: 36 hours back is 1, and 49 hours ahead
	// is -2.
	EXPECT_EQ(Globals::DaysAgo(noon - engine::TimeSpan::FromHours(36)), 1);
	EXPECT_EQ(Globals::DaysAgo(noon + engine::TimeSpan::FromHours(49)), -2);
	// The second date is the leap day of a century year, and the third lies beyond what a signed
	// 32-bit count of seconds can hold.
	for (auto [seconds, text] : {std::pair(0ll, "1970-01-01 00:00:00"),
								 {951782400ll, "2000-02-29 00:00:00"},
								 {4102444800ll, "2100-01-01 00:00:00"}}) {
		EXPECT_EQ(HwDate::FromUnixTime(seconds).Text("yyyy-MM-dd HH:mm:ss"), text);
		EXPECT_EQ(DateTimeExtensions::ToUnixTime(HwDate::FromUnixTime(seconds)), seconds);
	}
	// A date without a kind is taken as local time: two o'clock at an offset of two hours is
	// midnight in UTC, hence 0.
	EXPECT_EQ(DateTimeExtensions::ToUnixTime(DateTime(1970, 1, 1, 2)), 0);
	// Parts of a second are dropped, so 100.5 gives 100.
	DateTime half = HwDate::FromUnixTime(100) + engine::TimeSpan::FromSeconds(0.5);
	EXPECT_EQ(DateTimeExtensions::ToUnixTime(half), 100);

	constexpr int64_t SECOND = engine::TimeSpan::TICKS_PER_SECOND;
	int64_t now = HwClock::now();
	// The clock runs in cycles of 10 s and began 35 s ago, so three whole cycles have passed.
	HwClock late(now - 35 * SECOND, now - 25 * SECOND);
	EXPECT_TRUE(late.IsDue());
	EXPECT_EQ(late.GetCyclesElapsed(), 3);
	// The reset keeps the rhythm: 35 s are three cycles and 5 s, so the new cycle began 5 s ago
	// and has 5 s to go.
	late.ResetCycleSensitive();
	EXPECT_EQ(late.GetRemaining(), 5);
	EXPECT_EQ(late.GetElapsed(), 5);
	// A clock without length has no cycles to count; the reset must leave it alone and not divide
	// by 0.
	HwClock none(now - SECOND, now - SECOND);
	none.ResetCycleSensitive();
	EXPECT_EQ(none.timeEnd, now - SECOND);
	EXPECT_EQ(HwClock(2.5f).duration(), 25 * SECOND / 10);
	// An endless duration has no count of ticks; it must not overflow into a negative one.
	EXPECT_GT(HwClock(INFINITY).duration(), 0);
	// The clock is shared by the whole process, so it would otherwise stand still for the tests
	// that follow.
	engine::Clock::UseSystemTime();
}

TEST_F(ValuesTest, BoxesAnglesAndGrids) {
	// The arguments are left, right, bottom and top. Centering keeps the width of 10 and the
	// height of 4.
	UberBounds bounds(0, 10, 0, 4);
	bounds.CenterOn(0, 0);
	EXPECT_THAT((std::array{bounds.Left, bounds.Right, bounds.Bottom, bounds.Top}), ElementsAre(-5, 5, -2, 2));
	// The two functions aren't inverses: ToAngleDeg gives 90 for the x axis, while DegToVector
	// turns 90 into the y axis.
	EXPECT_FLOAT_EQ(ExtensionMethods::ToAngleDeg({1, 0}), 90);
	EXPECT_NEAR(ExtensionMethods::DegToVector(90).y, 1, 1e-6);
	// INT32_MIN has a single bit set and so counts as a power of two, though it is negative; 0 has
	// none and doesn't.
	EXPECT_TRUE(ExtensionMethods::isPowerOfTwo(64) && ExtensionMethods::isPowerOfTwo(INT32_MIN));
	EXPECT_FALSE(ExtensionMethods::isPowerOfTwo(0) || ExtensionMethods::isPowerOfTwo(12));

	EXPECT_EQ(Rarity::Rarities().Count(), 6u);
	// Premium has a place among the six but no object behind it, so an entry must be checked
	// before it is used.
	EXPECT_FALSE(Rarity::Rarities()[RarityID::Premium]);
	EXPECT_EQ(Rarity::Rarities()[RarityID::Epic]->Name(), "Epic");
	EXPECT_LT(*Rarity::Rarities()[RarityID::Rare], *Rarity::Rarities()[RarityID::Epic]);

	HwGrid<std::string> grid(3, 2);
	std::string visited;
	// Init goes row by row, with x running fastest; a callback that counts its calls depends on
	// this.
	grid.Init([&](HwIndex index) {
		visited += index.ToString();
		return index == HwIndex{2, 1} ? "last" : "";
	});
	EXPECT_EQ(visited, "(0, 0)(1, 0)(2, 0)(0, 1)(1, 1)(2, 1)");
	EXPECT_EQ(grid.Get({2, 1}), "last");
	// Outside the grid a write is dropped and a read gives the default value, for too large and
	// for negative indices alike.
	for (HwIndex outside : {HwIndex{3, 0}, HwIndex{0, 2}, HwIndex{-1, 0}}) {
		grid.Set(outside, "lost");
		EXPECT_EQ(grid.Get(outside), "");
	}
	// The outer vector holds the rows: 4 rows of 7 make a grid 7 wide and 4 high.
	EXPECT_EQ(HwGrid<int>(std::vector(4, std::vector<int>(7))).dimensions, (HwIndex{7, 4}));
	Vec3 place = HwIsometric(1.202107f, -0.49975f, 0.261094f, 0.60745f).GetPosition3D({1, 1});
	// The expected z is the y that was found, so this also demands that depth equals height.
	EXPECT_EQ(place, Vec3(1.202107f - 0.49975f, 0.261094f + 0.60745f, place.y));
}

} // namespace
