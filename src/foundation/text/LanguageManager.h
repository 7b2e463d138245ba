#pragma once

#include "engine/core/Callback.h"
#include "foundation/collections/UberDictionary.h"

#include <string>
#include <string_view>
#include <vector>

// The languages that the game speaks, and the change between them.
namespace LanguageManager {

// What the list of languages shows before one is chosen.
inline constexpr const char *k_defaultLanguageShownInDropdown = "...";
inline int EnglishIndex = -1;
inline bool EnglishIndexSet = false;
// The languages' codes by the name that each language gives itself.
extern const UberDictionary<std::string, std::string> LocalizedLanguageNameToCode;
// These languages, and English where the game speaks it by itself, so that the player can come back to it.
UberDictionary<std::string, std::string> LanguagesOnOffer();
// Languages whose texts are drawn with the rich-text renderer; the others use plain texts.
extern const std::vector<std::string> LanguageCodesThatSupportScrivane;

// Fires after each change of the language, for those who get texts from elsewhere.
inline engine::Event<> LanguageChanged;

const std::string &CurrentLangaugeCode();
void SetCurrentLangaugeCode(std::string_view code);
bool CurrentLanguageIsEnglish();
bool CurrentLanguageSupportsScrivane();
bool LanguageSupportsScrivane(std::string_view languageCode);
std::string GetCurrentLanguageName();
int GetLanguageIndex(std::string_view language);

// What the player has chosen; empty until they have.
std::string StoredLanguageCode();
// What the game speaks by itself: the system's kind of Chinese, and English on any other system.
std::string SystemLanguageCode();
// The stored choice, or else the system's language. It can be asked before the texts are read.
std::string StartLanguageCode();
bool IsLanguageCode(std::string_view code);
// Reads the texts and takes that language.
void Initialize();

// The English text of a term, whatever the current language: for names that must not change with it.
std::string GetEnglish(std::string_view localizationKey);
void TrySetEnglishIndex();
// Takes one of the languages on offer by the name that it gives itself.
void PlayerSelectedNewLanguage(std::string_view chosenLanguageWithLocalizedName);

} // namespace LanguageManager
