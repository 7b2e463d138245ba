/*
 * Turns numbers into text and back without regard to the system's locale. Apart from the d and x
 * formats of integers, a number first becomes a Decimal, which Fixed or General then lays out;
 * Formatted picks one of them by the format. An empty text from Formatted means that the format
 * wasn't understood, and its callers then use General. Parsing goes through ParseWhole, which
 * takes a text only when from_chars has used all of it.
 */
#include "engine/text/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/text/Strings.h"

namespace engine {

namespace {

// A number as its decimal digits: 0.DIGITS times ten to the scale. Every format works on these.
struct Decimal {
	// 38.8 is the digits 388 with scale 2; zero has no digits and scale 0. The longest input here
	// is a uint64_t with 20 digits.
	char digits[24];
	int count = 0;
	int scale = 0;
	bool negative = false;

	// The digit at so many places left of the point; 0 is the first one right of it.
	char At(int place) const {
		// For 38.8, place 1 gives index 0, the 3, and place -1 gives index 2, the last 8. Places
		// outside the digits read as zeros.
		int index = scale - 1 - place;
		return index >= 0 && index < count ? digits[index] : '0';
	}

	// Keeps so many digits. Halves go away from zero.
	void Round(int keep) {
		if (keep >= count)
			return;
		// The first dropped digit decides. keep is 0 for 0.004 with two decimals, so the 4 rounds
		// it down to zero; for 0.0004 it is -1, and nothing can round up.
		bool up = keep >= 0 && digits[keep] >= '5';
		count = std::max(keep, 0);
		while (up && count > 0 && digits[count - 1] == '9')
			count--;
		if (up && count > 0) {
			digits[count - 1]++;
		} else if (up) {
			// All kept digits were nines, or none were kept. 9.96 kept to two digits loses both
			// nines, becomes a single 1, and its scale goes from 1 to 2, which makes 10.
			digits[count++] = '1';
			scale++;
		}
		while (count > 0 && digits[count - 1] == '0')
			count--;
		// A number rounded away to nothing is plain zero, so that -0.001 with two decimals prints
		// without a minus sign.
		if (count == 0) {
			scale = 0;
			negative = false;
		}
	}
};

template <class T>
Decimal ShortestDecimal(T number) {
	char text[40];
	// The scientific form without a precision gives the shortest digits that read back as the same
	// number: 38.8 becomes "3.88e+01".
	char *end = std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific).ptr;
	Decimal decimal;
	if (number == 0)
		return decimal;
	char *at = text;
	for (; *at != 'e'; at++)
		if (*at != '.')
			decimal.digits[decimal.count++] = *at;
	// from_chars reads a minus sign but no plus sign, so the plus is skipped together with the e.
	at += at[1] == '+' ? 2 : 1;
	std::from_chars(at, end, decimal.scale);
	// The text has one digit before its point and a Decimal has none, so the scale is the exponent
	// plus one.
	decimal.scale++;
	decimal.negative = number < 0;
	return decimal;
}

Decimal IntegerDecimal(uint64_t magnitude, bool negative) {
	Decimal decimal;
	if (magnitude != 0) {
		decimal.count = int(std::to_chars(decimal.digits, std::end(decimal.digits), magnitude).ptr - decimal.digits);
		decimal.scale = decimal.count;
		decimal.negative = negative;
	}
	return decimal;
}

// Plain digits up to maxDigits before the point, an exponent beyond.
std::string General(const Decimal &decimal, int maxDigits) {
	std::string text;
	if (decimal.negative)
		text += '-';
	// 0.0001 has scale -3 and stays plain; 0.00001 has scale -4 and becomes "1E-05".
	if (decimal.scale > maxDigits || decimal.scale < -3) {
		text += decimal.digits[0];
		if (decimal.count > 1)
			(text += '.').append(decimal.digits + 1, size_t(decimal.count - 1));
		int exponent = decimal.scale - 1;
		text += exponent < 0 ? "E-" : "E+";
		if (std::abs(exponent) < 10)
			text += '0';
		return text += std::to_string(std::abs(exponent));
	}
	if (decimal.scale <= 0) {
		text += '0';
	} else {
		text.append(decimal.digits, size_t(std::min(decimal.count, decimal.scale)));
		text.append(size_t(std::max(decimal.scale - decimal.count, 0)), '0');
	}
	// Digits are left for behind the point. When the scale is negative, that many zeros come
	// first: 0.004 is the digit 4 with scale -2, so two zeros precede it.
	if (decimal.count > decimal.scale) {
		text += '.';
		text.append(size_t(std::max(-decimal.scale, 0)), '0');
		int from = std::max(decimal.scale, 0);
		text.append(decimal.digits + from, size_t(decimal.count - from));
	}
	return text;
}

struct Layout {
	int minWhole = 1;
	int minDecimals = 0;
	int maxDecimals = 0;
	bool commas = false;
};

std::string Fixed(Decimal decimal, const Layout &layout) {
	// Keeps the digits before the point and the wanted decimals. Rounding can raise the scale, so
	// it has to come before the loops that read it.
	decimal.Round(decimal.scale + layout.maxDecimals);
	std::string text;
	if (decimal.negative)
		text += '-';
	for (int place = std::max(decimal.scale, layout.minWhole) - 1; place >= 0; place--) {
		text += decimal.At(place);
		// In 1234 the 1 stands at place 3, and a comma follows it.
		if (layout.commas && place > 0 && place % 3 == 0)
			text += ',';
	}
	// Round has dropped the zeros at the end, so the count covers just the decimals that matter;
	// minDecimals fills up the rest.
	int decimals = std::max(decimal.count - decimal.scale, layout.minDecimals);
	if (decimals > 0)
		text += '.';
	for (int i = 0; i < decimals; i++)
		text += decimal.At(-1 - i);
	return text;
}

// A pattern such as "#,##0.0#". None when it holds anything else.
std::optional<Layout> ReadPattern(std::string_view pattern) {
	if (pattern.empty() || pattern.find_first_not_of("0#.,") != std::string_view::npos)
		return {};
	size_t point = std::min(pattern.find('.'), pattern.size());
	std::string_view whole = pattern.substr(0, point);
	std::string_view decimals = pattern.substr(std::min(point + 1, pattern.size()));
	Layout layout;
	// "#,##0" asks for at least one whole digit, since only the signs from the first zero on
	// count, without commas. A pattern without a zero there asks for none, so 0.5 by "#.#" prints
	// ".5".
	size_t firstZero = std::min(whole.find('0'), whole.size());
	layout.minWhole = int(std::count_if(whole.begin() + firstZero, whole.end(), [](char c) { return c != ','; }));
	// Without a zero, rfind gives npos, and adding one wraps it to 0. "0#" gives at least one
	// decimal and at most two.
	layout.minDecimals = int(decimals.rfind('0') + 1);
	layout.maxDecimals = int(decimals.size());
	layout.commas = whole.find(',') != std::string_view::npos;
	return layout;
}

// What "n0" and its kin say: the letter in lower case, and the digits behind it, -1 for none. 0 for no such format.
char ReadFormat(std::string_view format, int &digits) {
	digits = -1;
	if (format.empty() || format.size() > 3)
		return 0;
	// For a lone letter from_chars has nothing to read and leaves digits at -1. That error is
	// allowed by the size check below.
	auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), digits);
	if (format.size() > 1 && (error != std::errc() || end != format.data() + format.size() || digits < 0))
		return 0;
	// The bit 0x20 makes an ASCII capital small. Pattern characters such as 0 and # have it set
	// already.
	return char(format[0] | 0x20);
}

