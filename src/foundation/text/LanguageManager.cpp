/*
 * Keeps the current language and looks up texts in it. Initialize fills s_source from the text
 * resource and takes the stored or the system's language; a later choice comes in through
 * PlayerSelectedNewLanguage, which also saves it. Both ways end in SwitchTo, which sets code and
 * index together and fires LanguageChanged. ScriptLocalization::Get reads s_source at that index,
 * while GetEnglish uses an index of its own. Until Initialize has run, no term is found.
 */
#include "foundation/text/LanguageManager.h"

#include "engine/files/Preferences.h"
#include "engine/text/Language.h"
#include "engine/text/Strings.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/assets/TextAsset.h"
#include "foundation/text/LanguageSource.h"
#include "foundation/text/ScriptLocalization.h"

namespace {

constexpr const char *TEXTS = "texts";
constexpr const char *LANGUAGE_PREFERENCE = "Language";
constexpr int ENGLISH = 0;

LanguageSource s_source;
std::string s_code;
int s_index = ENGLISH;

// An unknown code stays in s_code as given, but its index of -1 is raised to ENGLISH, so that Get
// has a valid place to read. The event comes last, since its listeners may ask for the new code or
// its texts.
void SwitchTo(std::string_view code) {
	s_code = code;
	s_index = std::max(LanguageSource::IndexOfCode(code), ENGLISH);
	LanguageManager::LanguageChanged.Fire();
}

} // namespace

namespace LanguageManager {

const UberDictionary<std::string, std::string> LocalizedLanguageNameToCode = [] {
	UberDictionary<std::string, std::string> languages("LocalizedLanguageNameToCode", "LanguageManager");
	languages.Add("中文", "zh-CN");
	languages.Add("繁體中文", "zh-TW");
	return languages;
}();

// English goes into a copy, so the shared dictionary keeps just its two Chinese entries. On a
// system whose code is "zh-TW" nothing is added.
UberDictionary<std::string, std::string> LanguagesOnOffer() {
	UberDictionary<std::string, std::string> languages = LocalizedLanguageNameToCode;
	if (SystemLanguageCode() == "en")
		languages.Add("English", "en");
	return languages;
}

const std::vector<std::string> LanguageCodesThatSupportScrivane = {"en", "de", "fr", "es", "it", "pt-BR"};

const std::string &CurrentLangaugeCode() {
	return s_code;
}

void SetCurrentLangaugeCode(std::string_view code) {
	SwitchTo(code);
	engine::Preferences::SetText(LANGUAGE_PREFERENCE, code);
	engine::Preferences::Save();
}

bool CurrentLanguageIsEnglish() {
	return s_code == "en";
}

bool CurrentLanguageSupportsScrivane() {
	return LanguageSupportsScrivane(s_code);
}

bool LanguageSupportsScrivane(std::string_view languageCode) {
	return std::ranges::find(LanguageCodesThatSupportScrivane, languageCode) != LanguageCodesThatSupportScrivane.end();
}

std::string GetCurrentLanguageName() {
	for (auto &[name, code] : LocalizedLanguageNameToCode)
		if (code == s_code)
			return name;
	Globals::ReportError(
		"Could not find current language in LocalizedLanguageNameToCode dictionary for language code: " + s_code);
	return s_code;
}

int GetLanguageIndex(std::string_view language) {
	return LanguageSource::IndexOfName(language);
}

std::string StoredLanguageCode() {
	return engine::Preferences::GetText(LANGUAGE_PREFERENCE);
}

std::string SystemLanguageCode() {
	std::string code = engine::SystemLanguage();
	return IsLanguageCode(code) ? code : "en";
}

// The stored code counts only if LANGUAGES lists it, so a missing or outdated preference falls
// through to the system's language.
std::string StartLanguageCode() {
	std::string stored = StoredLanguageCode();
	return IsLanguageCode(stored) ? stored : SystemLanguageCode();
}

bool IsLanguageCode(std::string_view code) {
	return LanguageSource::IndexOfCode(code) >= 0;
}

void Initialize() {
	// Starting from an empty source keeps terms of an earlier call from surviving a second one.
	s_source = LanguageSource();
	if (auto texts = TextAsset::Find(TEXTS))
		s_source.Read(texts->text);
	else
		Globals::ReportError("The texts of the game are missing.");
	// SwitchTo, not SetCurrentLangaugeCode: a language taken by default must not be saved as the
	// player's choice. It runs after the texts are read, so that listeners find them.
	SwitchTo(StartLanguageCode());
}

std::string GetEnglish(std::string_view localizationKey) {
	// Must come before the lookup: EnglishIndex is -1 until it is set, which at() would reject.
	TrySetEnglishIndex();
	if (localizationKey.empty()) {
		Globals::ReportError("Trying to get English for an empty localization key in LanguageManager::GetEnglish()");
		return "";
	}
	if (const LanguageSource::Texts *texts = s_source.Find(localizationKey))
		return texts->at(size_t(EnglishIndex));
	Globals::ReportError("Localization KEY NOT FOUND: " + std::string(localizationKey));
	return "KEY NOT FOUND";
}

void TrySetEnglishIndex() {
	if (EnglishIndexSet)
		return;
	EnglishIndex = GetLanguageIndex("English");
	EnglishIndexSet = true;
}

void PlayerSelectedNewLanguage(std::string_view chosenLanguageWithLocalizedName) {
	if (chosenLanguageWithLocalizedName == k_defaultLanguageShownInDropdown)
		return;
	std::string name = engine::Replace(chosenLanguageWithLocalizedName, "\r", "");
	const UberDictionary<std::string, std::string> languages = LanguagesOnOffer();
	const std::string *code = languages.TryGetValue(name);
	if (!code) {
		Globals::ReportError("Player was able to choose language: " + name +
							 " but it isn't in the LocalizedLanguageNameToCode dictionary in LanguageManager.");
		return;
	}
	// Choosing the current language again neither writes the preferences nor fires
	// LanguageChanged.
	if (*code == s_code)
		return;
	SetCurrentLangaugeCode(*code);
	Globals::LogCorvaMessage("Language changed to: " + name + " (" + *code + ")");
}

} // namespace LanguageManager

namespace ScriptLocalization {

const std::string &Get(std::string_view Term) {
	// Static, because the function returns a reference and needs a string that outlives the call.
	static const std::string none;
	const LanguageSource::Texts *texts = s_source.Find(Term);
	if (!texts)
		return none;
	// A language without a line for this term has an empty string in its place, which is what
	// selects the English text.
	const std::string &text = (*texts)[size_t(s_index)];
	return text.empty() ? (*texts)[ENGLISH] : text;
}

} // namespace ScriptLocalization
