/*
 * Finds languages by tag, name or number in one fixed table. OfNumber builds each result from its
 * row, and the name in it points to static text, so it stays valid.
 */
#include "engine/text/SystemLanguages.h"

#include "engine/text/Language.h"
#include "engine/text/Strings.h"

#include <algorithm>
#include <iterator>

namespace engine {

namespace {

// Tags are compared whole and with their case, so a row has to list each short form, as Norwegian
// does.
struct Row {
	std::string_view name;
	// All tags of the language, with blanks between them.
	std::string_view tags;
};

// A language's number is its place here.
constexpr Row LANGUAGES[] = {{"Afrikaans", "af"},
							 {"Arabic", "ar"},
							 {"Basque", "eu"},
							 {"Belarusian", "be"},
							 {"Bulgarian", "bg"},
							 {"Catalan", "ca"},
							 {"Chinese", "zh"},
							 {"Czech", "cs"},
							 {"Danish", "da"},
							 {"Dutch", "nl"},
							 {"English", "en"},
							 {"Estonian", "et"},
							 {"Faroese", "fo"},
							 {"Finnish", "fi"},
							 {"French", "fr"},
							 {"German", "de"},
							 {"Greek", "el"},
							 {"Hebrew", "he"},
							 {"Hungarian", "hu"},
							 {"Icelandic", "is"},
							 {"Indonesian", "id"},
							 {"Italian", "it"},
							 {"Japanese", "ja"},
							 {"Korean", "ko"},
							 {"Latvian", "lv"},
							 {"Lithuanian", "lt"},
							 {"Norwegian", "no nb nn"},
							 {"Polish", "pl"},
							 {"Portuguese", "pt"},
							 {"Romanian", "ro"},
							 {"Russian", "ru"},
							 {"SerboCroatian", "sr hr bs"},
							 {"Slovak", "sk"},
							 {"Slovenian", "sl"},
							 {"Spanish", "es"},
							 {"Swedish", "sv"},
							 {"Thai", "th"},
							 {"Turkish", "tr"},
							 {"Ukrainian", "uk"},
							 {"Vietnamese", "vi"},
							 {"ChineseSimplified", "zh-CN"},
							 {"ChineseTraditional", "zh-TW"},
							 {"Unknown", "und"}};
// The row for no match must stay last. A row put in before others shifts their numbers.
constexpr int UNKNOWN = int(std::size(LANGUAGES)) - 1;

} // namespace

NamedLanguage NamedLanguage::OfSystem() {
	return OfTag(SystemLanguage());
}

NamedLanguage NamedLanguage::OfTag(std::string_view tag) {
	// The whole tag goes first, so "zh-TW" finds its own row instead of "zh". "de-AT" has none and
	// is found as "de", and "zh-HK" as plain Chinese.
	for (std::string_view wanted : {tag, tag.substr(0, tag.find('-'))})
		for (int number = 0; number < UNKNOWN; number++)
			if (std::ranges::count(Split(LANGUAGES[number].tags, ' '), wanted))
				return OfNumber(number);
	return OfNumber(UNKNOWN);
}

std::optional<NamedLanguage> NamedLanguage::OfName(std::string_view name) {
	// This search includes the last row, so "Unknown" is a name that can be found.
	auto found = std::ranges::find(LANGUAGES, name, &Row::name);
	return found == std::end(LANGUAGES) ? std::nullopt : std::optional(OfNumber(int(found - LANGUAGES)));
}

NamedLanguage NamedLanguage::OfNumber(int number) {
	// Keeps a number from outside the table from being used as an index.
	if (number < 0 || number > UNKNOWN)
		number = UNKNOWN;
	return {number, LANGUAGES[number].name};
}

} // namespace engine
