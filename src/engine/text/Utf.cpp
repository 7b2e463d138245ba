/*
 * Reads UTF-8 character by character and converts it to and from UTF-16. Decode refuses malformed
 * bytes, and NextCharacter turns each refusal into REPLACEMENT_CHARACTER; counting, cutting and
 * repairing rest on it and so agree on what one character is. Even a refusal moves the position
 * on, which lets the loops end. Both need a position inside the text, as they read the first byte
 * unchecked.
 */
#include "engine/text/Utf.h"

#include <cstdint>
#include <cstring>

namespace engine {

namespace {

// The end of the run of plain ASCII that begins here.
size_t SkipAscii(std::string_view text, size_t position) {
	// Tests eight bytes at once: a top bit set in any of them means a byte that isn't ASCII, and
	// the loop below finds which. memcpy copes with any alignment.
	for (uint64_t eight; position + 8 <= text.size(); position += 8) {
		std::memcpy(&eight, text.data() + position, 8);
		if (eight & 0x8080808080808080)
			break;
	}
	while (position < text.size() && uint8_t(text[position]) < 0x80)
		position++;
	return position;
}

// Takes one character. False, and past the bytes that could have begun one, when there is none.
bool Decode(std::string_view text, size_t &position, char32_t &character) {
	uint8_t first = uint8_t(text[position++]);
	if (first < 0x80) {
		character = first;
		return true;
	}
	// 80 to BF only continue a character, C0 and C1 could only begin one that is written too long,
	// and F5 and up would lie beyond Unicode.
	if (first < 0xC2 || first > 0xF4)
		return false;
	int more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
	// Keeps the bits of the first byte that belong to the character: for E2 more is 2, the mask is
	// 0x0F, and 2 remains.
	character = first & (0x3F >> more);
	// The second byte alone tells texts that are too long, surrogates, and what lies beyond the last character.
	uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
	uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
	// The narrower limits hold for the second byte only, so each step resets them. A byte that
	// fails isn't taken, as it may begin the next character.
	for (; more > 0; more--, low = 0x80, high = 0xBF) {
		if (position == text.size() || uint8_t(text[position]) < low || uint8_t(text[position]) > high)
			return false;
		character = character << 6 | (uint8_t(text[position++]) & 0x3F);
	}
	return true;
}

bool IsHighSurrogate(char32_t unit) {
	return unit >= 0xD800 && unit < 0xDC00;
}
bool IsLowSurrogate(char32_t unit) {
	return unit >= 0xDC00 && unit < 0xE000;
}

} // namespace

char32_t NextCharacter(std::string_view text, size_t &position) {
	char32_t character;
	return Decode(text, position, character) ? character : REPLACEMENT_CHARACTER;
}

void AppendCharacter(std::string &text, char32_t character) {
	// Halves of surrogate pairs and values past 10FFFF have no valid form in UTF-8.
	if (IsHighSurrogate(character) || IsLowSurrogate(character) || character > 0x10FFFF)
		character = REPLACEMENT_CHARACTER;
	auto tail = [&](int shift) { text += char(0x80 | ((character >> shift) & 0x3F)); };
	if (character < 0x80) {
		text += char(character);
	} else if (character < 0x800) {
		text += char(0xC0 | character >> 6);
		tail(0);
	} else if (character < 0x10000) {
		text += char(0xE0 | character >> 12);
		tail(6);
		tail(0);
	} else {
		text += char(0xF0 | character >> 18);
		tail(12);
		tail(6);
		tail(0);
	}
}

bool IsWhiteSpace(char32_t character) {
	return character == ' ' || (character >= '\t' && character <= '\r') || character == 0x85 || character == 0xA0 ||
		   character == 0x1680 || (character >= 0x2000 && character <= 0x200A) || character == 0x2028 ||
		   character == 0x2029 || character == 0x202F || character == 0x205F || character == 0x3000;
}

size_t CountCharacters(std::string_view text) {
	size_t count = 0;
	for (size_t position = 0; position < text.size();) {
		// An ASCII byte is one character, so whole runs are added at once and only the rest is
		// decoded.
		size_t ascii = SkipAscii(text, position);
		count += ascii - position;
		for (position = ascii; position < text.size() && uint8_t(text[position]) >= 0x80; count++)
			NextCharacter(text, position);
	}
	return count;
}

size_t CountUtf16(std::string_view text) {
	size_t count = 0;
	for (size_t position = 0; position < text.size();) {
		size_t ascii = SkipAscii(text, position);
		count += ascii - position;
		// UTF-16 needs two units for a character above FFFF. A malformed piece counts as one, like
		// its replacement.
		for (position = ascii; position < text.size() && uint8_t(text[position]) >= 0x80;)
			count += NextCharacter(text, position) > 0xFFFF ? 2 : 1;
	}
	return count;
}

std::u16string ToUtf16(std::string_view text) {
	std::u16string units;
	units.reserve(text.size());
	for (size_t position = 0; position < text.size();) {
		char32_t character = NextCharacter(text, position);
		if (character > 0xFFFF) {
			// 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that a pair leaves out:
			// 1F600 gives D83D and DE00.
			units += char16_t(0xD7C0 + (character >> 10));
			units += char16_t(0xDC00 + (character & 0x3FF));
		} else {
			units += char16_t(character);
		}
	}
	return units;
}

std::string ToUtf8(std::u16string_view text) {
	std::string result;
	result.reserve(text.size());
	for (size_t i = 0; i < text.size(); i++) {
		char32_t character = text[i];
		// The pair becomes one character, and ++i uses up its second half. A half on its own goes
		// on to AppendCharacter, which replaces it.
		if (IsHighSurrogate(character) && i + 1 < text.size() && IsLowSurrogate(text[i + 1]))
			character = 0x10000 + ((character & 0x3FF) << 10) + (text[++i] & 0x3FF);
		AppendCharacter(result, character);
	}
	return result;
}

bool IsValidUtf8(std::string_view text) {
	char32_t character;
	for (size_t position = SkipAscii(text, 0); position < text.size();) {
		if (!Decode(text, position, character))
			return false;
		if (character < 0x80)
			position = SkipAscii(text, position);
	}
	return true;
}

std::string MakeValidUtf8(std::string_view text) {
	if (IsValidUtf8(text))
		return std::string(text);
	std::string result;
	for (size_t position = 0; position < text.size();)
		AppendCharacter(result, NextCharacter(text, position));
	return result;
}

std::string_view FirstCharacters(std::string_view text, size_t count) {
	size_t position = 0;
	// Moves by whole characters, so the cut never splits a well-formed one. A text with fewer
	// characters comes back whole.
	for (; count > 0 && position < text.size(); count--)
		NextCharacter(text, position);
	return text.substr(0, position);
}

} // namespace engine
