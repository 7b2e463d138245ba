// Level maps and their tilesets, as the map editor and people write them.

#include "engine/files/Files.h"
#include "engine/resources/Resources.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "level/maps/TilesetManager.h"
#include "support/Built.h"
#include "support/SmallKinds.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::ToText;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Puts maps, tilesets and sheets into the resources as text, has them read as the game would, and
// turns the resulting grids into words that can be compared. Read wraps the layers of a test into
// a map that uses the Shore tileset, and MapData then looks up each number in the tilesets.
// Tilesets and dead levels are kept in shared places, so the fixture clears them before and after
// each test.
void AddText(const std::string &name, std::string text) {
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, std::move(text)));
}

std::string ReadFixture(const std::string &name) {
	return engine::Files::Read(Checkout() + "/tests/board/maps/" + name).value();
}

// What a tile means, in a word.
std::string Meaning(engine::Def<const TiledTile> tile) {
	// An empty square is a dot. Otherwise the parts are joined without a gap, so a tile without a
	// prefab but with dead level 3 reads "dead3".
	if (!tile)
		return ".";
	std::string meaning = tile->PrefabName();
	if (tile->DeadLevelValue)
		meaning += "dead" + ToText(tile->DeadLevelValue);
	if (tile->FogGroup != FogGroupID::NONE)
		meaning += ToText(tile->FogGroup);
	if (tile->IsStartingCameraLocation)
		meaning += "camera";
	return meaning;
}

std::string Text(const MapData::Grid &grid) {
	std::string text;
	// The grid is indexed by column first, and y = 0 is the lowest row. Counting y down writes the
	// top row first, with " / " between rows. An empty grid has no first column to ask for its
	// height, so it gives an empty text.
	for (size_t y = grid.empty() ? 0 : grid[0].size(); y-- > 0;)
		for (size_t x = 0; x < grid.size(); x++)
			text += Meaning(grid[x][y]) + (x + 1 < grid.size() ? " " : y ? " / " : "");
	return text;
}

std::vector<std::string> Text(const MapData &map) {
	return {Text(map.Ground), Text(map.Death), Text(map.Entities), Text(map.Fog), Text(map.Keyholes)};
}

// A layer of the map, from a text such as "1 2 0 3".
std::string Layer(const std::string &name, int width, int height, const std::string &gids) {
	// The numbers are written as they come, from the top left on. They need not match width times
	// height; some cases below give too few or too many.
	std::string text =
		"<layer name=\"" + name + "\" width=\"" + ToText(width) + "\" height=\"" + ToText(height) + "\"><data>";
	std::istringstream in(gids);
	for (std::string gid; in >> gid;)
		text += "<tile gid=\"" + gid + "\"/>";
	return text + "</data></layer>";
}

class MapTest : public testing::Test {
protected:
	MapTest() {
		// Clears what code outside this fixture may have left, as the destructor does for what
		// follows.
		ForgetTiles();
		AddText("Levels/Shore", ReadFixture("Shore.tsx"));
		// The sheet has seven columns, one cell to a line: "d:" holds a value and "e:" skips that
		// many empty cells. The first row gives tile 8 no prefab, dead level 3, saturation 0.5,
		// brightness 0.75, 20 HP and a revival score of 40. The last row is empty throughout.
		AddText(
			"_Data_Tiles_Shore",
			"Num Columns: 7\nTile ID\nPrefab\nDead Level\nDead Saturation\nDead Brightness\nDead HP\nRevival Score\n"
			"ROW:\nd:8\ne:1\nd:3\nd:0.5\nd:0.75\nd:20\nd:40\n"
			"ROW:\nd:6\nd:Shell_3\ne:5\n"
			"ROW:\ne:7\n");
		engine.Reports();
	}
	~MapTest() override { ForgetTiles(); }

	// A tileset that was read is kept under its name. Without this, a later test would get the old
	// one, and neither its reports nor its dead levels would come again.
	static void ForgetTiles() {
		TilesetManager::Instance().Tilesets.Clear();
		TilesetManager::Instance().m_tilesetToFirstGIDMap.Clear();
		Component_FilledWithDeath::DeadLevels.Clear();
		Component_FilledWithDeath::LowToHighDeadLevels.clear();
		DeadLevel::s_MaxDeadLevel = 0;
	}

