// The game as shipped, played day after day from a new machine on. By themselves these tests play a day or two of short
// visits; tests/README.md says how to run them at length.

#include "whole_game/Month.h"
#include "whole_game/Notebook.h"

#include <gmock/gmock.h>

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

namespace {

void Print(const std::string &prefix) {
	std::cout << prefix;
	for (const auto &[name, note] : Notebook::All(prefix + "/"))
		std::cout << " [" << name << ": " << note << "]";
	std::cout << std::endl;
}

void PlayWithoutFault(const Month &month) {
	month.Play();
	for (const char *count : {"starts", "kills", "wins", "deals", "deals whole", "deals undone", "put off",
							  "left early", "most event points"})
		std::cout << count << " " << Notebook::Number(count) << "; ";
	std::cout << "open goals " << Notebook::Text("open goals") << std::endl;
	Print("seconds until");
	Print("visits with an open goal");
	Print("given up");
	for (const auto &[fault, when] : Notebook::All("fault/"))
		ADD_FAILURE() << when << ": " << fault;
}

// Each sight with the day by which it must have been met, if the month is that long.
void ExpectMet(const Month &month, const std::vector<std::pair<std::string, int>> &sights) {
	for (const auto &[sight, day] : sights)
		if (day <= month.days)
			EXPECT_TRUE(Notebook::HasMet(sight) && Notebook::Number("met/" + sight) <= day) << sight << ", day " << day;
}

void ExpectChapterAndCamp(const Month &month) {
	ExpectMet(month, {{"the camp", 1},
					  {"ModalSetDragonName", 1},
					  {"ModalDiscovery", 1},
					  {"a daily chest", 1},
					  {"a victory chest", 1},
					  {"built MonsterHouse_1", 3},
					  {"bought Dragon_Crimson_0", 7},
					  {"a quest done", 7},
					  {"a full egg bank", 7}});
	if (month.days >= 14)
		EXPECT_EQ(Notebook::Number("stock/levels left"), 0);
}

} // namespace

TEST(ThirtyDays, AreFullWithoutMoney) {
	Month month = Month::FromEnvironment({}, 1);
	PlayWithoutFault(month);
	ExpectChapterAndCamp(month);
	ExpectMet(month,
			  {{"ModalCRMRedeemItems", 1}, {"the island", 2}, {"ModalDialog_CRMOffer", 2}, {"an opened egg bank", 14}});
	EXPECT_EQ(Notebook::Number("stored/purchases"), 0);
	EXPECT_LE(Notebook::Number("seconds until/a dragon"), 60);
	EXPECT_LE(Notebook::Number("seconds until/the camp"), 30 * 60);
	constexpr int DAYS_OF_A_WEEK = 7, NEWS_OF_A_WEEK = 5;
	int newsOfWeek = 0;
	for (int day = 1; day <= month.days; day++) {
		std::string today = std::to_string(day);
		auto news = std::ranges::count_if(Notebook::All("met/"), [&](const auto &sight) {
			return sight.second == today && !sight.first.starts_with("tip ");
		});
		EXPECT_TRUE(day > DAYS_OF_A_WEEK || news > 0) << "nothing is new on day " << day;
		newsOfWeek += int(news);
		if (day % DAYS_OF_A_WEEK == 0)
			EXPECT_GE(std::exchange(newsOfWeek, 0), NEWS_OF_A_WEEK) << "in the week until day " << day;
		EXPECT_GE(Notebook::Number("merges/" + today), 10) << "there is little to do on day " << day;
	}
}

// What each payment gives is counted in its deal.
TEST(ThirtyDays, GiveWhoPaysEachThingOnce) {
	Month month = Month::FromEnvironment({.pays = true}, 1);
	PlayWithoutFault(month);
	ExpectMet(month, {{"paid tinyBONUS", 1},
					  {"paid dailypass1", 1},
					  {"all of the gem store", 4},
					  {"opened Gold_Vault_1", 7},
					  {"paid event_offer", 7},
					  {"all three lands", 30}});
	for (const auto &[offer, unused] : Notebook::All("offered/"))
		EXPECT_TRUE(Notebook::HasMet("paid " + offer)) << offer;
	EXPECT_EQ(size_t(Notebook::Number("stored/purchases")), Notebook::All("met/paid ").size());
}

TEST(ThirtyDays, LoseNothingStoredToKills) {
	Month month = Month::FromEnvironment({.pays = true}, 1);
	const char *kills = std::getenv("KILLS");
	month.kills = kills ? std::atoi(kills) : 6;
	month.killsByClock = kills;
	PlayWithoutFault(month);
	Print("killed at");
	EXPECT_EQ(Notebook::Number("kills"), month.kills);
	ExpectMet(month, {{"the camp", 1}});
}

TEST(ThirtyDays, NeedNoServiceButSignInAndAccount) {
	Month month = Month::FromEnvironment({.isOffline = true}, 1);
	PlayWithoutFault(month);
	ExpectChapterAndCamp(month);
	EXPECT_FALSE(Notebook::HasMet("ModalCRMRedeemItems")) << "no gift can have come";
}
