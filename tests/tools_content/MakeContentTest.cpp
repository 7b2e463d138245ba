/*
 * Tests make_content from outside: each test writes a small project into a temporary folder, runs
 * the built program there and looks at what it says, whether it fails and what it writes. Most
 * start from a copy of Land, change a piece of its text and give the files to Run. Run clears the
 * folder first, so Read and Entities show the output of the last run alone. Land has to stay right
 * in itself, because a mistake is tested as a single step away from it.
 */
#include "support/Built.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <pugixml.hpp>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

// A little land: one chain of three, a level that it wins, and the map of that level.
const std::map<std::string, std::string> Land{
	{"sheets/kinds.txt", R"(chain Bud
	kinds: Bud_1 Bud_2 Bud_3
	Creation Score: 2 | 6 | 20

Bud_1
	Prediscovered?: x

Rock
	Can Drag:
	W: 2

pattern marker
	Saves:

Sign
	like marker
	On Tap: Create: Loot
	On Tap: Creation Count: 1,3

loot Loot
	Default Item: More

loot More
	Default Item: Bud_1
)"},
	{"sheets/levels.txt", R"(level Level_1
	Level Completion: Prefab Needed: Bud_3
	Level Completion: Prefab Count: 1

goal Level_1 fog
	Key - Text: Level/Level_1
	Objective Type: DragonPower
	Fog Group: A
	Count: 5
)"},
	{"texts/texts.txt", R"(Chain/Bud
	en: Buds
	zh-CN: 花苞
	zh-TW: 花苞
Level/Level_1
	en: Land {0}
	zh-CN: 土地{0}
	zh-TW: 土地{0}
)"},
	{"services/inn.txt", R"(meal soup
	Title: Chain/Bud
	Takes: Bud_1, Bud_2
	Takes: Rock
	Extras: {"salt": [1, 2]}

form meal
	Title   term*
	Takes   [kind]
	Price   whole = 3
	Extras  json
	Hot     flag
	Size    one of small large = small
	After   meal
)"},
	{"sounds/names.txt", "SFX_Unlock  click\n"},
	{"maps/tiles.txt", R"(Land
	0 Cell_Grass_1
)"},
	// A kind's name stands for its tile. 385 is the filler, and fog begins at 257.
	{"maps/Level_1.tmx", R"(<map orientation="orthogonal" width="4" height="2" infinite="0">
 <tileset firstgid="1" source="Land.tsx"/><tileset firstgid="257" source="Fog.tsx"/><tileset firstgid="385" source="Objects.tsx"/>
 <layer name="Ground" width="4" height="2"><data encoding="csv">1,1,1,1,
1,1,1,0</data></layer>
 <layer name="Entities" width="4" height="2"><data encoding="csv"><Bud_2>,<Bud_2>,<Bud_2>,0,
<Rock>,385,<Bud_1>,0</data></layer>
 <layer name="Fog" width="4" height="2"><data encoding="csv">0,0,0,258,
0,0,0,0</data></layer>
</map>)"}};

// What painted maps hold for these kinds. Other numbers would change every map.
const std::pair<std::string, const char *> Tiles[] = {{"<Bud_1>", "14333127"},
													  {"<Bud_2>", "57898493"},
													  {"<Rock>", "31425820"},
													  {"<Acorn>", "65071679"},
													  {"<Berry>", "97052119"}};

// A kind's name, plural and description in all three languages. The block ends with a line break,
// so it can be added to a text file or joined to another block.
std::string TextsOf(const std::string &kind) {
	std::string texts;
	for (std::string term : {"Kind/" + kind, "Kind/" + kind + "_Plural", "Desc/" + kind})
		texts += term + "\n\ten: a\n\tzh-CN: b\n\tzh-TW: c\n";
	return texts;
}

class MakeContent : public testing::Test {
protected:
	void SetUp() override {
		// The process id keeps test programs that run side by side out of each other's folder. Ids
		// come round again, so what an aborted process left under this name is removed.
		m_folder = fs::temp_directory_path() / ("make_content_" + std::to_string(getpid()));
		fs::remove_all(m_folder);
	}
	void TearDown() override { fs::remove_all(m_folder); }

	// Writes the land with its texts, runs the tool on it and gives what it says.
	std::string Run(std::map<std::string, std::string> files) {
		// files is a copy, so these texts don't reach the caller. Otherwise a second Run with the
		// same map would write each term twice, which the tool refuses. They go to the end of the
		// file, so the line numbers of Land's own texts hold.
		for (const char *kind : {"Bud_1", "Bud_2", "Bud_3", "Rock", "Sign"})
			files["texts/texts.txt"] += TextsOf(kind);
		// The output of the run before must go too: a test that expects no "out" after a failure
		// would otherwise find the old one.
		fs::remove_all(m_folder);
		fs::create_directories(m_folder / "sheets");
		// The columns are the real ones of the checkout, so renaming one there can change the
		// answers expected here.
		fs::copy(Checkout() + "/data/sheets/columns.txt", m_folder / "sheets");
		for (auto &[file, text] : files) {
			// Turns the names in angle brackets into tile numbers, so "<Rock>,385" is written as
			// "31425820,385". Each search begins at the front again and ends because no number
			// holds a name. A new kind that is to be painted on a map needs its entry in Tiles.
			for (const auto &[name, tile] : Tiles)
				for (size_t at; (at = text.find(name)) != text.npos;)
					text.replace(at, name.size(), tile);
			fs::create_directories((m_folder / file).parent_path());
			std::ofstream(m_folder / file) << text;
		}
		// The tool starts inside the folder and gets "." as its source, so its answers name short
		// paths such as ./sheets/kinds.txt:3 and not the temporary folder. Its error stream is
		// joined to the text.
		Answer answer = Ask("cd '" + m_folder.string() + "' && '" + (BuildFolder() / "make_content").string() +
							"' . '" + (BuildFolder() / "code-names.txt").string() + "' out 2>&1");
		m_failed = answer.failed;
		return answer.text;
	}

	// A file that isn't there gives an empty text and no failure of its own; only the comparison
	// with the expected text shows it.
	std::string Read(const std::string &file) const {
		std::ifstream in(m_folder / file, std::ios::binary);
		return std::string(std::istreambuf_iterator<char>(in), {});
	}

	// What the game finds on each square of a finished map.
	std::string Entities(const std::string &name) const {
		pugi::xml_document map, tileset;
		map.load_string(Read("out/levels/" + name + ".tmx").c_str());
		tileset.load_string(Read("out/levels/Objects.tsx").c_str());
		std::string found;
		// The tiles of Objects.tsx begin at 385, so a square's number less 385 is the id in that
		// file: 385 itself is tile 0, the filler, whose value is "x". An empty square has number
		// 0, asks for tile -385, finds none and gives ".". Squares follow in the order of the map,
		// row by row, each with a blank behind it.
		for (pugi::xpath_node square : map.select_nodes("//layer[@name='Entities']//@gid")) {
			std::string tile = "//tile[@id=" + std::to_string(square.attribute().as_int() - 385) + "]//@value";
			found += std::string(tileset.select_node(tile.c_str()).attribute().as_string(".")) + ' ';
		}
		return found;
	}

	fs::path m_folder;
	bool m_failed = false;
};

} // namespace

