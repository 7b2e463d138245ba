// What the build says of events that are written wrongly.

#include "support/Built.h"

#include <gmock/gmock.h>

#include <fstream>
#include <regex>

#include <unistd.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

// Runs a content tool on data that is right but for a few files, and wants it to fail. A test
// calls Mirror first, then writes its wrong files, then calls Run; the name with the process id
// keeps test programs that run side by side apart.
class EventContent : public testing::Test {
protected:
	void SetUp() override { fs::create_directories(m_folder); }
	void TearDown() override { fs::remove_all(m_folder); }

	// The folder is as the original, but has its own copy of those that tests write in.
	void Mirror(const fs::path &original) {
		// Writing through a link would change the original, so the folders that tests write into
		// are copied. A test that writes into another folder must add its name here.
		for (const fs::directory_entry &entry : fs::directory_iterator(original))
			if (const fs::path name = entry.path().filename();
				name == "services" || name == "animations" || name == "materials")
				fs::copy(entry, m_folder / name, fs::copy_options::recursive);
			else
				fs::create_symlink(entry, m_folder / entry.path().filename());
	}
	std::string Run(const std::string &tool, const std::string &arguments) {
		Answer answer =
			Ask("cd '" + m_folder.string() + "' && '" + (BuildFolder() / tool).string() + "' " + arguments + " 2>&1");
		// Each run here must fail, so this method doesn't suit a test of right content.
		EXPECT_TRUE(answer.failed);
		return answer.text;
	}

	const fs::path m_folder = fs::temp_directory_path() / ("event_content_" + std::to_string(getpid()));
};

} // namespace

TEST_F(EventContent, MistakesInItsBlocksStopTheBuild) {
	Mirror(Checkout() + "/data");
	std::ofstream(m_folder / "services/wrong.txt") << R"(event wrong
	Title: Pack/Tiny
	Level: Level_Nowhere
	Prizes: Unicorn, Life_Orb_1_Root
	Points: 10
	Currency: Event_MothLamp_2, Magic_Coin_2_Root
	Offer: two_things
	Offer Pack: event_ofer
	Gacha: light, light
	Teaser Picture: Blank

event_item two_things
	Points: 5
	Coins: 5

event_pull light
	Size: small
	Chest: Event_GachaChest_1
	Cost: 1
	Kinds: Life_Orb_1_Root
)";
	std::string said = Run("make_content", ". '" + (BuildFolder() / "code-names.txt").string() + "' out");
	for (const char *mistake :
		 {":3: no level \"Level_Nowhere\"", ":4: no kind \"Unicorn\"", ":8: no gems \"event_ofer\"",
		  ":10: no picture \"Blank\"", ":1: each of the \"Prizes\" needs its \"Points\"",
		  "Magic_Coin_2_Root needs a \"Strength\" of its own", "needs a kind that is worth 1",
		  "two_things needs one of", "two_things needs \"In Camp?\"", "two pulls of the size small",
		  "light needs a weight"})
		EXPECT_THAT(said, HasSubstr(mistake));
}

TEST_F(EventContent, WhatTheGameWouldRefuseOrMissStopsItToo) {
	Mirror(BuiltData());
	// The tiers of "falling" go from 2 down to 1. A single tier can't fall, so "bare" is wrong in
	// its parameters instead.
	std::ofstream(m_folder / "services/event.json") << R"([
		{"name": "falling", "Data": {"ID": "a", "CustomParameters": {}, "RewardData": {"Tiers": [{"Tier": 2}, {"Tier": 1}]}}},
		{"name": "bare", "Data": {"ID": "b", "RewardData": {"Tiers": [{"Tier": 2}]}, "CustomParameters":
			{"eventAtlasName": "Atlas", "eventResourceIconSpriteName": "UI_Event_MothLam", "eventBackdropShade": "#murky"}}}])";
	std::ofstream(m_folder / "animations/MapFloating.txt") << "clip Idle\n\tlop: yes\n";
	std::ofstream(m_folder / "materials/Green.txt") << "_Saturaton: 0\n";
	std::string said = Run("check_templates", "data .");
	for (const char *mistake :
		 {"event falling: the thresholds of the event's tiers fall", "event bare: no template \"Atlas\"",
		  "no sprite \"UI_Event_MothLam\", did you mean \"UI_Event_MothLamp\"", "\"#murky\" is no colour",
		  "data/animations/MapFloating.txt:2: a clip has no \"lop\"",
		  "data/materials/Green.txt: a material has no \"_Saturaton\""})
		EXPECT_THAT(said, HasSubstr(mistake));
}
