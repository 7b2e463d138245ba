#pragma once

#include "engine/core/Ref.h"
#include "engine/text/SystemLanguages.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TextResource;
}

// The languages of the privacy dialogs, by the numbers that they have as system languages.
enum class SupportedLanguage {
	EN = 10,
	DE = 15,
	ES = 34,
	FR = 14,
	IT = 21,
	CH = 40,
	JP = 22,
	KR = 23,
	RU = 30,
	CH_TW = 41
};

// The phrases of the privacy dialogs in one language. They follow the system's language and not the game's, and are
// written in `data/privacy/`.
class Translator {
public:
	// The current one, which is English until another is chosen.
	static std::shared_ptr<Translator> Instance();
	static void SwitchTranslation(SupportedLanguage language);
	// A system language without phrases gives English; a name that no system language has changes nothing.
	static void SwitchTranslationViaSystemLanguage(engine::NamedLanguage systemLanguage);
	static void SwitchTranslationViaSystemLanguageString(std::string_view name);

	explicit Translator(SupportedLanguage language);

	SupportedLanguage Language() const { return m_language; }
	// Whether the language is written in other than Latin letters.
	bool NeedsCustomFont() const;
	// The asset holds the font's name.
	engine::Ref<engine::TextResource> GetCustomFontAsset();

	// The parameters take the places of {0}, {1} and so on. A key without a phrase is shown in braces.
	std::string GetPhrase(const std::string &phraseKey, const std::vector<std::string> &parameters = {}) const;
	// Replaces phrases by those of a document such as {"languageText": {"language": "German", "Error_Ok": "Gut"}}, and
	// makes that language the current one. Throws for any other text.
	void SetTranslationsFromJSON(std::string_view jsonText);

private:
	SupportedLanguage m_language;
	std::map<std::string, std::string> m_phraseMap;
	engine::Ref<engine::TextResource> m_customFontAsset;
};

namespace SupportedLanguagePrototype {
// Makes a translator; none for a number that is no supported language.
std::shared_ptr<Translator> CreateTranslator(SupportedLanguage language);
std::vector<int> ToIntArray();
} // namespace SupportedLanguagePrototype