TEST_F(MakeContent, NamesEachMistakeWithItsPlace) {
	// The first place in file where written stands gets instead, and answer must be a part of what
	// the tool then says.
	struct Case {
		const char *file, *written, *instead, *answer;
	};
	// Some numbers: Rock is 2 wide and the ground has a hole at (3, 1), so moving Rock to (2, 1)
	// puts its second square over the hole. 2205382141 is the tile of Bud_2, 57898493, plus
	// 2147483648, the highest bit, with which the map format marks a tile flipped sideways. A
	// Bud_2 is worth 3 Bud_1 and a Bud_3 is worth 9, so the map's three Bud_2 and one Bud_1 make
	// 10: enough for one Bud_3, but not for two.
	const Case cases[] = {
		{"sheets/kinds.txt", "Creation Score: 2", "Creation Scor: 2",
		 "./sheets/kinds.txt:3: unknown column \"Creation Scor\", did you mean \"Creation Score\""},
		{"sheets/kinds.txt", "Create: Loot", "Creat: Loot",
		 ":17: unknown column \"On Tap: Creat\", did you mean \"On Tap: Create\""},
		{"sheets/kinds.txt", "Create: Loot", "Create: Lot",
		 ":17: no kind or loot table \"Lot\", did you mean \"Loot\""},
		{"sheets/kinds.txt", "loot More", "Orb_Root\nWisp\n\tOn Tap: Create: Orb\nloot More",
		 "no kind or loot table \"Orb\", did you mean \"Orb_Root\""},
		{"sheets/kinds.txt", "W: 2", "W: much", ":10: \"much\" in \"W\" is not a whole number"},
		{"sheets/kinds.txt", "W: 2", "Strength: 2x", "is not a number"},
		{"sheets/kinds.txt", "1,3", "1,2,3", "\"1,2,3\" is not a range"},
		{"sheets/kinds.txt", "1,3", "3,1", "the range \"3,1\" begins above its end"},
		{"sheets/kinds.txt", "2 | 6 | 20", "2 | 6", ":3: 2 values for 3 places"},
		{"sheets/kinds.txt", "W: 2", "Categories: Eggs, LifeFlower",
		 "no CategoryID \"LifeFlower\", did you mean \"LifeFlowers\""},
		{"sheets/kinds.txt", "W: 2", "On Tap: Custom Script: CustomCall_StonTapped",
		 "did you mean \"CustomCall_StoneTapped\""},
		{"sheets/kinds.txt", "W: 2", "On Tap: Audio: SFX_Unlok", "no sound \"SFX_Unlok\", did you mean \"SFX_Unlock\""},
		{"sheets/kinds.txt", "W: 2", "Prediscovered?: yes", "\"Prediscovered?\" is x, or left empty, but not \"yes\""},
		{"sheets/kinds.txt", "like marker", "like maker",
		 ":16: no pattern or kind \"maker\" to be like, did you mean \"marker\""},
		{"sheets/kinds.txt", "	On Tap: Creation Count: 1,3\n", "",
		 "Sign has \"On Tap: Create\" and so needs \"On Tap: Creation Count\""},
		{"sheets/kinds.txt", "W: 2", "Key - Chain: Chain/Bud\n\tChain Order: 2",
		 "Rock has place 2 of Chain/Bud like Bud_2 in ./sheets/kinds.txt:2"},
		{"sheets/kinds.txt", "W: 2", "Key - Chain: Chain/Bud\n\tChain Order: 5",
		 ":8: Chain/Bud has nothing in place 4, before Rock"},
		{"sheets/kinds.txt", "W: 2", "Key - Chain: Level/Level_1\n\tChain Order: 1\n\nchain Level\n\tkinds: Bud_1",
		 "Bud_1 has a place already, in the chain Bud"},
		{"sheets/kinds.txt", "W: 2", "Dragon Breakable: x\n\tBreak: Breaks Into: Loot",
		 ":8: Rock has \"Dragon Breakable\" and so needs \"HP\""},
		{"sheets/kinds.txt", "W: 2", "Enemy Breakable: x\n\tHP: 5",
		 ":8: Rock has \"Enemy Breakable\" and so needs \"Break: Breaks Into\""},
		{"sheets/kinds.txt", "W: 2", "Loot Spawn Nearby: Loot\n\tLoot Spawn Pulse Time Range: 5",
		 ":8: Rock has \"Loot Spawn Nearby\" and so needs \"Loot Spawn Radius\""},
		{"sheets/kinds.txt", "loot More", "loot Moor", "no kind or loot table \"More\", did you mean \"Moor\""},
		{"sheets/kinds.txt", "Default Item: Bud_1", "Default Item: Loot", "holds itself"},
		{"sheets/kinds.txt", "\nRock\n", "\nGravel\n", ":8: no text for Kind/Gravel"},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 2",
		 ":1: Level_1 cannot be won: all that leads to Bud_3 is worth 10, and 18 are needed"},
		{"sheets/levels.txt", "Needed: Bud_3", "Needed: Bud_2",
		 "Level_1 is won before it begins: its map holds 3 Bud_2"},
		{"sheets/levels.txt", "Fog Group: A", "Fog Group: B", "Fog (3, 0): the fog group A needs a goal in Level_1"},
		{"sheets/levels.txt", "goal Level_1 fog", "goal Level_2 fog", "no level \"Level_2\", did you mean \"Level_1\""},
		{"sheets/levels.txt", "Fog Group: A", "Chain: A",
		 "Level_1 fog belongs to a level: only camps have a \"Chain\""},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 1\n\tBasic Reward Egg: Bud_1",
		 ":1: Level_1 has \"Basic Reward Egg\" and so needs \"Rare Reward Egg\""},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 1\n\tPremium Loot: Rock",
		 ":4: Rock is the \"Premium Loot\" of Level_1 and so needs a \"Bring Home Cost\""},
		{"sheets/kinds.txt", "W: 2", "Force Into Take Home List: x",
		 ":8: Rock has \"Force Into Take Home List\" and so needs \"Bring Home Cost\""},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 1\n\tTimed Chest Prefix: Box_",
		 ":4: the \"Timed Chest Prefix\" needs the kind Box_T3_Big"},
		{"sheets/levels.txt", "level Level_1",
		 "Box_T1\n\tOn Tap: Gem Cost: 5\n\nlevel Level_1\n\tTimed Chest Prefix: Box_",
		 ":1: the victory chest Box_T1 needs \"Unlock Hours\" above 0"},
		{"sheets/levels.txt", "level Level_1", "Box_T2\n\tUnlock Hours: 5\n\nlevel Level_1\n\tTimed Chest Prefix: Box_",
		 ":1: the victory chest Box_T2 needs \"On Tap: Gem Cost\" above 0"},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 1\n\tChallenge?: x\n\tChallenge Reward 1: Rock",
		 ":1: the challenge Level_1 needs \"Challenge Reward 2\""},
		{"sheets/levels.txt", "Prefab Count: 1", "Prefab Count: 1\n\tChallenge?: x\n\tGreat Secs: 0",
		 ":1: the challenge Level_1 needs a time in \"Great Mins\" or \"Great Secs\""},
		{"sheets/levels.txt", "level Level_1", "levl Level_1",
		 ":1: no block begins with \"levl\", did you mean \"level\""},
		{"sheets/kinds.txt", "loot More", "quest buds\n\tReward 1 ID: Loot\nloot More",
		 "./sheets/kinds.txt:23: the quest buds needs \"Bonus Reward ID\""},
		{"sheets/kinds.txt", "loot More", "quest buds\n\tRequested Amount Range: 0,2\nloot More",
		 ":23: the quest buds needs a \"Requested Amount Range\" above 0"},
		{"sheets/kinds.txt", "\nRock\n", "\nMirt_Ship\n\tW: 1\n\nRock\n",
		 ":8: Mirt_Ship needs at least one \"quest\" block"},
		{"sheets/kinds.txt", "\nRock\n", "\nDaily_Chest_Plinth\n\tW: 1\n\nRock\n",
		 ":8: Daily_Chest_Plinth needs at least one \"daily_chest\" block"},
		{"texts/texts.txt", "	zh-TW: 花苞\n", "", ":1: Chain/Bud has no text for zh-TW"},
		{"texts/texts.txt", "zh-CN: 土地{0}", "zh-CN: 土地", ":5: Level/Level_1 lost {0} in zh-CN"},
		{"texts/texts.txt", "zh-CN: 土地{0}", "zh: 土地{0}", ":7: unknown language \"zh\""},
		{"texts/texts.txt", "Level/Level_1", "Chain/Bud", "Chain/Bud stands already in ./texts/texts.txt:1"},
		{"services/inn.txt", "meal soup", "meel soup", ":1: no form \"meel\", did you mean \"meal\""},
		{"services/inn.txt", "Takes: Rock", "Take: Rock", ":4: unknown field \"Take\", did you mean \"Takes\""},
		{"services/inn.txt", "Takes: Rock", "Takes: Rok", ":4: no kind \"Rok\", did you mean \"Rock\""},
		{"services/inn.txt", "Takes: Rock", "Size: huge", ":4: no Size \"huge\""},
		{"services/inn.txt", "Takes: Rock", "After: sop", ":4: no meal \"sop\", did you mean \"soup\""},
		{"services/inn.txt", "Title: Chain/Bud", "Hot: x", ":1: soup needs \"Title\""},
		{"services/inn.txt", "2]}", "2}", ":5: \"Extras\" is no JSON"},
		{"sounds/names.txt", "Unlock", "Unlok", ":1: the game has no sound \"SFX_Unlok\", did you mean \"SFX_Unlock\""},
		{"maps/Level_1.tmx", "1,1,1,1,\n1,1", "1,1,1,1,\n1,0", "Entities (1, 1): Rock stands over a hole"},
		{"maps/Level_1.tmx", "<Rock>,385,<Bud_1>", "385,<Bud_1>,<Rock>", "Entities (3, 1): Rock stands over a hole"},
		{"maps/Level_1.tmx", "<Bud_2>,<Bud_2>,<Bud_2>,0", "<Bud_2>,<Bud_2>,<Bud_2>,<Rock>",
		 "Entities (3, 0): Rock reaches past the edge of the map"},
		{"maps/Level_1.tmx", "<Rock>,385,<Bud_1>", "<Rock>,<Bud_1>,<Bud_1>",
		 "Entities (1, 1): Rock is 2 x 1: this square needs the filler tile"},
		{"maps/Level_1.tmx", "<Rock>,385,<Bud_1>", "0,385,<Bud_1>", "Entities (1, 1): a filler tile without an object"},
		{"maps/Level_1.tmx", "<Bud_2>,<Bud_2>,<Bud_2>", "<Bud_2>,2205382141,<Bud_2>",
		 "Entities (1, 0): the tile is flipped or turned"},
		{"maps/Level_1.tmx", "<Bud_1>", "12345678", "Entities (2, 1): no kind has the tile 12345678"},
		{"sheets/kinds.txt", "\nRock\n", "\nLeaf_9309\n\tW: 1\n\nLeaf_10710\n\tW: 1\n\nRock\n",
		 "happen to give the same tile"},
		{"maps/Level_1.tmx", "0,0,0,258", "0,0,0,336", "Level_1.tmx: Fog (3, 0): the fog group Key_A needs a keyhole"},
		{"maps/Level_1.tmx", "name=\"Fog\"", "name=\"Keys\"", "Keys (3, 0): this tile is no keyhole"},
		{"maps/Level_1.tmx", "</map>",
		 "<layer name=\"Keys\"><data encoding=\"csv\">0,0,0,336,0,0,0,0</data></layer></map>",
		 "Keys (3, 0): the keyhole needs its key"},
		{"maps/Level_1.tmx", "infinite=\"0\"", "infinite=\"1\"", "switch off Map > Map Properties > Infinite"},
		{"maps/Level_1.tmx", "firstgid=\"257\" source=\"Fog.tsx\"", "firstgid=\"257\" name=\"Fog\"",
		 "the tileset \"Fog\" is embedded"},
		{"maps/Level_1.tmx", "firstgid=\"257\"", "firstgid=\"300\"", "Fog.tsx begins at tile 300, not at 257"},
	};
	for (const Case &one : cases) {
		// Each case begins with Land again, so that mistakes don't add up and the answer belongs
		// to this one.
		std::map<std::string, std::string> files = Land;
		std::string &text = files.at(one.file);
		size_t at = text.find(one.written);
		// If Land has changed and no longer holds the piece, the test stops here and names it;
		// replace would throw at npos.
		ASSERT_NE(at, std::string::npos) << one.written;
		// Run has not yet put in the tile numbers, so the cases for maps can name kinds as Land
		// does.
		text.replace(at, std::string(one.written).size(), one.instead);
		EXPECT_THAT(Run(files), HasSubstr(one.answer)) << one.written << " -> " << one.instead;
		EXPECT_TRUE(m_failed);
		// A failed run leaves no output folder at all, so nothing half made can be taken for
		// content.
		EXPECT_FALSE(fs::exists(m_folder / "out"));
	}
}

