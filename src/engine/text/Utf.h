#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// UTF-8 and UTF-16. Whatever is no valid text reads as U+FFFD; nothing here fails.
namespace engine {

constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

// The character at the position, which moves behind it. The position must be inside the text.
char32_t NextCharacter(std::string_view text, size_t &position);
void AppendCharacter(std::string &text, char32_t character);
// Blanks, tabs and line ends of every script, such as the wide blank of Chinese.
bool IsWhiteSpace(char32_t character);

size_t CountCharacters(std::string_view text);
// The length that stored limits and other services count in.
size_t CountUtf16(std::string_view text);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

bool IsValidUtf8(std::string_view text);
std::string MakeValidUtf8(std::string_view text);
// The first characters of the text, never half of one.
std::string_view FirstCharacters(std::string_view text, size_t count);

} // namespace engine
