#pragma once

#include <optional>
#include <string>
#include <string_view>

// Bytes travel as std::string and std::string_view, so that texts and files need no conversion.
namespace engine {

// The standard alphabet with "=" at the end and no line breaks.
std::string ToBase64(std::string_view bytes);
// Reads Base64, and skips white space. None for anything else.
std::optional<std::string> FromBase64(std::string_view text);
// The form for addresses: "-" and "_" stand for "+" and "/", and there is no "=".
std::string ToBase64Url(std::string_view bytes);
std::optional<std::string> FromBase64Url(std::string_view text);

// Lower-case digits, two for each byte.
std::string ToHex(std::string_view bytes);
std::optional<std::string> FromHex(std::string_view text);

} // namespace engine
