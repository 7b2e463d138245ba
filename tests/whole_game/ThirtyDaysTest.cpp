// The game as shipped, played day after day from a new machine on. By themselves these tests play a day or two of short
// visits; tests/README.md says how to run them at length.

#include "foundation/text/ScriptLocalization.h"
#include "whole_game/Month.h"
#include "whole_game/Notebook.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <iostream>

using namespace WholeGame;

// A term without a text shows as nothing and is never reported, so the linker leads all of the game's questions here.
const std::string &RealText(std::string_view term) asm(
	"__real__ZN18ScriptLocalization3GetB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
const std::string &WatchedText(std::string_view term) asm(
	"__wrap__ZN18ScriptLocalization3GetB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
const std::string &WatchedText(std::string_view term) {
	const std::string &text = RealText(term);
	// A label on the board may be a term or plain words, and asks to find out which.
	if (text.empty() && term.find('/') != term.npos && Notebook::Number("day") > 0)
		Notebook::Fault("A term lacks its text: " + std::string(term));
	return text;
}

// Reading the music would be half the work of a start, and nobody hears it. So a short sound stands in for each track.
std::optional<std::string> RealFile(std::string_view path) asm(
	"__real__ZN6engine5Files4ReadB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
std::optional<std::string> ShortenedFile(std::string_view path) asm(
	"__wrap__ZN6engine5Files4ReadB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
std::optional<std::string> ShortenedFile(std::string_view path) {
	constexpr uintmax_t BYTES_OF_MUSIC = 2'000'000;
	std::error_code ignored;
	if (path.ends_with(".wav") && std::filesystem::file_size(path, ignored) > BYTES_OF_MUSIC && !ignored)
		return RealFile(std::filesystem::path(path).replace_filename("defeat.wav").string());
	return RealFile(path);
}

namespace {

void Print(const std::string &prefix) {
	std::cout << prefix;
	for (const auto &[name, note] : Notebook::All(prefix + "/"))
		std::cout << " [" << name << ": " << note << "]";
	std::cout << std::endl;
}

void PlayWithoutFault(const Month &month) {
	month.Play();
	for (const char *count : {"starts", "kills", "moves", "wins", "deals", "deals whole", "deals undone"})
		std::cout << count << " " << Notebook::Number(count) << "; ";
	std::cout << std::endl;
	Print("seconds until");
	Print("given up");
	for (const auto &[fault, when] : Notebook::All("fault/"))
		ADD_FAILURE() << when << ": " << fault;
}

// Each by the day on which it must have been met, as far as the month goes.
void ExpectMet(const Month &month, const std::vector<std::pair<std::string, int>> &sights) {
	for (const auto &[sight, day] : sights)
		if (day <= month.days)
			EXPECT_TRUE(Notebook::HasMet(sight) && Notebook::Number("met/" + sight) <= day) << sight;
}

} // namespace

TEST(ThirtyDays, AreFullWithoutMoney) {
	Month month = Month::FromEnvironment({}, 2);
	PlayWithoutFault(month);
	ExpectMet(month, {{"the camp", 1}});
}

TEST(ThirtyDays, GiveWhoPaysEachThingOnce) {
	Month month = Month::FromEnvironment({.pays = true}, 1);
	PlayWithoutFault(month);
}

TEST(ThirtyDays, LoseNothingStoredToKills) {
	Month month = Month::FromEnvironment({.pays = true}, 1);
	const char *kills = std::getenv("KILLS");
	month.kills = kills ? std::atoi(kills) : 8;
	month.killsByClock = kills;
	PlayWithoutFault(month);
	Print("killed at");
	EXPECT_EQ(Notebook::Number("kills"), month.kills);
}

TEST(ThirtyDays, NeedNoServiceButSignInAndAccount) {
	Month month = Month::FromEnvironment({.isOffline = true}, 1);
	PlayWithoutFault(month);
}
