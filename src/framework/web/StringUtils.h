#pragma once

#include <string>
#include <string_view>

// The languages that the framework's services know.
enum class Language { NONE, DE, EN, ES, FR, IT, PT_BR, RU, TR };

namespace LanguageExtensions {
// Gives the language's name for itself.
std::string_view GetName(Language language);
// Reads a device's language code, such as "de". English stands for any that is not among them.
Language ToLanguage(std::string_view deviceLanguage);
} // namespace LanguageExtensions

namespace StringUtils {

// These three look at each character of the text. An empty text fails.
bool IsAlpha(std::string_view text);
bool IsAlphaNumeric(std::string_view text);
bool IsAlphaNumericWithUnderscore(std::string_view text);

// A packed text is the Base64 of its length in 4 bytes and its gzip. What is no such text makes the second throw an
// engine::Exception.
std::string CompressGZIP(std::string_view text);
std::string DecompressGZIP(std::string_view text);

} // namespace StringUtils
