/*
 * Derives a language tag from the environment; the first variable that is set and not empty
 * decides.
 */
#include "engine/text/Language.h"

#include <cstdlib>

#include "engine/text/Strings.h"

namespace engine {

std::string SystemLanguage() {
	for (const char *name : {"LC_ALL", "LC_MESSAGES", "LANG"})
		if (const char *locale = std::getenv(name); locale && *locale)
			return LanguageOfLocale(locale);
	return "en";
}

std::string LanguageOfLocale(std::string_view locale) {
	// Drops the encoding and the modifier: "de_AT.UTF-8" becomes "de-AT", and "zh_HK" goes on
	// below to "zh-TW".
	std::string tag = Replace(locale.substr(0, locale.find_first_of(".@")), "_", "-");
	if (tag.empty() || tag == "C" || tag == "POSIX")
		return "en";
	if (tag != "zh" && !tag.starts_with("zh-"))
		return tag;
	for (const char *traditional : {"Hant", "TW", "HK", "MO"})
		if (Contains(tag, traditional))
			return "zh-TW";
	return "zh-CN";
}

} // namespace engine