// The formats that serve every number. Empty for any other.
std::string Formatted(const Decimal &decimal, std::string_view format) {
	int digits;
	char letter = ReadFormat(format, digits);
	if (letter == 'n' || letter == 'f') {
		int decimals = digits < 0 ? 2 : digits;
		return Fixed(decimal, {1, decimals, decimals, letter == 'n'});
	}
	// G without a number, or with 0, passes by here, is no pattern either, and so ends in the
	// caller's General.
	if (letter == 'g' && digits > 0) {
		Decimal rounded = decimal;
		rounded.Round(digits);
		return General(rounded, digits);
	}
	if (auto layout = ReadPattern(format))
		return Fixed(decimal, *layout);
	return {};
}

template <class T>
std::string FloatToText(T number, std::string_view format, int maxDigits) {
	if (std::isnan(number))
		return "NaN";
	if (std::isinf(number))
		return number < 0 ? "-Infinity" : "Infinity";
	Decimal decimal = ShortestDecimal(number);
	std::string text = format.empty() ? std::string() : Formatted(decimal, format);
	return text.empty() ? General(decimal, maxDigits) : text;
}

// Without the blanks around it and a plus sign, which from_chars refuses. "+-1" must stay wrong.
std::string_view NumberIn(std::string_view text) {
	text = Trim(text);
	if (text.size() > 1 && text[0] == '+' && text[1] != '-')
		text.remove_prefix(1);
	return text;
}

