#pragma once

#include "engine/text/EnumNames.h"

#include <string>
#include <string_view>

// The languages that the framework's services know.
enum class Language { NONE, DE, EN, ES, FR, IT, PT_BR, RU, TR };
ENUM_NAMES(Language, NONE, DE, EN, ES, FR, IT, PT_BR, RU, TR)

namespace LanguageExtensions {
// In the language itself.
std::string_view GetName(Language language);
// Of a device's language code, such as "de"; English for any that is not among them.
Language ToLanguage(std::string_view deviceLanguage);
} // namespace LanguageExtensions

namespace StringUtils {

// All of the text, and at least one character.
bool IsAlpha(std::string_view text);
bool IsAlphaNumeric(std::string_view text);
bool IsAlphaNumericWithUnderscore(std::string_view text);

// Base64 of the length in 4 bytes and the packed text. Throws an engine::Exception for what is no such text.
std::string CompressGZIP(std::string_view text);
std::string DecompressGZIP(std::string_view text);

} // namespace StringUtils