TEST_F(MakeContent, EveryEggOfTheBankMustTurnIntoSomething) {
	const std::string bank = R"(JeweledEggNormal
	Categories: EggBankDropRare
egg_content
	Slot: Unopened | Decision:1 | Decision:2 | Decision:3
	Type: Bud_1 | EggBankDropRare | Rock | Bud_2
	Misc: Dupe
mystery_item buds
	Prefab ID: Bud_1
	Min Drops: 2
	Max Drops: 3
egg_drop
	Event: Mirt
)";
	// Each row is what to replace, with what, and a part of the answer. The first row is the proof
	// that the bank is right: an empty text is found at 0 and replaced by nothing, so the bank
	// stays as it is, and no answer means that the run must succeed.
	const char *cases[][3] = {
		{"", "", nullptr},
		{"Decision:2", "Decision:1", "bank.txt:1: the egg slot \"Decision:2\" needs an egg_content"},
		{"Unopened", "Unopend", "bank.txt:4: no egg slot \"Unopend\""},
		{"Rock", "Rok", "bank.txt:5: the \"Type\" \"Rok\" is neither"},
		{"Rock", "EggBankDropRare, EggBankDropPremium", "bank.txt:5: the \"Type\""},
		{"Dupe", "Double", "bank.txt:6: no selector \"Double\""},
		{"Max Drops: 3", "Max Drops: 1", "bank.txt:7: buds needs"},
		{"mystery_item buds\n\tPrefab ID: Bud_1\n\tMin Drops: 2\n\tMax Drops: 3\n", "",
		 "bank.txt:1: the egg bank's mystery egg needs a mystery_item"},
		{"Mirt", "Mirth", "bank.txt:12: no source of eggs \"Mirth\""}};
	for (auto [written, instead, answer] : cases) {
		auto files = Land;
		// Run adds texts only for the five kinds of Land, so the egg brings its own, in a file
		// beside the others.
		files["texts/bank.txt"] = TextsOf("JeweledEggNormal");
		// The change is made in a copy, so each case starts from the whole bank.
		files["sheets/bank.txt"] = std::string(bank).replace(bank.find(written), std::strlen(written), instead);
		std::string said = Run(files);
		// Checks both ways at once: the row without an answer must pass, the others must fail.
		EXPECT_EQ(m_failed, answer != nullptr) << said;
		if (answer)
			EXPECT_THAT(said, HasSubstr(answer));
	}
}

