/*
 * Holds the phrases of the current language and gives them out by key. The shared translator is
 * made at the first use and replaced by a new object at a switch; its constructor loads the
 * phrases from one JSON resource. A document given later can replace phrases that are already
 * there. SupportedLanguage shares its numbers with the engine's system languages, so a cast leads
 * from one to the other, and the LANGUAGES table decides which numbers count as supported.
 */
#include "compliance/data_policy/Translator.h"

#include "engine/resources/Resources.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "framework/HwLogger.h"

#include <algorithm>

#include <nlohmann/json.hpp>

namespace {

// The name here is only written to the log. Phrases are looked up by the engine's own name for the
// language, which SystemNameOf gives.
struct Row {
	SupportedLanguage language;
	const char *name;
	bool needsCustomFont;
};

constexpr Row LANGUAGES[] = {{SupportedLanguage::EN, "EN", false}, {SupportedLanguage::DE, "DE", false},
							 {SupportedLanguage::ES, "ES", false}, {SupportedLanguage::FR, "FR", false},
							 {SupportedLanguage::IT, "IT", false}, {SupportedLanguage::CH, "CH", true},
							 {SupportedLanguage::JP, "JP", true},  {SupportedLanguage::KR, "KR", true},
							 {SupportedLanguage::RU, "RU", true},  {SupportedLanguage::CH_TW, "CH_TW", true}};

// A switch replaces the pointer, so a caller that still holds the former translator goes on
// reading the former language.
std::shared_ptr<Translator> s_instance;

// None for a number that is no supported language.
const Row *RowOf(SupportedLanguage language) {
	auto row = std::ranges::find(LANGUAGES, language, &Row::language);
	return row == std::end(LANGUAGES) ? nullptr : row;
}

std::string SystemNameOf(SupportedLanguage language) {
	return std::string(engine::NamedLanguage::OfNumber(int(language)).name);
}

LogWriter Logger() {
	return HwLogger::GetLogWriter<Translator>();
}

} // namespace

std::shared_ptr<Translator> SupportedLanguagePrototype::CreateTranslator(SupportedLanguage language) {
	return RowOf(language) ? std::make_shared<Translator>(language) : nullptr;
}

std::vector<int> SupportedLanguagePrototype::ToIntArray() {
	std::vector<int> numbers;
	for (const Row &row : LANGUAGES)
		numbers.push_back(int(row.language));
	return numbers;
}

std::shared_ptr<Translator> Translator::Instance() {
	if (!s_instance)
		s_instance = std::make_shared<Translator>(SupportedLanguage::EN);
	return s_instance;
}

void Translator::SwitchTranslation(SupportedLanguage language) {
	// Choosing the current language again keeps the object, and with it the phrases that a
	// document has replaced.
	if (s_instance && s_instance->Language() == language)
		return;
	// A number without a row leaves no translator here, and the next call of Instance makes an
	// English one.
	s_instance = SupportedLanguagePrototype::CreateTranslator(language);
	const Row *row = RowOf(language);
	Logger().Debug("Switching to language: " + (row ? row->name : std::to_string(int(language))));
}

void Translator::SwitchTranslationViaSystemLanguage(engine::NamedLanguage systemLanguage) {
	SwitchTranslationViaSystemLanguageString(systemLanguage.name);
}

void Translator::SwitchTranslationViaSystemLanguageString(std::string_view name) {
	if (std::optional<engine::NamedLanguage> system = engine::NamedLanguage::OfName(name)) {
		auto language = SupportedLanguage(system->number);
		SwitchTranslation(RowOf(language) ? language : SupportedLanguage::EN);
	}
}

Translator::Translator(SupportedLanguage language) : m_language(language) {
	// If the resource or its entry for this language is missing, the map stays empty, and
	// GetPhrase shows each key in braces.
	if (auto all = engine::Resources::Get<engine::TextResource>("DataPolicyPhrases"))
		m_phraseMap = engine::ReadJson(all->text).value(SystemNameOf(language), m_phraseMap);
}

bool Translator::NeedsCustomFont() const {
	const Row *row = RowOf(m_language);
	return row && row->needsCustomFont;
}

engine::Ref<engine::TextResource> Translator::GetCustomFontAsset() {
	// A missing asset is looked for again at the next call; one that was found is kept.
	if (!m_customFontAsset)
		m_customFontAsset = engine::Resources::Get<engine::TextResource>("GDPRCustomFontAsset_Legacy");
	return m_customFontAsset;
}

std::string Translator::GetPhrase(const std::string &phraseKey, const std::vector<std::string> &parameters) const {
	auto phrase = m_phraseMap.find(phraseKey);
	// For example, a missing "Error_Ok" gives "{Error_Ok}", and with the parameters "a" and "b" it
	// gives "{Error_Ok with ARGS  a, b}".
	if (phrase == m_phraseMap.end())
		return "{" + phraseKey + (parameters.empty() ? "" : " with ARGS  " + engine::Join(parameters, ", ")) + "}";
	// A phrase without parameters isn't formatted, so braces in it stay as written.
	if (parameters.empty())
		return phrase->second;
	std::vector<engine::FormatArgument> arguments(parameters.begin(), parameters.end());
	return engine::FormatList(phrase->second, arguments.data(), arguments.size());
}

void Translator::SetTranslationsFromJSON(std::string_view jsonText) {
	engine::Json given = engine::ReadJson(jsonText).at("languageText");
	// The phrases may also come as a string that itself holds JSON, which needs a second parse.
	if (given.is_string())
		given = engine::ReadJson(given.get<std::string>());
	auto phrases = given.get<std::map<std::string, std::string>>();
	// The switch may let go of this translator.
	std::shared_ptr<Translator> former = s_instance;
	// Extracting the language takes it out of the map, so the loop below doesn't treat it as a
	// phrase key.
	if (auto language = phrases.extract("language"); language && language.mapped() != SystemNameOf(m_language))
		SwitchTranslationViaSystemLanguageString(language.mapped());
	for (const auto &[key, text] : phrases) {
		// The loaded phrases decide which keys exist; an unknown one is logged and dropped.
		if (m_phraseMap.contains(key))
			m_phraseMap[key] = text;
		else
			Logger().Warning("Key is not exists in translation: " + key);
	}
}
