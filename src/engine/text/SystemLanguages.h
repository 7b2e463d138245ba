#pragma once

#include <optional>
#include <string_view>

namespace engine {

// A language that a system can be set to, by the name and the number under which services know it.
struct NamedLanguage {
	// The device's own language.
	static NamedLanguage OfSystem();
	// The language of a tag such as "de-AT". A tag that isn't known gives "Unknown".
	static NamedLanguage OfTag(std::string_view tag);
	// The language of that exact name, or none.
	static std::optional<NamedLanguage> OfName(std::string_view name);
	static NamedLanguage OfNumber(int number);

	int number;
	std::string_view name;
};

} // namespace engine
