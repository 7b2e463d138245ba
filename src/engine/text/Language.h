#pragma once

#include <string>
#include <string_view>

namespace engine {

// The system's language as a tag such as "en", "de-AT", "zh-CN" or "zh-TW"; "en" when the system names none.
std::string SystemLanguage();
// The same from a locale's name such as "zh_TW.UTF-8".
std::string LanguageOfLocale(std::string_view locale);

} // namespace engine
