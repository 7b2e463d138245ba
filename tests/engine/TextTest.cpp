/*
 * Holds the text helpers to fixed results: numbers to text and back, placeholders, UTF-8 and
 * UTF-16, splitting and trimming, short excerpts, locales and enum names. Tables pair an input
 * with its expected text, and one loop walks them, so a new case is a new row. Parsers answer with
 * an optional, and wrong input has to give nullopt instead of a partly read value. The tests share
 * no state and can run in any order.
 */
#include <cmath>
#include <cstring>
#include <limits>
#include <random>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/text/EnumNames.h"
#include "engine/text/FirstWords.h"
#include "engine/text/Format.h"
#include "engine/text/Language.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Numbers

TEST(Numbers, FloatsBecomeTheShortestText) {
	// The fewest digits that still read back as the same float: 38.8f is stored as about
	// 38.7999992, yet "38.8" is enough to find it again. Negative zero loses its sign, 1e8 is
	// still written out, and an exponent has at least two digits.
	struct {
		float number;
		const char *text;
	} cases[] = {
		{0, "0"},
		{-0.0f, "0"},
		{3, "3"},
		{38.8f, "38.8"},
		{3.14159f, "3.14159"},
		{-0.5f, "-0.5"},
		{1e20f, "1E+20"},
		{1.5e-7f, "1.5E-07"},
		{0.0001f, "0.0001"},
		{1e8f, "100000000"},
		{16777216, "16777216"},
		{600, "600"},
		{INFINITY, "Infinity"},
		{NAN, "NaN"},
	};
	for (const auto &[number, text] : cases)
		EXPECT_EQ(ToText(number), text);
	// A double needs its own digit count: 1234567890123 has 13 digits, more than a float can hold.
	EXPECT_EQ(ToText(0.1), "0.1");
	EXPECT_EQ(ToText(1234567890123.0), "1234567890123");
	EXPECT_EQ(ToText(std::numeric_limits<double>::max()), "1.7976931348623157E+308");
}

TEST(Numbers, EveryFiniteFloatReadsBack) {
	// The fixed seed makes a failure repeat. Random bits reach tiny and huge exponents alike,
	// which evenly spread numbers would hardly do.
	std::mt19937 random(7);
	for (int i = 0; i < 200'000; i++) {
		uint32_t bits = uint32_t(random());
		float number;
		std::memcpy(&number, &bits, sizeof number);
		// NaN doesn't even equal itself, so it can't be compared after the round trip.
		if (std::isfinite(number))
			ASSERT_EQ(ParseFloat(ToText(number)), number) << ToText(number);
	}
}

TEST(Numbers, FollowTheFormat) {
	// Halves round away from zero, by the decimal digits that are shown: 2.675 is stored slightly
	// below that, and still gives "2.68". A carry can add a digit and a comma, as 999.5 becomes
	// "1,000". What rounds to zero drops its minus. G7 turns to an exponent once the whole part
	// has more than seven digits. An unknown format or an excessive precision falls back to the
	// plain text.
	struct {
		double number;
		const char *format;
		const char *text;
	} cases[] = {
		{1234567, "n0", "1,234,567"},
		{999, "N0", "999"},
		{-1000, "n0", "-1,000"},
		{999.5, "n0", "1,000"},
		{1234.5, "n", "1,234.50"},
		{0.5, "F2", "0.50"},
		{2.675, "F2", "2.68"},
		{-0.004, "F2", "0.00"},
		{0.006, "F2", "0.01"},
		{99.95, "F1", "100.0"},
		{1e21, "F0", "1000000000000000000000"},
		{38.8, "G7", "38.8"},
		{1234567.8, "G7", "1234568"},
		{12345678, "G7", "1.234568E+07"},
		{7.25, "0.0", "7.3"},
		{7, "00", "07"},
		{0.5, "#.##", ".5"},
		{1234.5, "#,##0.##", "1,234.5"},
		{1234, "#,##0.##", "1,234"},
		{0, "0.0", "0.0"},
		{1.5, "wrong", "1.5"},
		{1.5, "F999", "1.5"},
		{1.5, "", "1.5"},
	};
	for (const auto &[number, format, text] : cases)
		EXPECT_EQ(ToText(number, format), text) << number << " as " << format;

	EXPECT_EQ(ToText(7, "D2"), "07");
	// The width counts digits without the minus.
	EXPECT_EQ(ToText(-7, "D3"), "-007");
	EXPECT_EQ(ToText(255, "X4"), "00FF");
	EXPECT_EQ(ToText(255, "x"), "ff");
	// The lowest value has no positive counterpart in 64 bits, so negating it before writing the
	// digits would overflow.
	EXPECT_EQ(ToText(std::numeric_limits<int64_t>::min(), "n0"), "-9,223,372,036,854,775,808");
	EXPECT_EQ(ToText(12, "F1"), "12.0");
	EXPECT_EQ(ToText(1000, ""), "1000");
}

