/*
 * Copies a bounded start of the text, swapping each long run of key-like characters for "..." and
 * control characters for blanks.
 */
#include "engine/text/FirstWords.h"

#include "engine/text/Strings.h"
#include "engine/text/Utf.h"

#include <cctype>

std::string engine::FirstWords(std::string_view text) {
	constexpr size_t MOST_BYTES = 4000, MOST_CHARACTERS = 200, LONGEST_WORD = 19;
	std::string line, word;
	auto endWord = [&] {
		line += word.size() > LONGEST_WORD ? "..." : word;
		word.clear();
	};
	for (unsigned char letter : Trim(text.substr(0, MOST_BYTES))) {
		if (letter < 128 && (std::isalnum(letter) || Contains("+/=_-", std::string(1, char(letter))))) {
			word += char(letter);
		} else {
			endWord();
			line += letter < ' ' ? ' ' : char(letter);
		}
	}
	endWord();
	// The cut by bytes above can split a character, so the line is repaired before its characters
	// are counted.
	line = MakeValidUtf8(line);
	return std::string(FirstCharacters(line, MOST_CHARACTERS));
}
