#pragma once

#include "foundation/collections/UberDictionary.h"

#include <array>
#include <string>
#include <string_view>

// The texts of the game by term, in each of its languages. The build makes the resource of data/texts.
class LanguageSource {
public:
	// A language by its code and its English name.
	struct Language {
		const char *code;
		const char *name;
	};
	static constexpr Language LANGUAGES[] = {
		{"en", "English"}, {"zh-CN", "Chinese (Simplified)"}, {"zh-TW", "Chinese (Traditional)"}};
	using Texts = std::array<std::string, std::size(LANGUAGES)>;

	// The language's place in Texts, or -1.
	static int IndexOfCode(std::string_view code);
	// The place of the language with that name, or -1. What is in brackets doesn't count.
	static int IndexOfName(std::string_view name);

	// Adds the terms of a text: each at the margin, and below it a line such as "en: Okay" for each language.
	void Read(std::string_view text);
	// A null pointer for an unknown term.
	const Texts *Find(std::string_view term) const { return m_terms.TryGetValue(term); }

private:
	UberDictionary<std::string, Texts> m_terms{"m_terms", "LanguageSource"};
};