TEST_F(MakeContent, HoldsLevelsAndCinematicsToWhatTheWorldMapHas) {
	std::map<std::string, std::string> world = Land;
	// Builds a world that has all that Level_1 needs: one tower of the type camp, a place on the
	// map and three pictures. The scene also has the target One that the cinematic Pulse points
	// at.
	world["scenes/Scene_WorldMap.txt"] = "scene Scene_WorldMap\n\tcampGrubbetTowers: //Towers/One/Tower\n"
										 "\tCinematicTargets: //Towers/One, //Ship\n";
	world["templates/map/map_places.txt"] = "template MapPlaces\n\tobject Level_1 like Level_1\ntemplate Lesson\n";
	for (const char *picture : {"Island_Level_1", "Shore_Level_1", "Landmark_Level_1"})
		world["art/map/" + std::string(picture) + ".svg"] = "<svg/>";
	world["sheets/story.txt"] = "cinematic Pulse\n\tTiming: Before\n\tTarget Name: One\n\tCinematic Duration: 3\n"
								"cinematic Hand\n\tScreen Takeover ID: Lesson\n"
								"tip Strike\n\tSpeaker Prefab:\n\tKey - Body: CINEMATIC_ONLY\n\tCinematics ID: Pulse\n";
	std::string &levels = world["sheets/levels.txt"];
	levels.insert(levels.find('\n') + 1, "\tGrubbet Tower ID: camp\n\tStarts Visible: x\n");
	// The unspoiled world has to pass first. Otherwise an answer below could come from the world
	// itself and not from the change.
	ASSERT_EQ(Run(world), "");

	// The "star" case uses a known type of tower, but the scene lists only one for camps, so none
	// is left for the level. Without "Starts Visible" nothing opens Level_1, since no other level
	// leads to it.
	const char *cases[][4] = {
		{"sheets/levels.txt", "ID: camp", "ID: cmap", "levels.txt:2: no type of tower \"cmap\""},
		{"sheets/levels.txt", "ID: camp", "ID: star", "levels.txt:2: the map has no \"star\" tower left for Level_1"},
		{"sheets/levels.txt", "Starts Visible: x", "Starts Visible:", "levels.txt:1: Level_1 never opens"},
		{"templates/map/map_places.txt", "like Level_1", "like Level_2", "levels.txt:1: Level_1 has no place"},
		{"sheets/story.txt", "Before", "Befor", "story.txt:2: no CinematicTimingID \"Befor\""},
		{"sheets/story.txt", "Name: One", "Name: Two", "story.txt:3: no cinematic target \"Two\""},
		{"sheets/story.txt", "Duration: 3", "Duration: 0", "story.txt:1: nothing ends the cinematic Pulse"},
		{"sheets/story.txt", "ID: Lesson", "ID: Leson", "story.txt:6: no template \"Leson\""},
		{"sheets/story.txt", "ID: Pulse", "ID: Puls", "story.txt:10: no cinematic \"Puls\""},
		{"sheets/story.txt", "ID: Pulse", "ID:", "story.txt:7: Strike has \"CINEMATIC_ONLY\" and so needs"},
	};
	for (auto [file, written, instead, answer] : cases) {
		// A copy again: world has to stay right for the two variants and the last run below.
		std::map<std::string, std::string> files = world;
		std::string &text = files.at(file);
		text.replace(text.find(written), std::string(written).size(), instead);
		EXPECT_THAT(Run(files), HasSubstr(answer));
		EXPECT_TRUE(m_failed) << answer;
	}

	std::map<std::string, std::string> bare = world;
	bare.erase("art/map/Landmark_Level_1.svg");
	EXPECT_THAT(Run(bare), HasSubstr("levels.txt:1: no picture Landmark_Level_1 in art/map"));

	std::map<std::string, std::string> behind = world;
	// The place is measured as the length of the first two lines, so the component lands under the
	// object Level_1 and, being indented deeper, belongs to it. If the template's text above
	// changes, this text must change with it.
	behind["templates/map/map_places.txt"].insert(std::strlen("template MapPlaces\n\tobject Level_1 like Level_1\n"),
												  "\t\tWorldMapLocation\n\t\t\tm_challengeLevelID: Level_1\n");
	std::string &road = behind["sheets/levels.txt"];
	// Now only Level_1 itself opens Level_1, and the map shows it as a challenge. Who passes
	// challenges by would never get there.
	road.replace(road.find("Starts Visible: x"), std::strlen("Starts Visible: x"), "Level Unlocks: Level_1");
	EXPECT_THAT(Run(behind), HasSubstr("levels.txt:1: Level_1 stays shut for who passes challenges by"));

	// A level for trying things out needs no place.
	world["templates/map/map_places.txt"] = "template Lesson\n";
	// levels still refers to the text within world, so the line reaches the next run. The same
	// lack of a place was a mistake in the cases above; "Test?" is what lets it through.
	levels.insert(levels.find('\n') + 1, "\tTest?: x\n");
	EXPECT_EQ(Run(world), "");
}