TEST(Numbers, ReadOnlyWholeNumbersThatFit) {
	EXPECT_EQ(ParseInt(" 7\r\n"), 7);
	EXPECT_EQ(ParseInt("+7"), 7);
	EXPECT_EQ(ParseInt("-2147483648"), std::numeric_limits<int32_t>::min());
	// The whole text must be one number, with at most one sign; 2147483648 is one more than an
	// int32_t holds.
	for (const char *wrong : {"", " ", "7.0", "7 8", "+-7", "++7", "2147483648", "0x10", "seven", "+"})
		EXPECT_EQ(ParseInt(wrong), std::nullopt) << wrong;
	EXPECT_EQ(ParseInt64("621355968000000000"), 621355968000000000);
	EXPECT_EQ(ParseUInt64("18446744073709551615"), std::numeric_limits<uint64_t>::max());
	// A minus is refused, not wrapped round to the largest value.
	EXPECT_EQ(ParseUInt64("-1"), std::nullopt);

	EXPECT_EQ(ParseFloat(" +1.5e2 "), 150);
	EXPECT_EQ(ParseFloat(".5"), 0.5f);
	EXPECT_EQ(ParseFloat("5."), 5);
	// 1e99 is beyond a float's range and gives nothing, not infinity.
	for (const char *wrong : {"", "1,5", "inf", "nan", "1e99", "1.5f", "--1"})
		EXPECT_EQ(ParseFloat(wrong), std::nullopt) << wrong;

	EXPECT_EQ(ParseIntWithCommas("1,234,567"), 1234567);
	EXPECT_EQ(ParseIntWithCommas("0"), 0);
	// Stricter than ParseInt: no sign, no spaces, and a digit must come first. The last one has
	// good commas but doesn't fit into 32 bits.
	for (const char *wrong : {"", "-1", " 1", "+1", ",", ",1", "1.0", "9,999,999,999"})
		EXPECT_EQ(ParseIntWithCommas(wrong), std::nullopt) << wrong;
}

// Formats

TEST(Format, PlacesMixedArguments) {
	std::string name = "龙";
	EXPECT_EQ(Format("{0} x {1:n0} ({2:F1}%) {3}", name, 12500, 3.25f, true), "龙 x 12,500 (3.3%) True");
	EXPECT_EQ(Format("{1}{0}{1}", 'a', "b"), "bab");
	EXPECT_EQ(Format("[{0:yyyy-MM-dd HH:mm:ss}] ", DateTime(2026, 3, 5, 4, 3, 2)), "[2026-03-05 04:03:02] ");
	EXPECT_EQ(Format("{0}", std::numeric_limits<uint64_t>::max()), "18446744073709551615");
	EXPECT_EQ(Format("{0}", -5), "-5");
	EXPECT_EQ(Format("{{0}} {0}", 1), "{0} 1");
}

// Text that merely looks like a placeholder stays as it was written. An index too long for an
// integer must not wrap round to argument 0.
TEST(Format, LeavesWhatNamesNoArgument) {
	for (const char *text :
		 {"{1}", "{", "}", "{0", "{}", "{x}", "{-1}", "{DATE} {TIME}", "{99999999999999999999}", "{0,4}"})
		EXPECT_EQ(Format(text, 7), text);
	EXPECT_EQ(Format("{0} {1", 7, 8), "7 {1");
}

// Unicode

TEST(Utf, ConvertsBothWays) {
	const std::string text = "Wyrm 龙🐉 é";
	// The dragon is one character but a surrogate pair in UTF-16, hence 9 and 10.
	EXPECT_EQ(CountCharacters(text), 9u);
	EXPECT_EQ(CountUtf16(text), 10u);
	EXPECT_EQ(ToUtf16(text), u"Wyrm 龙🐉 é");
	EXPECT_EQ(ToUtf8(u"Wyrm 龙🐉 é"), text);
	EXPECT_EQ(FirstCharacters(text, 7), "Wyrm 龙🐉");
	EXPECT_EQ(FirstCharacters(text, 100), text);
	EXPECT_TRUE(IsValidUtf8(text));
}

