/*
 * Gathers the phrases of all languages into one JSON object, by language and then by key, and
 * holds each language against English. ReadLanguage makes a map of one file, FixedParts finds the
 * links and placeholders in a phrase, and Compare reports where two such sets differ. English has
 * to stand first in LANGUAGES, because the others are compared with what was read for it.
 */
#include "Phrases.h"

#include "Blocks.h"

#include <map>
#include <set>

#include <nlohmann/json.hpp>

namespace {

// The files bear the names of the system's languages.
constexpr const char *LANGUAGES[] = {"English",           "German",   "Spanish", "French",  "Italian",
									 "ChineseSimplified", "Japanese", "Korean",  "Russian", "ChineseTraditional"};

using Phrases = std::map<std::string, TextLine>;

Phrases ReadLanguage(const std::filesystem::path &file, Mistakes &mistakes) {
	Phrases phrases;
	if (!std::filesystem::exists(file)) {
		mistakes.Add({file.string()}, "this language is missing");
		return phrases;
	}
	for (const Block &block : ReadBlocks(file, mistakes)) {
		std::string text;
		for (const TextLine &line : block.lines)
			text += (text.empty() ? "" : "\n") + line.text;
		// A backslash followed by n in the file stands for a line break; each turn replaces one
		// until none is left.
		for (size_t at; (at = text.find("\\n")) != text.npos;)
			text.replace(at, 2, "\n");
		if (text.empty())
			mistakes.Add(block.head.at, block.head.text + " has no text");
		if (!phrases.emplace(block.head.text, TextLine{text, block.head.at}).second)
			mistakes.Add(block.head.at, block.head.text + " stands here twice");
	}
	return phrases;
}

// The links and the placeholders of a text.
std::set<std::string> FixedParts(const std::string &text) {
	std::set<std::string> parts;
	// "{0} <link=a>b</link>" gives "{0}", "<link=a>" and "</link>". A part with no closing sign
	// after it runs to the end of the text. The set forgets order and repeats, so a translation
	// may move its parts.
	for (auto [opening, closing] : {std::pair{"{", '}'}, {"<link=", '>'}, {"</link", '>'}})
		for (size_t at = text.find(opening); at != text.npos; at = text.find(opening, at + 1))
			parts.insert(text.substr(at, std::min(text.find(closing, at), text.size()) - at + 1));
	return parts;
}

void Compare(const std::string &key, const TextLine &phrase, const TextLine &english, Mistakes &mistakes) {
	std::set<std::string> wanted = FixedParts(english.text), there = FixedParts(phrase.text);
	for (const std::string &part : wanted)
		if (!there.contains(part))
			mistakes.Add(phrase.at, key + " lost " + part);
	for (const std::string &part : there)
		if (!wanted.contains(part))
			mistakes.Add(phrase.at, key + " has " + part + ", but not in English");
}

} // namespace

std::string ReadPhrases(const std::filesystem::path &folder, Mistakes &mistakes) {
	nlohmann::json all;
	Phrases english;
	for (const char *language : LANGUAGES) {
		std::filesystem::path file = folder / (std::string(language) + ".txt");
		Phrases phrases = ReadLanguage(file, mistakes);
		if (language == LANGUAGES[0])
			english = phrases;
		// A missing file gives no phrases, so each English key is reported for it as well.
		for (const auto &[key, phrase] : english)
			if (!phrases.contains(key))
				mistakes.Add({file.string()}, key + " is missing");
		for (const auto &[key, phrase] : phrases) {
			if (english.contains(key))
				Compare(key, phrase, english.at(key), mistakes);
			else
				mistakes.Add(phrase.at, key + " is no key of English.txt");
			all[language][key] = phrase.text;
		}
	}
	return all.dump();
}