TEST_F(MakeContent, WantsATemplateAndAPictureForEachKind) {
	std::map<std::string, std::string> files = Land;
	std::string &kinds = files["sheets/kinds.txt"];
	kinds.insert(kinds.find("\tW: 2"), "\tOn Tap: Particles: Bigg_Plant\n");
	// A kind in the table uses its own name as its picture unless it gives another behind the bar:
	// Bud_2 looks for Bud_2, but Bud_3 for Big_Bud. Rock names Stone itself. Sign has no template
	// here.
	files["templates/kinds.txt"] =
		"template Plant(picture = $name)\n\tSpriteRenderer\n\t\tsprite: $picture\n"
		"table Plant: picture\n\tBud_1\n\tBud_2\n\tBud_3 | Big_Bud\n"
		"template Big_Plant like Plant\ntemplate Rock like Thing\n\tSpriteRenderer\n\t\tsprite: Stone\n";
	for (const char *drawing : {"Bud_1", "Big_Bud", "Stone"})
		files["art/kinds/" + std::string(drawing) + ".svg"] = "<svg/>";
	// The whole answer is compared, so a complaint about Bud_1, Bud_3 or Rock, whose pictures are
	// all there, would fail the test as well.
	EXPECT_EQ(Run(files), "./sheets/kinds.txt:2: Bud_2 has no picture in art\n"
						  "./sheets/kinds.txt:10: no template \"Bigg_Plant\", did you mean \"Big_Plant\"?\n"
						  "./sheets/kinds.txt:16: Sign has neither a template nor a picture in art\n");

	// A drawing is enough.
	kinds = Land.at("sheets/kinds.txt");
	files["art/kinds/Bud_2.svg"] = files["art/kinds/Sign.svg"] = "<svg/>";
	EXPECT_EQ(Run(files), "");
	// For a kind with a drawing but no template the tool writes a plain one. Bud_2 has its
	// template from the table, so it isn't in this file.
	EXPECT_EQ(Read("out/templates/plain_kinds.txt"), "template Sign like Thing\n\tSpriteRenderer\n\t\tsprite: Sign\n");

	// The text ends within the template Rock, so the added line becomes a component of Rock. The
	// next one is added the same way and joins it.
	files["templates/kinds.txt"] += "\tComponent_Constructible\n";
	EXPECT_THAT(Run(files), HasSubstr("Level_1.tmx: Entities (0, 1): Rock is a building site"));

	files["templates/kinds.txt"] += "\tComponent_TomeTipObj\n";
	EXPECT_THAT(Run(files), testing::ContainsRegex("txt:[0-9]+: Level_1 has a Rock on its map, but no \"Tome Tip\""));
}

TEST_F(MakeContent, WantsTheComponentThatAHookWorksWith) {
	std::map<std::string, std::string> files = Land;
	std::string &kinds = files["sheets/kinds.txt"];
	kinds.insert(kinds.find("\tkinds:"), "\tOn Tap: Custom Script: CustomCall_EmblemTapped\n");
	// Bud_1 gets the component from Coin by way of Coins. Bud_2 inherits it from Bud_1 and gives
	// it up again with "without", and Bud_3 has only a drawing. So the tool has to follow
	// inheritance to complain of the last two and not of the first.
	files["templates/kinds.txt"] = "template Coin\n\tComponent_MagicEmblem\n"
								   "template Coins(picture = $name) like Coin\ntable Coins: picture\n\tBud_1\n"
								   "template Bud_2 like Bud_1\n\twithout Component_MagicEmblem\n";
	for (const char *drawing : {"Bud_1", "Bud_2", "Bud_3", "Rock", "Sign"})
		files["art/kinds/" + std::string(drawing) + ".svg"] = "<svg/>";
	std::string needs = " has the hook CustomCall_EmblemTapped, and so its template needs Component_MagicEmblem\n";
	EXPECT_EQ(Run(files), "./sheets/kinds.txt:2: Bud_2" + needs + "./sheets/kinds.txt:2: Bud_3" + needs);
}

TEST_F(MakeContent, NamesAllMistakesAtOnce) {
	std::map<std::string, std::string> files = Land;
	// One block with mistakes that different checks find: texts, a number and a column. A tool
	// that stopped at the first would not name the others.
	files["sheets/kinds.txt"] += "\nLeaf\n\tW: wide\n\tHue: 3\n";
	std::string said = Run(files);
	for (const char *answer :
		 {"no text for Kind/Leaf,", "no text for Desc/Leaf,", "\"wide\"", "unknown column \"Hue\""})
		EXPECT_THAT(said, HasSubstr(answer));
}

TEST_F(MakeContent, NamesBothFilesThatShareAName) {
	std::map<std::string, std::string> files = Land;
	files["templates/hud/inn.txt"] = files["templates/map/inn.txt"] = files["materials/inn.txt"] = "";
	// Only the two templates clash, although they lie in different folders. The material and the
	// service of the same name are of other sorts, and the exact comparison makes sure that they
	// are not reported.
	EXPECT_EQ(Run(files),
			  "./templates/map/inn.txt: has the name of ./templates/hud/inn.txt, and the game goes by the name\n");
	EXPECT_TRUE(m_failed);
}

TEST_F(MakeContent, WritesWhatTheGameReads) {
	EXPECT_EQ(Run(Land), "");
	EXPECT_FALSE(m_failed);
	// Tables come after those that they use.
	std::string head = "Num Columns: 12\r\nLoot Table Name\r\nDefault Item\r\n";
	// Five items with a chance each are 10 columns, and with the name and the default item they
	// make the 12 of the first line.
	for (char n = '1'; n <= '5'; ++n)
		head += std::string("Item ") + n + "\r\nChance " + n + "\r\n";
	// "d:" brings a value and "e:10" stands for ten empty columns, so each row again adds up to
	// 12. Land writes Loot before More, but Loot falls back on More, so More has to come first.
	EXPECT_EQ(Read("out/sheets/_Data_Loot Tables.txt"),
			  head + "ROW:\r\nd:More\r\nd:Bud_1\r\ne:10\r\nROW:\r\nd:Loot\r\nd:More\r\ne:10\r\n");
	// No table belongs in this sheet, yet it is written with its head.
	EXPECT_EQ(Read("out/sheets/_Data_Loot Tables - Event.txt"), head);

	// A chain brings its places, its recipes and its texts; a block of its own adds to them.
	std::string kinds = Read("out/sheets/_Data_Object Definitions.txt");
	// Bud_1 has a block of its own that sets "Prediscovered?", hence "d:x" and two empty columns
	// before its score of 2. Bud_3 has no such block, so the same stretch is three empty columns,
	// "e:3", before its 20.
	EXPECT_THAT(kinds, HasSubstr("ROW:\r\nd:Bud_1\r\ne:1\r\nd:Common\r\nd:1\r\nd:1\r\nd:1\r\nd:x\r\ne:2\r\nd:2\r\n"));
	EXPECT_THAT(kinds, HasSubstr("ROW:\r\nd:Bud_3\r\ne:1\r\nd:Common\r\nd:3\r\nd:3\r\nd:3\r\ne:3\r\nd:20\r\n"));
	EXPECT_THAT(kinds, HasSubstr("d:Kind/Bud_3\r\nd:Kind/Bud_3_Plural\r\nd:Desc/Bud_3\r\nd:Chain/Bud\r\n"));
	// A chain of three gives two recipes, since nothing follows Bud_3.
	EXPECT_THAT(Read("out/sheets/_Data_Combos.txt"),
				testing::EndsWith("ROW:\r\nd:Bud_1\r\nd:Bud_2\r\ne:15\r\nROW:\r\nd:Bud_2\r\nd:Bud_3\r\ne:15\r\n"));

	// Rock covers two squares, so the filler "x" stands behind it. The dots are the square under
	// the fog and the hole in the ground.
	EXPECT_EQ(Entities("Level_1"), "Bud_2 Bud_2 Bud_2 . Rock x Bud_1 . ");
}