// A sequence that began well and was cut short becomes one replacement: E9 BE gives one. Bytes
// that can't begin or continue a character are replaced one by one: C0 AF gives two.
TEST(Utf, ReadsWhatIsInvalidAsReplacement) {
	struct {
		std::string text;
		std::string read;
	} cases[] = {
		{"a\xFF"
		 "b",
		 "a\uFFFDb"},           // no such byte
		{"\xE9\xBE", "\uFFFD"}, // cut short
		{"\xE9"
		 "abcdefgh",
		 "\uFFFDabcdefgh"},                               // cut short, then text
		{"\xC0\xAF", "\uFFFD\uFFFD"},                     // too long for a slash
		{"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},           // a surrogate
		{"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last character
	};
	for (const auto &[text, read] : cases) {
		EXPECT_FALSE(IsValidUtf8(text));
		EXPECT_EQ(MakeValidUtf8(text), read);
		// Counting has to step over bad bytes just as the repair does, or positions in the two
		// texts would drift apart.
		EXPECT_EQ(CountCharacters(text), CountCharacters(read));
	}
	// A high half without its low one, then a low half without its high one.
	const char16_t halves[] = {0xD83D, u'a', 0xDC09};
	EXPECT_EQ(ToUtf8({halves, 3}), "\uFFFDa\uFFFD");
}

TEST(Strings, SplitTrimReplace) {
	EXPECT_THAT(Split("a, b,,c", ','), ElementsAre("a", " b", "", "c"));
	// There is one part more than there are separators, so an empty text has one empty part.
	EXPECT_THAT(Split("", ','), ElementsAre(""));
	EXPECT_THAT(Split("a::b::", "::"), ElementsAre("a", "b", ""));
	EXPECT_EQ(Join({"a", "b", "c"}, "-"), "a-b-c");
	EXPECT_EQ(Trim("\t a b\u3000\r\n"), "a b");
	EXPECT_EQ(Trim(" \u3000 "), "");
	EXPECT_EQ(TrimEnd("龙"), "龙");
	// The search goes on behind a replaced match: the first two letters become "b" and the third
	// is left over.
	EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
	EXPECT_EQ(Replace("abc", "", "x"), "abc");
	// ASCII letters alone change their case; É stays.
	EXPECT_EQ(ToLower("TimedBundleChest_3 É"), "timedbundlechest_3 É");
	EXPECT_TRUE(EqualsIgnoreCase("Content-Type", "content-type"));
	EXPECT_FALSE(EqualsIgnoreCase("a", "ab"));
}

TEST(FirstWords, AreOneShortLineWithoutKeys) {
	EXPECT_EQ(FirstWords("\n<p>没有\nthis player</p>\n"), "<p>没有 this player</p>");
	EXPECT_EQ(FirstWords(R"({"error":"Bad token dG9rZW4tb2YtdGhlLXBsYXllcg==, go"})"),
			  R"({"error":"Bad token ..., go"})");
	// The limit of 200 counts characters, not bytes: this one takes three bytes. An unbroken run
	// of letters is taken for a key and shortened as a whole, however long it is.
	std::string huge;
	for (int i = 0; i < 100'000; i++)
		huge += "龙 ";
	EXPECT_EQ(CountCharacters(FirstWords(huge)), 200u);
	EXPECT_EQ(FirstWords(std::string(100'000, 'a')), "...");
}

// The encoding after the dot is dropped. For Chinese the region or script picks one of two
// languages: SG goes with zh-CN, HK and Hant with zh-TW.
TEST(Language, ComesFromTheLocale) {
	struct {
		const char *locale;
		const char *language;
	} cases[] = {
		{"en_US.UTF-8", "en-US"}, {"de", "de"},       {"C", "en"},
		{"C.UTF-8", "en"},        {"", "en"},         {"zh_CN.GB18030", "zh-CN"},
		{"zh_SG", "zh-CN"},       {"zh_TW", "zh-TW"}, {"zh_HK.UTF-8", "zh-TW"},
		{"zh-Hant", "zh-TW"},
	};
	for (const auto &[locale, language] : cases)
		EXPECT_EQ(LanguageOfLocale(locale), language) << locale;
}

// Enums

enum class Treasure { None, Copper, Gold = 10, Coins = Gold, Gem = -1 };
// Coins is left out because it shares the value 10 with Gold, and a value has one name. EnumValues
// follows this order, so Gem comes last in spite of its -1.
ENUM_NAMES(Treasure, None, Copper, Gold, Gem)

struct Chest {
	enum State { Closed, Open };
};
ENUM_NAMES(Chest::State, Closed, Open)

TEST(EnumNames, GoBothWays) {
	EXPECT_EQ(EnumName(Treasure::Copper), "Copper");
	EXPECT_EQ(EnumName(Treasure::Coins), "Gold");
	EXPECT_EQ(EnumName(Treasure::Gem), "Gem");
	// A value without a name gives an empty name, while ToText falls back to its number.
	EXPECT_EQ(EnumName(Treasure(5)), "");
	EXPECT_EQ(ToText(Treasure(5)), "5");
	EXPECT_EQ(EnumName(Chest::Open), "Open");

	EXPECT_EQ(ParseEnum<Treasure>("Gold"), Treasure::Gold);
	EXPECT_EQ(ParseEnum<Treasure>("10"), Treasure::Gold);
	// Numbers are accepted even where no name belongs to them; names must match exactly, case and
	// spaces included.
	EXPECT_EQ(ParseEnum<Treasure>("7"), Treasure(7));
	for (const char *wrong : {"gold", "", "Gol", "Silver", "Gold "})
		EXPECT_EQ(ParseEnum<Treasure>(wrong), std::nullopt) << wrong;
	EXPECT_THAT(EnumValues<Treasure>(), ElementsAre(Treasure::None, Treasure::Copper, Treasure::Gold, Treasure::Gem));
}

} // namespace
