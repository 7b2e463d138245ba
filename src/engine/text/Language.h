#pragma once

#include <string>
#include <string_view>

namespace engine {

// The system's language as a tag such as "en" or "de-AT"; "en" when the system names none. Chinese is always "zh-TW"
// when written traditionally, else "zh-CN".
std::string SystemLanguage();
// The language of a locale such as "zh_TW.UTF-8", as a tag of the same form.
std::string LanguageOfLocale(std::string_view locale);

} // namespace engine