// Each of two people adds a kind in a file of their own and paints it. Neither build changes a file that both have, and
// together each map holds what it held before.
TEST_F(MakeContent, KindsOfTwoPeopleMeetWithoutChangingAMap) {
	using Files = std::map<std::string, std::string>;
	// The files that one person adds: the kind, its texts and a map that is Land's with the new
	// kind in place of Bud_1. The fog goes, because a fog group needs a goal in its level and this
	// map has none.
	auto adding = [](const std::string &kind) {
		Files own{{"sheets/" + kind + ".txt", kind + "\n\tW: 1\n"}, {"texts/" + kind + ".txt", TextsOf(kind)}};
		std::string &map = own["maps/With_" + kind + ".tmx"] = Land.at("maps/Level_1.tmx");
		map.replace(map.find("<Bud_1>"), 7, "<" + kind + ">");
		map.replace(map.find("258"), 3, "0");
		return own;
	};
	// Level_1 is looked at as well, since a new kind must not change what the numbers in older
	// maps mean.
	auto expectPainted = [&](const std::string &kind) {
		EXPECT_EQ(Entities("With_" + kind), "Bud_2 Bud_2 Bud_2 . Rock x " + kind + " . ");
		EXPECT_EQ(Entities("Level_1"), "Bud_2 Bud_2 Bud_2 . Rock x Bud_1 . ");
	};
	Files both = Land;
	for (std::string kind : {"Acorn", "Berry"}) {
		Files one = Land;
		// merge skips a file that is there already. Nothing is lost, because each person's files
		// carry the name of their kind. It also empties what it takes from, so the files are made
		// anew for both.
		one.merge(adding(kind));
		both.merge(adding(kind));
		ASSERT_EQ(Run(one), "");
		expectPainted(kind);
		// The build has not entered the new kind in the file that both people share, so there is
		// nothing for them to clash over.
		EXPECT_EQ(Read("maps/tiles.txt"), Land.at("maps/tiles.txt"));
	}
	// Neither of the maps was painted again for this run: each must give the same kinds as in its
	// own build.
	ASSERT_EQ(Run(both), "");
	expectPainted("Acorn");
	expectPainted("Berry");
}

TEST_F(MakeContent, RefusesHomesWithoutSleepAndBreedsThatTheBookCannotShow) {
	std::map<std::string, std::string> land = Land;
	land["texts/texts.txt"] += TextsOf("Acorn");
	auto write = [&](const std::string &minutes, const std::string &rarity) {
		land["sheets/homes.txt"] = "Acorn\n\tCategories: MonsterHouse\n\tFloat Register 2: " + minutes +
								   "\nbreed Chain/Bud\n\tRarity: " + rarity +
								   "\n\tType: Normal\n\tShort Name Key: Chain/Bud\n";
		return Run(land);
	};
	// Half a minute is enough, so the limit is "above 0" and not a whole minute. An empty value is
	// refused like 0.
	EXPECT_EQ(write("0.5", "Event"), "");
	EXPECT_THAT(write("0", "Rare"), HasSubstr("homes.txt:3: the home Acorn needs its minutes of sleep"));
	EXPECT_THAT(write("", "Rare"), HasSubstr("the home Acorn needs its minutes of sleep"));
	EXPECT_THAT(write("5", "Epic"), HasSubstr("homes.txt:5: the dragon book can't show the rarity \"Epic\""));
}

TEST_F(MakeContent, WritesWhatServicesOfferAsJson) {
	ASSERT_EQ(Run(Land), "");
	std::string json = Read("out/services/meal.json");
	// Takes the layout out of the comparison. It would also take blanks out of texts, so what Land
	// offers here has none.
	std::erase_if(json, [](char letter) { return letter == ' ' || letter == '\t' || letter == '\n'; });
	// The two "Takes" lines become one list, and the term becomes its text in each language.
	// Fields that soup leaves out follow behind: Price and Size get the defaults of the form and
	// the flag Hot is false, while After, which has no default, is left out.
	EXPECT_EQ(json,
			  R"([{"name":"soup","Title":{"en":"Buds","zh-CN":"花苞","zh-TW":"花苞"},)"
			  R"("Takes":["Bud_1","Bud_2","Rock"],"Extras":{"salt":[1,2]},"Price":3,"Hot":false,"Size":"small"}])");
}

TEST_F(MakeContent, RefusesAnOfferThatTheGameCouldNotSell) {
	// Uses the form that the game's own offers are written in, so the test follows when the form
	// changes. All from the first line beginning with "# ----" is cut off, which leaves only the
	// test's offer; without such a line erase would throw.
	std::ifstream shipped(Checkout() + "/data/services/offers.txt");
	std::string form(std::istreambuf_iterator<char>(shipped), {});
	form.erase(form.find("\n# ----"));
	std::map<std::string, std::string> files = Land;
	files["sheets/packs.txt"] = "gems crm_offer_a\n\tCost: 1\n\ngems crm_premium_land_offer_1\n\tCost: 1\n";
	// The lines go on with the offer's block. The first gets its tab here, each further one must
	// bring its own line break and tab.
	auto run = [&](const std::string &lines) {
		files["services/offers.txt"] = form + "\noffer a\n\tExperiment: qd_loyalty_offer\n\tType: level_offer\n" +
									   "\tName: Chain/Bud\n\tDescription: Chain/Bud\n\tSeconds: 60\n\t" + lines + "\n";
		return Run(files);
	};
	// The right offer comes first, so that the refusals below can be put down to their own lines.
	// It needs packs.txt, which has crm_offer_a but no crm_offer_b.
	EXPECT_EQ(run("Pack: crm_offer_a\n\tItems: 2 Rock, 5 Bud_1 as GEM\n\tWhen: day_count >= 2"), "");
	const std::pair<const char *, const char *> cases[] = {
		{"Pack: crm_offer_b\n\tItems: 1 Rock", "\"crm_offer_b\""},
		{"Pack: crm_offer_a\n\tItems: 1 Rok", "no kind \"Rok\""},
		{"Pack: crm_offer_a\n\tItems: 1 Rock as GOLD", "no type \"GOLD\""},
		{"Pack: crm_offer_a\n\tItems: 0 Rock", "an item is an amount"},
		{"Picture: Offer_Moon", "no picture \"Offer_Moon\""},
		{"When: day_count > 2", "no comparison"},
		{"Pack: crm_premium_land_offer_1", "a land offer needs an item"},
		{"Pack: crm_premium_land_offer_1\n\tItems: 1 Rock\n\tGems: 5", "can't be priced in gems"}};
	for (auto [lines, said] : cases)
		EXPECT_NE(run(lines).find(said), std::string::npos) << lines;
}