template <class T>
std::optional<T> ParseWhole(std::string_view text) {
	text = NumberIn(text);
	T value;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
	// "12a" fails because the end isn't reached, and a number too large fails by its error. For an
	// unsigned type from_chars refuses a minus sign as well.
	return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// Infinity and its kin are no numbers in any data of ours, though from_chars reads them.
template <class T>
std::optional<T> ParseReal(std::string_view text) {
	auto value = ParseWhole<T>(text);
	return value && std::isfinite(*value) ? value : std::nullopt;
}

} // namespace

// The shortest text of a float needs at most 9 digits, that of a double at most 17. Larger scales
// get an exponent.
std::string ToText(float number) {
	return FloatToText(number, {}, 9);
}

std::string ToText(double number) {
	return FloatToText(number, {}, 17);
}

std::string ToText(float number, std::string_view format) {
	return FloatToText(number, format, 9);
}

std::string ToText(double number, std::string_view format) {
	return FloatToText(number, format, 17);
}

std::string IntegerToText(uint64_t magnitude, bool negative, std::string_view format) {
	std::string text;
	int digits;
	char letter = ReadFormat(format, digits);
	if (letter == 'd' || letter == 'x') {
		// A negative number in hex shows its two's complement in 64 bits, whatever its own type:
		// -1 becomes sixteen times f.
		uint64_t bits = letter == 'x' && negative ? 0 - magnitude : magnitude;
		char buffer[24];
		char *end = std::to_chars(buffer, std::end(buffer), bits, letter == 'x' ? 16 : 10).ptr;
		if (letter == 'd' && negative)
			text += '-';
		// D2 turns 7 into "07", and -7 into "-07", as the sign doesn't count. Without a number
		// digits is -1, and the max prevents a negative count.
		text.append(size_t(std::max<ptrdiff_t>(digits - (end - buffer), 0)), '0');
		text.append(buffer, end);
		return format[0] == 'X' ? ToUpper(text) : text;
	}
	Decimal decimal = IntegerDecimal(magnitude, negative);
	text = Formatted(decimal, format);
	// No uint64_t has more than 20 digits, so an integer gets no exponent here.
	return text.empty() ? General(decimal, 20) : text;
}

std::optional<int32_t> ParseInt(std::string_view text) {
	return ParseWhole<int32_t>(text);
}

std::optional<int64_t> ParseInt64(std::string_view text) {
	return ParseWhole<int64_t>(text);
}

std::optional<uint64_t> ParseUInt64(std::string_view text) {
	return ParseWhole<uint64_t>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
	return ParseReal<float>(text);
}

std::optional<double> ParseDouble(std::string_view text) {
	return ParseReal<double>(text);
}

std::optional<int32_t> ParseIntWithCommas(std::string_view text) {
	// Commas are dropped wherever they stand behind the first digit: "1,234" becomes 1234.
	// ParseInt still gives none for a number too large.
	if (text.empty() || text[0] == ',' || text.find_first_not_of("0123456789,") != std::string_view::npos)
		return {};
	return ParseInt(Replace(text, ",", ""));
}

} // namespace engine
