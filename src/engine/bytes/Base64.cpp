/*
 * Turns bytes into Base64 or hexadecimal text and back. Base64 is read through a table of all 256
 * byte values that is built at compile time, and the form for addresses is a rewriting around the
 * standard one. The readers give none at the first character that doesn't fit, never a part of the
 * result.
 */
#include "engine/bytes/Base64.h"

#include <algorithm>
#include <array>
#include <cstdint>

namespace engine {

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view HEX_DIGITS = "0123456789abcdef";

// Both marks lie above 63, the highest digit, so a single look into the table tells digits, blanks
// and wrong characters apart.
constexpr uint8_t BLANK = 0xFE;
constexpr uint8_t WRONG = 0xFF;

constexpr std::array<uint8_t, 256> MakeValues() {
	std::array<uint8_t, 256> values{};
	values.fill(WRONG);
	for (size_t i = 0; i < ALPHABET.size(); i++)
		values[uint8_t(ALPHABET[i])] = uint8_t(i);
	for (char blank : {' ', '\t', '\r', '\n'})
		values[uint8_t(blank)] = BLANK;
	return values;
}
constexpr std::array<uint8_t, 256> VALUES = MakeValues();

int HexValue(char c) {
	if (c >= '0' && c <= '9')
		return c - '0';
	// Sets the bit that makes a letter lower case, so "A" and "a" both give 10.
	c |= 0x20;
	return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

} // namespace

std::string ToBase64(std::string_view bytes) {
	// Rounds up to whole groups of three: 4 bytes give (4 + 2) / 3 * 4 = 8 characters. Places that
	// get no digit below keep their "=".
	std::string text((bytes.size() + 2) / 3 * 4, '=');
	auto at = [&](size_t i) { return i < bytes.size() ? uint32_t(uint8_t(bytes[i])) : 0; };
	char *out = text.data();
	size_t i = 0;
	for (; i + 3 <= bytes.size(); i += 3, out += 4) {
		uint32_t three =
			uint32_t(uint8_t(bytes[i])) << 16 | uint32_t(uint8_t(bytes[i + 1])) << 8 | uint8_t(bytes[i + 2]);
		out[0] = ALPHABET[three >> 18];
		out[1] = ALPHABET[three >> 12 & 63];
		out[2] = ALPHABET[three >> 6 & 63];
		out[3] = ALPHABET[three & 63];
	}
	// One byte left over gives two digits, two bytes give three. The missing bytes count as 0.
	if (i < bytes.size()) {
		uint32_t three = at(i) << 16 | at(i + 1) << 8;
		out[0] = ALPHABET[three >> 18];
		out[1] = ALPHABET[three >> 12 & 63];
		if (i + 1 < bytes.size())
			out[2] = ALPHABET[three >> 6 & 63];
	}
	return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
	// At least as much as can come out, since the division drops up to three digits; the end cuts
	// it to size.
	std::string bytes(text.size() / 4 * 3 + 3, '\0');
	char *out = bytes.data();
	uint32_t bits = 0;
	size_t digits = 0;
	size_t i = 0;
	for (; i < text.size() && text[i] != '='; i++) {
		uint8_t value = VALUES[uint8_t(text[i])];
		if (value == BLANK)
			continue;
		if (value == WRONG)
			return {};
		// Older digits move out at the top, and only the lowest 24 bits are used, so nothing needs
		// clearing between groups.
		bits = bits << 6 | value;
		if (++digits % 4 == 0) {
			*out++ = char(bits >> 16);
			*out++ = char(bits >> 8);
			*out++ = char(bits);
		}
	}
	size_t padding = 0;
	for (; i < text.size(); i++) {
		if (text[i] == '=')
			padding++;
		else if (VALUES[uint8_t(text[i])] != BLANK)
			return {};
	}
	// Two digits over stand for one byte, three for two.
	size_t over = digits % 4;
	// A single digit has 6 bits, too few for a byte. Two digits over need two "=", three need one,
	// and whole groups allow none.
	if (over == 1 || padding != (over == 0 ? 0 : 4 - over))
		return {};
	// Two digits hold 12 bits, the lowest 4 of them filling; three hold 18, with 2 of filling.
	if (over >= 2)
		*out++ = char(over == 2 ? bits >> 4 : bits >> 10);
	if (over == 3)
		*out++ = char(bits >> 2);
	bytes.resize(size_t(out - bytes.data()));
	return bytes;
}

std::string ToBase64Url(std::string_view bytes) {
	std::string text = ToBase64(bytes);
	std::erase(text, '=');
	std::ranges::replace(text, '+', '-');
	std::ranges::replace(text, '/', '_');
	return text;
}

std::optional<std::string> FromBase64Url(std::string_view text) {
	// FromBase64 would accept these, so they have to be refused here.
	if (text.find_first_of("+/= \t\r\n") != text.npos)
		return {};
	std::string standard(text);
	std::ranges::replace(standard, '-', '+');
	std::ranges::replace(standard, '_', '/');
	// 6 characters get two "=", 8 get none. 5 would get three, which FromBase64 refuses.
	return FromBase64(standard.append((4 - text.size() % 4) % 4, '='));
}

std::string ToHex(std::string_view bytes) {
	std::string text;
	text.reserve(bytes.size() * 2);
	for (char byte : bytes) {
		text += HEX_DIGITS[uint8_t(byte) >> 4];
		text += HEX_DIGITS[uint8_t(byte) & 15];
	}
	return text;
}

std::optional<std::string> FromHex(std::string_view text) {
	if (text.size() % 2 != 0)
		return {};
	std::string bytes;
	bytes.reserve(text.size() / 2);
	for (size_t i = 0; i < text.size(); i += 2) {
		int high = HexValue(text[i]);
		int low = HexValue(text[i + 1]);
		if (high < 0 || low < 0)
			return {};
		bytes += char(high << 4 | low);
	}
	return bytes;
}

} // namespace engine