TEST_F(MakeContent, RefusesAGiftOfAnUnknownKindOrProduct) {
	std::ifstream shipped(Checkout() + "/data/services/crm.txt");
	std::string form(std::istreambuf_iterator<char>(shipped), {});
	// Keeps the form and drops the shipped gifts, beginning with the first. The form must
	// therefore stand before them in the file.
	form.erase(form.find("\ncrm_gift "));
	std::map<std::string, std::string> files = Land;
	auto run = [&](const std::string &lines) {
		files["services/crm.txt"] = form + "\ncrm_gift a\n\t" + lines + "\n";
		return Run(files);
	};
	// The same gift with a known kind passes, so "Rok" in the next answer is refused for its name.
	EXPECT_EQ(run("Product: item\n\tThings: Rock"), "");
	EXPECT_NE(run("Product: item\n\tThings: Rok").find("Rok"), std::string::npos);
	EXPECT_NE(run("Product: moonbeam").find("moonbeam"), std::string::npos);
}

// The map's buds are worth 10, the level needs 18, and the rock may give the rest.
TEST_F(MakeContent, CountsWhatALevelsThingsAreSureToGive) {
	// Of a range only the lower end is sure: each tap gives at least 2 Bud_1, so 4 taps add 8 and
	// reach 18, while "3,9" taps add 6 and stop at 16. With a recharge there is no end to the
	// taps. With a "Win Proxy" the rock counts as one Bud_1 instead of for its taps, which makes
	// 11.
	const std::string tap = "On Tap: Create: Bud_1\n\tOn Tap: Creation Count: 2,5\n\tOn Tap: Num Taps: ";
	// Two charges of Bud_2 add 6, which makes 16. Luck gives a bud only by chance, so even 50
	// charges add nothing that is sure; without charges it goes on for ever, and the bud comes in
	// the end. More rocks never lead to a bud.
	const std::string spawn = "Loot Spawn Pulse Time Range: 5\n\tLoot Spawn Radius: 1\n\tLoot Spawn Nearby: ";
	// Three Bud_2 are worth 9 and make 19. They count only if dragons can break the rock; this
	// level has no enemies that would.
	const std::string breaks = "HP: 5\n\tBreak: Breaks Into: Bud_2\n\tBreak: Count Range: 3\n\t";
	// What the rock does, and what all is then worth if that is too little.
	const std::pair<std::string, const char *> cases[] = {
		{tap + "4", nullptr},
		{tap + "3,9", "16"},
		{tap + "1\n\tOn Tap: Recharge Every N Seconds: 60", nullptr},
		{tap + "4\n\tWin Proxy: Bud_1", "11"},
		{spawn + "Bud_2\n\tLoot Spawn Cycle Charges: 2", "16"},
		{spawn + "Luck\n\tLoot Spawn Cycle Charges: 50", "10"},
		{spawn + "Luck", nullptr},
		{spawn + "Rock", "10"},
		{breaks + "Dragon Breakable: x", nullptr},
		{breaks + "Enemy Breakable: x", "10"},
	};
	std::map<std::string, std::string> land = Land;
	auto change = [](std::string &text, const std::string &from, const std::string &to) {
		text.replace(text.find(from), from.size(), to);
	};
	// Two Bud_3 at 9 each are the 18 that are needed.
	change(land["sheets/levels.txt"], "Prefab Count: 1", "Prefab Count: 2");
	land["sheets/luck.txt"] = "loot Luck\n\tDefault Item: Rock\n\tItem 1: Bud_1\n\tChance 1: 0.1\n";
	for (const auto &[does, worth] : cases) {
		std::map<std::string, std::string> files = land;
		// Goes into the block of Rock, of which the map has exactly one.
		change(files["sheets/kinds.txt"], "W: 2", "W: 2\n\t" + does);
		if (worth)
			EXPECT_THAT(Run(files), HasSubstr(std::string("is worth ") + worth + ", and 18 are needed")) << does;
		else
			EXPECT_EQ(Run(files), "") << does;
	}

	// Here the rock gives nothing again. The wind brings Luck without end, and so the level can be
	// won, as with the spawn that has no charges.
	change(land["sheets/levels.txt"], "Prefab Count: 2",
		   "Prefab Count: 2\n\tWind Loot: Luck\n\tWind Loot Speed Range: 1\n\tWind Loot Count per Wave Range: 1\n"
		   "\tWind Loot Spawn Delay Range Seconds: 1\n\tWind Loot Wave Delay Range Seconds: 1");
	EXPECT_EQ(Run(land), "");
}

TEST_F(MakeContent, RefusesFogThatNoLandLeadsTo) {
	std::map<std::string, std::string> land = Land;
	std::string &map = land["maps/Level_1.tmx"];
	// Makes a hole at (2, 0). There is one at (3, 1) already, so the fog at (3, 0) lies on a
	// square with no land beside it.
	map.replace(map.find("1,1,1,1,"), 8, "1,1,0,1,");
	// Moves the third Bud_2 from the new hole to (3, 0). It would otherwise stand over a hole,
	// which is another mistake.
	map.replace(map.find("<Bud_2>,0,"), 10, "0,<Bud_2>,");
	EXPECT_THAT(Run(land), HasSubstr("Fog (3, 0): the fog group A touches no other land"));
}

TEST_F(MakeContent, RefusesACampWhoseThingsHaveNoRoom) {
	std::map<std::string, std::string> land = Land;
	land["maps/Level_Home.tmx"] = land["maps/Level_1.tmx"];
	land["camps/ANN.txt"] = "fog\n\tA\n\nlegend\n\tb Bud_1\n\tR Rock\n\tx Bud_9\n\nthings\n\t1 |?..b\n\t0 |Rb.b\n";
	std::string answer = Run(land);
	for (const char *mistake :
		 {":7: no kind \"Bud_9\"", ":10: the legend has no ?", ":10: column 3 of row 1 lies under fog",
		  ":11: Bud_1 in column 1 stands over something else", ":11: column 3 of row 0 is water"})
		EXPECT_THAT(answer, HasSubstr(std::string("ANN.txt") + mistake));
}

