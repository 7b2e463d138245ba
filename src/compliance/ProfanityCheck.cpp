/*
 * Checks typed names against a list of refused words and a list of exceptions, and shows the
 * message for a refused one. A name is first reduced to plain letters, so that spellings with
 * digits match, and then searched piece by piece. Showing the message checks nothing, so callers
 * ask IsProfane first.
 */
#include "compliance/ProfanityCheck.h"

#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/text/AsTyped.h"

#include <set>

namespace Script = ScriptLocalization::Script;

namespace {

using Words = std::set<std::string, std::less<>>;

// Each sign stands for the letter at its place.
constexpr std::string_view SIGNS = "!@0123456789";
// Must stay as long as SIGNS, for one index serves both: '3' is at place 5 there, and place 5 here
// is 'e'.
constexpr std::string_view LETTERS = "iaoizeasgtbg";

// Blanks and line ends part the words; a line that begins with # is a comment.
Words ReadWords(const std::string &name) {
	Words words;
	engine::Ref<engine::TextResource> file = engine::Resources::Get<engine::TextResource>(name);
	if (!file) {
		// The error is reported and the set stays empty. Without the refused words, no name is
		// refused.
		Globals::ReportError("The name filter has no list " + name);
		return words;
	}
	// The # is looked for before trimming, so a line with a blank in front of it is read as words.
	for (std::string_view line : engine::Split(file->text, '\n'))
		if (!line.starts_with('#'))
			for (std::string_view word : engine::Split(engine::Trim(line), ' '))
				words.emplace(word);
	return words;
}

std::string RefusalOf(const std::string &input) {
	return AsTyped(input) + "\n\n" + Script::Dialog_ProfaneName_Body();
}

} // namespace

namespace ProfanityCheck {

std::string GetReducedInput(std::string_view input) {
	std::string reduced;
	// Characters that fit neither test are dropped and their neighbours close up: "N@m_3" becomes
	// "name". A name without any usable character becomes empty.
	for (char character : engine::ToLower(input)) {
		if (size_t sign = SIGNS.find(character); sign != SIGNS.npos)
			reduced += LETTERS[sign];
		else if ((character >= 'a' && character <= 'z') || character == ' ' || character == '-')
			reduced += character;
	}
	return reduced;
}

bool IsProfane(std::string_view input) {
	// Both lists are read at the first call and kept, so later changes to them have no effect
	// until the next start.
	static const Words K_BAD_NAMES = ReadWords(k_badNamesFile);
	static const Words K_SAFE_NAMES = ReadWords(k_safeNamesFile);

	std::string reduced = GetReducedInput(input);
	// Lengths are those of the reduced text, and fewer than 3 characters always pass. An exception
	// must equal the whole reduced name, not a part of it.
	if (reduced.size() < 3 || K_SAFE_NAMES.contains(reduced))
		return false;
	// Tries all pieces of two or more characters; a name of 4 has 3 + 2 + 1 = 6. A listed word of
	// one letter, or with capitals or digits, can therefore never match.
	for (size_t start = 0; start + 2 <= reduced.size(); start++)
		for (size_t length = 2; start + length <= reduced.size(); length++)
			if (K_BAD_NAMES.contains(std::string_view(reduced).substr(start, length)))
				return true;
	return false;
}

void ShowNameNotAllowedModal(const std::string &input) {
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_ProfaneName_Header(), RefusalOf(input)),
		PopupAdditionMode::STACK);
}

void ShowNameNotAllowedModal(const std::string &input, engine::Callback<> callback) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_ProfaneName_Header(),
																			 RefusalOf(input), Script::Button_Okay(),
																			 true, std::move(callback)),
					   PopupAdditionMode::STACK);
}

} // namespace ProfanityCheck