	// In these maps number 1 is a Cell_Shore, 2 the camera, 3 fog B2, 4 Key_C and 6 Shell_1. The
	// source may name a folder or not: the tileset is found under "Levels/Shore" either way.
	static std::unique_ptr<MapData> Read(const std::string &layers, const std::vector<std::string> &additions = {}) {
		AddText("Levels/Test", "<map><tileset firstgid=\"1\" source=\"tiles/Shore.tsx\"/>" + layers + "</map>");
		return std::make_unique<MapData>(LoadedXmlData("Levels/Test"), additions);
	}

	SmallKinds engine;
};

} // namespace

TEST_F(MapTest, TheEditorSavesTheSameMapAgain) {
	// One text for each layer, in the order that Text gives them: ground, death, entities, fog,
	// keyholes.
	std::vector<std::string> expected = {
		"Cell_Shore Cell_Shore . / Cell_Shore Cell_Shore Cell_Shore / . Cell_Shore Cell_Shore",
		". dead3 . / camera . . / . . dead3",
		"Shell_1 . . / . Shell_3 . / . . Shell_1",
		". . B2 / . . B2 / . . .",
		". . . / . Key_C . / . . .",
	};
	// Both files go under the same resource name. The second map uses the tileset already read for
	// the first, so the conflict over tile 6 is reported once and not twice.
	for (const char *name : {"Shore.tmx", "Shore saved again.tmx"}) {
		AddText("Levels/Shore Map", ReadFixture(name));
		MapData map(LoadedXmlData("Levels/Shore Map"));
		EXPECT_EQ(Text(map), expected) << name;
	}
	// The sheet and the tileset both name what tile 6 is; the sheet holds.
	EXPECT_THAT(engine.Reports(), ElementsAre(HasSubstr("Prefab data set in both")));
	EXPECT_EQ(Component_FilledWithDeath::DeadLevels[3]->HP, 20);
	EXPECT_EQ(Component_FilledWithDeath::DeadLevels[3]->RevivalScore, 40);
	EXPECT_EQ(DeadLevel::s_MaxDeadLevel, 3);
}

TEST_F(MapTest, BadMapsGiveWhatCanBeRead) {
	struct Case {
		const char *what;
		std::string layers;
		const char *ground;
		// Null means that the map must be read without any report.
		const char *report;
	};
	const std::string full = "C C C / C C C";
	// The first layer sets the size of the map. A wider layer loses its right column and a higher
	// one its top row, which is why the 2s in those cases vanish, and a 1 by 1 layer lands at the
	// lower left. 2147483649 is 2^31 + 1, tile 1 with the highest bit set as a mark for flipping;
	// the number is looked up whole, so the square stays empty.
	const Case cases[] = {
		{"rows from above", Layer("Ground", 3, 2, "1 2 3 4 6 0"), "C camera B2 / Key_C Shell_1 .", nullptr},
		{"unknown tile", Layer("Ground", 3, 2, "1 15 1 1 1 1"), "C . C / C C C", "tile ID [15]"},
		{"number past every tileset", Layer("Ground", 3, 2, "1 99 1 1 1 1"), "C . C / C C C", "global ID: 99"},
		{"flipped tile", Layer("Ground", 3, 2, "1 1 1 2147483649 1 1"), "C C C / . C C", "tile ID [2147483649]"},
		{"too few tiles", Layer("Ground", 3, 2, "1 1 1 1"), "C C C / C . .", nullptr},
		{"too many tiles", Layer("Ground", 3, 2, "1 1 1 1 1 1 1 1 1"), full.c_str(), "more tiles than squares"},
		{"a wider layer", Layer("Fog", 3, 2, "") + Layer("Ground", 4, 2, "1 1 1 2 1 1 1 2"), full.c_str(),
		 "(4, 2) != (3, 2)"},
		{"a higher layer", Layer("Fog", 3, 2, "") + Layer("Ground", 3, 3, "2 2 2 1 1 1 1 1 1"), full.c_str(),
		 "(3, 3) != (3, 2)"},
		{"a smaller layer", Layer("Fog", 3, 2, "") + Layer("Ground", 1, 1, "1"), ". . . / C . .", "(1, 1) != (3, 2)"},
		{"an unknown layer is ground", Layer("Grund", 3, 2, "1 1 1 1 1 1"), full.c_str(), "Grund"},
		{"a layer by number", Layer("Fog", 3, 2, "") + Layer("17", 3, 2, "1"), ". . . / . . .", "map layer: 17"},
		{"packed tiles",
		 "<layer name=\"Ground\" width=\"3\" height=\"2\"><data encoding=\"csv\">1,1,1,1,1,1</data></layer>",
		 ". . . / . . .", nullptr},
		{"a tileset that is missing",
		 "<tileset firstgid=\"50\" source=\"Nowhere.tsx\"/>" + Layer("Ground", 3, 2, "1 50 1 1 1 1"), "C . C / C C C",
		 "Nowhere"},
	};
	// Reading the tileset beforehand brings its report about tile 6 now, and the loop throws it
	// away before the first case. Otherwise that case, which allows no report, would fail.
	TilesetManager::Instance().GetTileset("Shore");
	for (const Case &c : cases) {
		SCOPED_TRACE(c.what);
		engine.Reports();
		std::unique_ptr<MapData> map = Read(c.layers);
		std::string ground = Text(map->Ground);
		// Shortens the name to fit the table. The loop ends because "C" does not contain what is
		// searched for.
		for (size_t at; (at = ground.find("Cell_Shore")) != ground.npos;)
			ground.replace(at, 10, "C");
		EXPECT_EQ(ground, c.ground);
		// Taken once and kept, since asking empties the list.
		std::vector<std::string> reports = engine.Reports();
		if (c.report)
			EXPECT_THAT(reports, Contains(HasSubstr(c.report)));
		else
			EXPECT_THAT(reports, IsEmpty());
	}
}

