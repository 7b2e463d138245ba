// The texts that players read, and the change of language.

#include "FoundationTest.h"

#include "engine/text/Language.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"

using testing::ElementsAre;

namespace {

// Each test starts on a system set to Chinese, with one text in three languages and one in English
// alone.
struct TextsTest : FoundationTest {
	TextsTest() {
		// On POSIX systems LC_ALL and LC_MESSAGES outrank LANG, so values set on the machine would
		// otherwise decide the language.
		unsetenv("LC_ALL");
		unsetenv("LC_MESSAGES");
		setenv("LANG", "zh_CN.UTF-8", 1);
		// In this raw string the \n of the time limit is a backslash and a letter; it is a line
		// break only once the text is read.
		AddText("texts", R"(Script/Button_Okay
	en: Okay
	zh-CN: 好的
	zh-TW: 好啊
Script/Time Limit
	en: Limit: {0}\nHurry!
)");
		LanguageManager::Initialize();
	}
};

TEST_F(TextsTest, TheFirstStartFollowsTheSystem) {
	const std::pair<const char *, const char *> systems[] = {
		{"en_US.UTF-8", "en"}, {"de_DE.UTF-8", "en"}, {"C", "en"}, {"zh_SG", "zh-CN"}, {"zh_HK.UTF-8", "zh-TW"}};
	// The last system decides what the two checks below the loop see: zh_HK leaves zh-TW as the
	// current language.
	for (auto [system, language] : systems) {
		setenv("LANG", system, 1);
		LanguageManager::Initialize();
		EXPECT_EQ(LanguageManager::CurrentLangaugeCode(), language) << system;
	}
	EXPECT_EQ(LanguageManager::GetCurrentLanguageName(), "繁體中文");
	EXPECT_FALSE(LanguageManager::CurrentLanguageSupportsScrivane());
}

TEST_F(TextsTest, ThePlayersChoiceStays) {
	using ScriptLocalization::Script::Button_Okay;
	EXPECT_EQ(Button_Okay(), "好的");
	// This entry changes nothing and, unlike Deutsch below, makes no report.
	LanguageManager::PlayerSelectedNewLanguage("...");
	EXPECT_EQ(Button_Okay(), "好的");
	// The carriage return at the end must not keep the name from being found.
	LanguageManager::PlayerSelectedNewLanguage("繁體中文\r");
	EXPECT_EQ(Button_Okay(), "好啊");
	EXPECT_THAT(Reports(), ElementsAre());
	LanguageManager::PlayerSelectedNewLanguage("Deutsch");
	EXPECT_EQ(Button_Okay(), "好啊");
	EXPECT_THAT(Reports(), ElementsAre("Error : Player was able to choose language: Deutsch but it isn't in the "
									   "LocalizedLanguageNameToCode dictionary in LanguageManager."));

	// The next start.
	engine::Preferences::Reload();
	// LANG still says zh_CN, which alone would give 好的, so 好啊 can only come from the stored
	// choice.
	LanguageManager::Initialize();
	EXPECT_EQ(Button_Okay(), "好啊");
}

TEST_F(TextsTest, EnglishStandsInForWhatIsMissing) {
	EXPECT_EQ(ScriptLocalization::Script::Time_Limit(), "Limit: {0}\nHurry!");
	EXPECT_EQ(ScriptLocalization::Script::Button_Cancel(), "");
	EXPECT_EQ(LanguageManager::GetEnglish("Script/Button_Okay"), "Okay");
	EXPECT_THAT(Reports(), ElementsAre());
	EXPECT_EQ(LanguageManager::GetEnglish("Script/Nothing"), "KEY NOT FOUND");
	EXPECT_EQ(LanguageManager::GetEnglish(""), "");
	// The code en has no name in the dictionary, so the code itself serves as the name and an
	// error is reported, yet the texts do change to English.
	LanguageManager::SetCurrentLangaugeCode("en");
	EXPECT_EQ(LanguageManager::GetCurrentLanguageName(), "en");
	EXPECT_THAT(
		Reports(),
		ElementsAre(
			"Error : Localization KEY NOT FOUND: Script/Nothing",
			"Error : Trying to get English for an empty localization key in LanguageManager::GetEnglish()",
			"Error : Could not find current language in LocalizedLanguageNameToCode dictionary for language code: en"));
	EXPECT_EQ(ScriptLocalization::Script::Button_Okay(), "Okay");
	// No text is given for pt-BR, so the English one is used, without the language going back to
	// en.
	LanguageManager::SetCurrentLangaugeCode("pt-BR");
	EXPECT_TRUE(LanguageManager::CurrentLanguageSupportsScrivane());
	EXPECT_EQ(ScriptLocalization::Script::Button_Okay(), "Okay");
}

} // namespace
