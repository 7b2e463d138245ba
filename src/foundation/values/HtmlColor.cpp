/*
 * Reads a colour either from a table of names or from hex digits. Each hex form is first brought
 * to eight digits, RRGGBBAA, so that a single conversion serves them all.
 */
#include "foundation/values/HtmlColor.h"

#include <algorithm>
#include <charconv>
#include <string>

using engine::Color;

namespace {

constexpr std::pair<std::string_view, unsigned> NAMED[] = {
	{"aqua", 0x00ffff},      {"black", 0x000000},   {"blue", 0x0000ff},    {"brown", 0xa52a2a},  {"cyan", 0x00ffff},
	{"darkblue", 0x00008b},  {"fuchsia", 0xff00ff}, {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},
	{"lightblue", 0xadd8e6}, {"lime", 0x00ff00},    {"magenta", 0xff00ff}, {"maroon", 0x800000}, {"navy", 0x000080},
	{"olive", 0x808000},     {"orange", 0xffa500},  {"purple", 0x800080},  {"red", 0xff0000},    {"silver", 0xc0c0c0},
	{"teal", 0x008080},      {"white", 0xffffff},   {"yellow", 0xffff00}};

// Ignores case by comparing each letter with its lower and upper form, which needs the names in
// NAMED to be lowercase.
std::optional<Color> FromName(std::string_view text) {
	auto isSame = [](char given, char lower) { return given == lower || given == lower - 'a' + 'A'; };
	for (auto [name, rgb] : NAMED)
		if (std::ranges::equal(text, name, isSame))
			return Color::FromHex(rgb);
	return std::nullopt;
}

} // namespace

std::optional<Color> ParseHtmlColor(std::string_view text) {
	if (!text.starts_with('#'))
		return FromName(text);
	text.remove_prefix(1);
	// In the short forms each digit stands for two.
	std::string digits;
	// "#f80" becomes "ff8800" here and gets "ff" below as its opaque alpha. Five digits are not
	// doubled and fail the length check.
	for (char digit : text)
		digits.append(text.size() <= 4 ? 2 : 1, digit);
	if (digits.size() == 6)
		digits += "ff";
	unsigned rgba = 0;
	const char *end = digits.data() + digits.size();
	// Stopping before the end means that a character was no hex digit.
	if (digits.size() != 8 || std::from_chars(digits.data(), end, rgba, 16).ptr != end)
		return std::nullopt;
	// The upper 24 bits are the colour and the lowest byte is alpha: 80 in hex gives 128 / 255,
	// about 0.5.
	return Color::FromHex(rgba >> 8, float(rgba & 255) / 255);
}