TEST_F(MapTest, LaterTilesetsBeginWhereTheEarlierEnd) {
	// The image is 16 by 8 with tiles of 8 by 8, so there are two tiles, and just the first has
	// properties.
	AddText("Levels/More", "<tileset tilewidth=\"8\" tileheight=\"8\"><image width=\"16\" height=\"8\"/>"
						   "<tile id=\"0\"><properties><property name=\"prefab\" value=\"First\"/>"
						   "<property name=\"colour\" value=\"red\"/></properties></tile></tileset>");
	// More begins at 17, so 17 is its first tile and 18 its second, which has no data and reads as
	// empty. 6 still belongs to Shore.
	std::unique_ptr<MapData> map =
		Read("<tileset firstgid=\"17\" source=\"More.tsx\"/>" + Layer("Entities", 3, 1, "6 17 18"));
	EXPECT_EQ(Text(map->Entities), "Shell_1 First .");
	EXPECT_THAT(engine.Reports(), Contains("Unhandled property in TMX tile: colour"));

	// A tileset that failed is tried again; one that was read is kept.
	AddText("Levels/Late", "<tileset tilewidth=\"8\" tileheight=\"8\"/>");
	// The text has no image, so reading fails. The failure is not remembered: once the text is
	// replaced, the same name works.
	EXPECT_FALSE(TilesetManager::Instance().GetTileset("Late"));
	AddText("Levels/Late", ReadFixture("Shore.tsx"));
	auto late = TilesetManager::Instance().GetTileset("Late");
	EXPECT_TRUE(late);
	// Asking again gives the tileset already read, not a second copy.
	EXPECT_EQ(TilesetManager::Instance().GetTileset("Late"), late);
	EXPECT_FALSE((*late)[15]);
}

TEST_F(MapTest, FurtherMapsFillWhatIsEmpty) {
	auto add = [](const std::string &name, const std::string &layer) {
		AddText(name, "<map><tileset firstgid=\"1\" source=\"Shore.tsx\"/>" + layer + "</map>");
	};
	add("Levels/A", Layer("Ground", 3, 1, "0 1 0"));
	add("Levels/B", Layer("Ground", 4, 1, "0 3 3 3"));
	AddText("Levels/Damaged", "<map><layer");
	engine.Reports();
	// The base gives "camera . .". A puts its cell on the free square 1. B then finds square 1
	// taken, which is reported, fills square 2 with B2, and its fourth tile falls outside. The
	// empty name, the damaged map and the missing one do not keep the later maps from being read.
	std::unique_ptr<MapData> map =
		Read(Layer("Ground", 3, 1, "2 0 0"), {"", "Levels/Damaged", "Levels/A", "Levels/Missing", "Levels/B"});
	EXPECT_EQ(Text(map->Ground), "camera Cell_Shore B2");
	std::vector<std::string> reports = engine.Reports();
	EXPECT_THAT(reports, Contains("Could not find resource with name: Levels/Missing"));
	EXPECT_THAT(reports,
				Contains("Error loading additive map file Levels/B. Dimensions of + (4, 1) do not match base map file "
						 "dimensions of + (3, 1)"));
	EXPECT_THAT(reports,
				Contains("Additive map Levels/B has a tile that conflicts with a tile in the destination on the "
						 "Ground layer at location (1, 0)"));
}