TEST_F(MakeContent, KnowsDragonsAsKindsAndRefusesThoseThatCouldNotLive) {
	std::map<std::string, std::string> land = Land;
	// A chain with an egg and two dragons. Values between bars go by place, first the kinds and
	// then the dragons, so "| 1,2 | 1,2" leaves Acorn empty and gives each dragon its range. A
	// single "Walk Speed" serves both dragons.
	land["sheets/dragons.txt"] = R"(chain Drake
	kinds: Acorn
	dragons: Berry Drake
	Categories: Eggs | Dragons | Dragons
	Attack Distance Range: | 1,2 | 1,2
	Type: Builder
	Harvest Multiplier: 1
	Work Capacity: | 3 | 5
	Walk Speed: 2
	Carry Speed: 1.5

loot Clutch
	Default Item: Drake
)";
	land["texts/texts.txt"] += TextsOf("Acorn") + TextsOf("Berry") + TextsOf("Drake") +
							   "Chain/Drake\n\ten: Drakes\n\tzh-CN: 龙\n\tzh-TW: 龍\n";
	std::string &map = land["maps/Level_1.tmx"];
	// A dragon is painted like any other kind, by the tile of its name.
	map.replace(map.find("<Bud_1>"), 7, "<Berry>");
	EXPECT_EQ(Run(land), "");
	// The recipe crosses from the kinds to the dragons. The dragons themselves belong in the sheet
	// of monsters and must not show up among the objects as well.
	EXPECT_THAT(Read("out/sheets/_Data_Combos.txt"), HasSubstr("d:Acorn\r\nd:Berry\r\n"));
	EXPECT_THAT(Read("out/sheets/_Data_Monster Definitions.txt"), HasSubstr("d:2\r\nd:1.5\r\nd:Builder\r\nd:5\r\n"));
	EXPECT_THAT(Read("out/sheets/_Data_Object Definitions.txt"), testing::Not(HasSubstr("Berry")));
	EXPECT_THAT(Entities("Level_1"), HasSubstr("Berry"));

	// "Dragons |" empties the last place, so Drake is named, and "| | 1,2" empties the middle one,
	// so Berry is. The first case puts another column in place of the speed, which leaves the
	// dragons with none.
	const char *cases[][3] = {
		{"Walk Speed: 2", "Strength: 1", "dragons.txt:3: the dragon Berry needs a \"Walk Speed\" above 0"},
		{"Multiplier: 1", "Multiplier: 0", "dragons.txt:7: the dragon Drake needs a \"Harvest Multiplier\" above 0"},
		{"Type: Builder", "Type: Bilder", "dragons.txt:6: no MonsterTypeID \"Bilder\""},
		{"Type: Builder", "Type: Builder\n\tSell Value: 5 | | 9",
		 "dragons.txt:7: the dragon Drake can't have a \"Sell"},
		{"Dragons | Dragons", "Dragons |", "dragons.txt:4: the dragon Drake needs the category Dragons"},
		{"| 1,2 | 1,2", "| | 1,2", "dragons.txt:5: the dragon Berry needs \"Attack Distance Range\""},
	};
	for (const auto &[written, instead, answer] : cases) {
		std::map<std::string, std::string> files = land;
		std::string &text = files["sheets/dragons.txt"];
		text.replace(text.find(written), std::string(written).size(), instead);
		EXPECT_THAT(Run(files), HasSubstr(answer));
	}

	// Changes land itself, so it has to come after the cases. Each template lacks one thing: Berry
	// is no Monster, and Drake is one but has nothing to shoot with.
	land["sheets/dragons.txt"] += "\ndragon Drake\n\tProjectile ID: Basic Attack: Spark\n\nprojectile Spark\n";
	land["templates/kinds.txt"] = "template Berry\n\tDrawnObject\ntemplate Drake\n\tMonster\n";
	EXPECT_THAT(Run(land), testing::AllOf(HasSubstr("Berry is a dragon, and so its template needs Monster"),
										  HasSubstr("Drake shoots, and so its template needs Component_Projectile")));
}

TEST_F(MakeContent, RefusesFightsThatCouldNotBeFought) {
	std::map<std::string, std::string> land = Land;
	land["sheets/levels.txt"].insert(land["sheets/levels.txt"].find('\n'), "\n\tEnemy Scenario ID: Raid");
	// The parts hang together by name: the level asks for Raid, Raid for enemies of level 1 and so
	// for Nexus_Grubbet1_Root, and the enemy Acorn for its shot Spit, which looks like Sign.
	land["sheets/raid.txt"] = R"(enemy Acorn
	HP: 6
	Projectile ID: Basic Attack: Spit
	Attack Distance Range: 1,2
	Move Speed (Normal): 1
	Move Speed (Fast): 2
	Attack Object Range: 1
	Kill Tile: Weight: 1
	Kill Tile: Death Level: 1
	Kill Tile: Seconds: 5
	Channel Spell Particle Prefab: Spell

projectile Spit
	Prefab: Sign
	Hit Effect Prefab: Splash
	Move Speed: 4

Nexus_Grubbet1_Root
	Lifetime Range: 8

scenario Raid
	Enemy Level Range: 1
)";
	land["texts/texts.txt"] += TextsOf("Acorn") + TextsOf("Nexus_Grubbet1_Root");
	EXPECT_EQ(Run(land), "");

	// A range up to 2 also asks for the Nexus of level 2, which nobody wrote. In the last case
	// raid.txt is changed but levels.txt is blamed: a breakable Bud_2 is no mistake in itself,
	// only together with enemies on a map that has some.
	const char *cases[][3] = {
		{"Level Range: 1", "Level Range: 1,2", "raid.txt:22: the scenario Raid needs the kind Nexus_Grubbet2_Root"},
		{"Attack Distance Range: 1,2", "W: 1", "raid.txt:1: Acorn has \"Projectile ID: Basic Attack\" and so needs"},
		{"Attack Object Range: 1", "W: 1", "and so needs \"Attack Object Range\""},
		{"scenario Raid", "Bud_2\n\tEnemy Breakable: x\n\tBreak: Breaks Into: Bud_1\n\nscenario Raid",
		 "levels.txt:1: Level_1 has enemies, and they could break its Bud_2"},
	};
	for (const auto &[written, instead, answer] : cases) {
		std::map<std::string, std::string> files = land;
		std::string &text = files["sheets/raid.txt"];
		text.replace(text.find(written), std::string(written).size(), instead);
		EXPECT_THAT(Run(files), HasSubstr(answer));
	}

	// Acorn shoots without a launcher, and Sign, the prefab of Spit, is drawn but is no
	// projectile. One answer must name both.
	land["templates/kinds.txt"] = "template Acorn\n\tEnemy\ntemplate Sign\n\tDrawnObject\n";
	EXPECT_THAT(Run(land),
				testing::AllOf(HasSubstr("Acorn shoots, and so its template needs Component_ProjectileLauncher"),
							   HasSubstr("Sign is a shot, and so its template needs Component_Projectile")));
}

TEST_F(MakeContent, RefusesALanguageThatLacksAKeyALinkOrAPlaceholder) {
	auto files = Land;
	// English is what the others are measured by. German has no Title, writes {1} for {0} and
	// gives its link another name. Korean isn't written at all, and the tool must miss it of its
	// own accord.
	files["privacy/English.txt"] = "Body\n\t{0} and <link=\"tosLink\">terms</link>\nTitle\n\tNotice\n";
	files["privacy/German.txt"] = "Body\n\t{1} und <link=\"agb\">AGB</link>\n";
	EXPECT_THAT(Run(files),
				testing::AllOf(HasSubstr("German.txt: Title is missing"), HasSubstr("German.txt:1: Body lost {0}"),
							   HasSubstr("Body lost <link=\"tosLink\">"),
							   HasSubstr("Korean.txt: this language is missing")));
	EXPECT_TRUE(m_failed);
}
