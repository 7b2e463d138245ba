/*
 * Reads the maps painted in the Tiled editor, checks them against the sheets and writes them with
 * compact tile numbers. ReadTiles must run before Read, as it fills the tables that ReadLayer
 * needs to recognise objects. An object has two numbers: a painted one, made from its name and
 * kept in the editor's maps, and a place, counted up on each run and used in what Write puts out.
 * Inside, squares are indexed from the top left, row by row, while TileAt and FogGroupAt take rows
 * counted from below.
 */
#include "Maps.h"

#include "Files.h"
#include "Worth.h"

#include <pugixml.hpp>
#include <zlib.h>

#include <algorithm>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// Tiles in a map are numbered across all sets: Land has 1 to 256, Fog 257 to 384, and Objects
// begins at 385. Subtracting firstTile gives the tile's number within its set.
struct Tileset {
	const char *name;
	int firstTile, columns, slots;
};

// Maps keep these numbers, so they stay as they are. A tileset may grow into its free slots; the last has as many as it
// needs.
constexpr Tileset Sets[] = {{"Land", 1, 16, 256}, {"Fog", 257, 16, 128}, {"Objects", 385, 32, 0}};
// These must equal the first tiles given above. In a layer, 0 means an empty square.
constexpr int Land = 1, Fog = 257, Objects = 385;
constexpr const char *Filler = "IsFiller";
constexpr int TileSize = 64;
constexpr const char *Layers[] = {"Ground", "Death", "Entities", "Fog", "Keys"};

// Eight digits for each kind. Maps keep these numbers, so the rule stays as it is.
unsigned long PaintedTile(const std::string &kind) {
	if (kind == Filler)
		return Objects;
	// The result lies between 10,000,000 and 99,999,999, clear of Land, Fog and the filler, and
	// below the bits that ReadLayer tests for flipped tiles. It depends on the name alone, so
	// renaming a kind orphans the tiles already painted with it.
	return 10'000'000 + crc32(0, reinterpret_cast<const Bytef *>(kind.data()), uInt(kind.size())) % 90'000'000;
}

// The camp's further maps add to "Level_Home" and share its goals.
std::string LevelOf(const std::string &map) {
	return map.starts_with("Level_Home") ? "Level_Home" : map;
}

} // namespace

Maps::Maps(const CodeNames &names, const Sheets &sheets, const Templates &templates, Mistakes &mistakes)
	: m_names(names), m_sheets(sheets), m_templates(templates), m_mistakes(mistakes) {}

// The kinds sheet must be loaded by now, since its rows are numbered at the end.
void Maps::ReadTiles(const fs::path &file) {
	for (const Block &block : ReadBlocks(file, m_mistakes)) {
		if (block.head.text != "Land") {
			m_mistakes.Add(block.head.at, "expected \"Land\": no other tiles are listed");
			continue;
		}
		for (const TextLine &line : block.lines) {
			std::vector<std::string> words = Words(line.text);
			int tile = std::atoi(words[0].c_str());
			// Nothing is stored unless the line has exactly two words; a number that comes twice
			// keeps its first meaning.
			if (words.size() != 2 || !m_land.emplace(tile, words[1]).second)
				m_mistakes.Add(line.at, "expected a number that no other line has, and what the tile stands for");
		}
	}
	NumberKinds();
}

// Places follow the rows of the sheet after the filler's 0. They may shift when rows are added or
// moved without harm to the painted maps, which never hold them.
void Maps::NumberKinds() {
	m_objects[0] = Filler;
	m_placeOfPainted[PaintedTile(Filler)] = 0;
	for (const Row &kind : m_sheets.Kinds().rows) {
		const std::string &name = kind.cells[0].text;
		// emplace fails when the painted number is taken. The same name again is passed over here,
		// but a different name means that two names hash alike, and the maps couldn't tell them
		// apart.
		auto [known, isNew] = m_placeOfPainted.emplace(PaintedTile(name), int(m_objects.size()));
		if (isNew)
			m_objects[known->second] = name;
		else if (m_objects[known->second] != name)
			m_mistakes.Add(kind.at, "the names " + name + " and " + m_objects[known->second] +
										" happen to give the same tile: rename the newer kind");
	}
}

void Maps::Read(const fs::path &folder) {
	for (const fs::path &file : FilesIn(folder, ".tmx"))
		ReadMap(file);
	// Runs after all maps are read. A map that ReadMap gave up on isn't in m_maps, so its level is
	// reported here as well.
	for (const Row &level : m_sheets.Get("_Data_Levels").rows) {
		if (std::none_of(m_maps.begin(), m_maps.end(), [&](const Map &map) { return map.name == level.cells[0].text; }))
			m_mistakes.Add(level.at, "no map " + (folder / level.cells[0].text).string() + ".tmx");
	}
}

// Problems with the file's form end the reading and drop the map. Problems that the checks find
// are noted, but the map is still kept, so later lookups such as SizeOf can find it.
void Maps::ReadMap(const fs::path &file) {
	Map map{.name = file.stem().string(), .file = file.string()};
	auto wrong = [&](const std::string &text) { m_mistakes.Add({map.file, 0}, text); };
	pugi::xml_document document;
	if (pugi::xml_parse_result result = document.load_file(file.c_str()); !result)
		return wrong(std::string("not a map: ") + result.description());
	pugi::xml_node root = document.child("map");
	if (root.attribute("infinite").as_int())
		return wrong("the map is infinite: switch off Map > Map Properties > Infinite");
	if (std::string(root.attribute("orientation").value()) != "orthogonal")
		return wrong("the map must be orthogonal, whatever the board looks like in the game");
	map.width = root.attribute("width").as_int();
	map.height = root.attribute("height").as_int();

	for (pugi::xml_node tileset : root.children("tileset")) {
		std::string source = tileset.attribute("source").value();
		if (source.empty())
			return wrong("the tileset \"" + std::string(tileset.attribute("name").value()) +
						 "\" is embedded: remove it and take the one beside the map");
		auto known = std::find_if(std::begin(Sets), std::end(Sets),
								  [&](const Tileset &t) { return source == std::string(t.name) + ".tsx"; });
		if (known == std::end(Sets))
			return wrong("unknown tileset " + source + ", expected Land.tsx, Fog.tsx and Objects.tsx");
		// The layers hold numbers counted from these starts, so with another start every tile of
		// the set would mean something else.
		if (tileset.attribute("firstgid").as_int() != known->firstTile)
			return wrong(source + " begins at tile " + tileset.attribute("firstgid").value() + ", not at " +
						 std::to_string(known->firstTile) + ": copy the tilesets' lines from another map");
	}
	for (pugi::xml_node layer : root.children("layer")) {
		std::string name = layer.attribute("name").value();
		if (std::find(std::begin(Layers), std::end(Layers), name) == std::end(Layers)) {
			wrong("unknown layer \"" + name + '"' + DidYouMean(name, {std::begin(Layers), std::end(Layers)}));
			continue;
		}
		pugi::xml_node data = layer.child("data");
		if (std::string(data.attribute("encoding").value()) != "csv")
			return wrong("the layers must be saved as CSV: see Map > Map Properties > Tile Layer Format");
		// Must come before the children are removed below, as the CSV text is one of them.
		if (!ReadLayer(map, name, data.child_value()))
			return;
		// The document itself is changed: the CSV gives way to one tile element for each square,
		// carrying the compact number that ReadLayer found.
		data.remove_attribute("encoding");
		data.remove_children();
		for (int tile : map.layers[name])
			data.append_child("tile").append_attribute("gid") = tile;
	}
	// A layer that the map lacks is filled with empty squares, because the checks index all five
	// without testing. This changes only the working copy; no such layer is added to the document.
	for (const char *layer : Layers)
		map.layers[layer].resize(size_t(map.width) * map.height);
	std::ostringstream text;
	document.save(text, "", pugi::format_raw);
	map.text = text.str();

	// The last two checks run only if the first four found nothing new. CheckFogBorders looks up
	// groups with at(), which would throw on a fog tile that CheckFog has rejected.
	int before = m_mistakes.Count();
	CheckGround(map);
	CheckEntities(map);
	CheckFog(map);
	CheckKeys(map);
	// The camp's maps are pieces of one land, and it is never won.
	if (m_mistakes.Count() == before && LevelOf(map.name) != "Level_Home") {
		CheckFogBorders(map);
		CheckWin(map);
	}
	m_maps.push_back(std::move(map));
}

bool Maps::ReadLayer(Map &map, const std::string &layer, const std::string &csv) {
	std::vector<int> &tiles = map.layers[layer];
	for (const std::string &cell : Split(csv, ',')) {
		unsigned long tile = std::strtoul(cell.c_str(), nullptr, 10);
		// The count so far is the index of the square about to be added.
		int square = int(tiles.size());
		// Added as empty first, so that a bad tile still takes up its square and those after it
		// don't shift.
		tiles.push_back(0);
		// Tiled keeps its flip and turn flags in the top four of 32 bits. Numbers below 385 pass
		// as they are; higher ones go from painted number to place, so the filler stays 385 and
		// the first kind of the sheet becomes 386.
		if (tile >> 28)
			Wrong(map, layer, square, "the tile is flipped or turned: put it down anew");
		else if (tile < Objects)
			tiles.back() = int(tile);
		else if (auto kind = m_placeOfPainted.find(tile); kind != m_placeOfPainted.end())
			tiles.back() = Objects + kind->second;
		else
			Wrong(map, layer, square, "no kind has the tile " + std::to_string(tile) + ": was one renamed or removed?");
	}
	// The checks walk width times height squares, so a layer of another size can't be let through.
	if (int(tiles.size()) == map.width * map.height)
		return true;
	m_mistakes.Add({map.file, 0}, "the layer " + layer + " has " + std::to_string(tiles.size()) + " squares, not " +
									  std::to_string(map.width * map.height));
	return false;
}

// Names a square as the editor does: from the left and from the top, beginning with 0.
void Maps::Wrong(const Map &map, const std::string &layer, int square, const std::string &text) {
	m_mistakes.Add({map.file, 0}, layer + " (" + std::to_string(square % map.width) + ", " +
									  std::to_string(square / map.width) + "): " + text);
}

// Gives an empty text for an empty square and for a tile that is no object.
std::string Maps::KindAt(const Map &map, int square) const {
	int tile = map.layers.at("Entities")[square];
	auto found = m_objects.find(tile - Objects);
	return tile && found != m_objects.end() ? found->second : "";
}

// An unknown map has the size 0 x 0, which makes TileAt turn down every square of it before it
// looks for the layers.
std::pair<int, int> Maps::SizeOf(const std::string &name) const {
	auto map = std::ranges::find(m_maps, name, &Map::name);
	return map == m_maps.end() ? std::pair(0, 0) : std::pair(map->width, map->height);
}

int Maps::TileAt(const std::string &name, const std::string &layer, int x, int y) const {
	auto [width, height] = SizeOf(name);
	if (x < 0 || y < 0 || x >= width || y >= height)
		return 0;
	// Rows are stored from the top, so y is turned over. On a map 8 wide and 10 high, x 2 and y 0
	// give (10 - 1 - 0) * 8 + 2 = 74, in the last row.
	return std::ranges::find(m_maps, name, &Map::name)->layers.at(layer)[(height - 1 - y) * width + x];
}

std::string Maps::FogGroupAt(const std::string &map, int x, int y) const {
	const std::vector<std::string> &groups = m_names.Of("enum FogGroupID");
	// A tile below the fog's first, an empty square included, turns into a huge unsigned number
	// here, so the one comparison below sorts out both ends.
	size_t group = size_t(TileAt(map, "Fog", x, y) - Fog);
	return group < groups.size() ? groups[group] : "";
}

void Maps::CheckGround(const Map &map) {
	for (int square = 0; square < map.width * map.height; ++square) {
		int ground = map.layers.at("Ground")[square];
		// Only tiles listed by ReadTiles under a name with "Cell_" count as ground. The range is
		// tested first, then the list, where tile 5 has the number 4. Dead land need only come
		// from the Land set.
		if (ground && (ground >= Fog || !m_land.count(ground - Land) || !m_land.at(ground - Land).starts_with("Cell_")))
			Wrong(map, "Ground", square, "this tile is no ground");
		int death = map.layers.at("Death")[square];
		if (death && death >= Fog)
			Wrong(map, "Death", square, "this tile is no dead land");
		if (death && !ground)
			Wrong(map, "Death", square, "there is no ground below");
	}
}

// Each object marks the squares it covers with its name. That shows overlaps while the objects are
// gone through, and afterwards the fillers that belong to none.
void Maps::CheckEntities(const Map &map) {
	const Sheet &levels = m_sheets.Get("_Data_Levels"), &kinds = m_sheets.Kinds();
	const std::vector<int> &entities = map.layers.at("Entities");
	std::vector<std::string> covered(entities.size());
	// An empty or zero size counts as 1.
	auto size = [&](const Row &kind, const char *side) {
		return std::max(1, std::atoi(kinds.Text(kind, side).c_str()));
	};
	for (int square = 0; square < int(entities.size()); ++square) {
		if (!entities[square])
			continue;
		std::string name = KindAt(map, square);
		const Row *kind = kinds.Find(name);
		// Fillers are judged from the side of the object that needs them, and by the second loop.
		if (name == Filler)
			continue;
		if (!kind) {
			Wrong(map, "Entities", square, "this tile is no object");
			continue;
		}
		if (m_templates.HasComponent(name, "Component_Constructible"))
			Wrong(map, "Entities", square, name + " is a building site: only the build menu can say what it becomes");
		// A map without a row in the levels sheet skips this check.
		if (const Row *level = levels.Find(map.name);
			level && levels.Text(*level, "Tome Tip").empty() && m_templates.HasComponent(name, "Component_TomeTipObj"))
			m_mistakes.Add(level->at, map.name + " has a " + name + " on its map, but no \"Tome Tip\" for it to hold");
		// An object stands on the square of its tile and spreads to the right and upwards.
		for (int up = 0; up < size(*kind, "H"); ++up) {
			for (int right = 0; right < size(*kind, "W"); ++right) {
				// Going up lowers the row, as rows count from the top. On a map 10 wide, a 2 x 2
				// object on square 34 covers 34, 35, 24 and 25.
				int x = square % map.width + right, y = square / map.width - up, at = y * map.width + x;
				if (x >= map.width || y < 0) {
					Wrong(map, "Entities", square, name + " reaches past the edge of the map");
					continue;
				}
				if (!map.layers.at("Ground")[at])
					Wrong(map, "Entities", at, name + " stands over a hole");
				if (!covered[at].empty())
					Wrong(map, "Entities", at, name + " stands over " + covered[at]);
				else if (at != square && KindAt(map, at) != Filler)
					Wrong(map, "Entities", at,
						  name + " is " + std::to_string(size(*kind, "W")) + " x " + std::to_string(size(*kind, "H")) +
							  ": this square needs the filler tile");
				// Comes after the overlap test, which would otherwise find the object's own name.
				covered[at] = name;
			}
		}
	}
	// Needs a loop of its own: fillers also lie in rows above their object, so they come before it
	// in the order of squares.
	for (int square = 0; square < int(entities.size()); ++square) {
		if (KindAt(map, square) == Filler && covered[square].empty())
			Wrong(map, "Entities", square, "a filler tile without an object");
	}
}

void Maps::CheckFog(const Map &map) {
	const Sheet &goals = m_sheets.Get("_Data_Goals");
	const std::vector<std::string> &groups = m_names.Of("enum FogGroupID");
	std::set<std::string> missing;
	for (int square = 0; square < map.width * map.height; ++square) {
		int tile = map.layers.at("Fog")[square];
		if (!tile)
			continue;
		// Rejects tiles of other sets as well as spare fog slots that have no group yet, so the
		// lookup below stays within the list.
		if (tile < Fog || tile >= Objects || tile - Fog >= int(groups.size())) {
			Wrong(map, "Fog", square, "this tile is no fog");
			continue;
		}
		const std::string &group = groups[tile - Fog];
		bool hasGoal = std::any_of(goals.rows.begin(), goals.rows.end(), [&](const Row &goal) {
			return goals.Text(goal, "Level ID") == LevelOf(map.name) && goals.Text(goal, "Fog Group") == group;
		});
		// insert succeeds once for each group, so a group is reported at its first square only.
		// Groups with "Key_" are left to CheckKeys, which wants a keyhole instead of a goal.
		if (!hasGoal && !group.starts_with("Key_") && missing.insert(group).second)
			Wrong(map, "Fog", square, "the fog group " + group + " needs a goal in " + LevelOf(map.name));
	}
}

// Fog shows its sign only where it borders on land, so an island that lies under one fog could never be reached.
void Maps::CheckFogBorders(const Map &map) {
	const std::vector<std::string> &groups = m_names.Of("enum FogGroupID");
	const std::vector<int> &fog = map.layers.at("Fog"), &ground = map.layers.at("Ground");
	// 0 stands for no fog. It starts out as bordered, so clear squares are never looked up as a
	// group further down.
	std::set<int> bordered{0};
	for (int square = 0; square < int(fog.size()); ++square) {
		// Looking left and up is enough to meet each pair of neighbours once. The first column has
		// to be singled out: on a map 10 wide, square 30 minus 1 is 29, the far end of the row
		// above. In the top row the second value is negative and is skipped.
		for (int next : {square % map.width ? square - 1 : -1, square - map.width}) {
			if (next >= 0 && ground[square] && ground[next] && fog[square] != fog[next])
				bordered.insert({fog[square], fog[next]});
		}
	}
	for (int square = 0; square < int(fog.size()); ++square) {
		// The insert both asks whether the fog has a border and marks it as seen, so each group is
		// named once.
		if (bordered.insert(fog[square]).second && !groups.at(fog[square] - Fog).starts_with("Key_"))
			Wrong(map, "Fog", square, "the fog group " + groups.at(fog[square] - Fog) + " touches no other land");
	}
}

// A keyhole is a tile of its group in "Keys", and the kind of its key on the same square.
void Maps::CheckKeys(const Map &map) {
	const std::vector<std::string> &groups = m_names.Of("enum FogGroupID");
	// Works on both layers, and gives an empty text for an empty square or a group that needs no
	// key. The subtraction wraps as in FogGroupAt.
	auto keyGroupAt = [&](const char *layer, int square) {
		size_t group = size_t(map.layers.at(layer)[square] - Fog);
		return group < groups.size() && groups[group].starts_with("Key_") ? groups[group] : "";
	};
	std::set<std::string> named;
	for (int square = 0; square < map.width * map.height; ++square) {
		if (!map.layers.at("Keys")[square])
			continue;
		if (keyGroupAt("Keys", square).empty())
			Wrong(map, "Keys", square, "this tile is no keyhole");
		else if (KindAt(map, square).empty() || KindAt(map, square) == Filler)
			Wrong(map, "Keys", square, "the keyhole needs its key on the same square of Entities");
		named.insert(keyGroupAt("Keys", square));
	}
	// All keyholes must be gathered before this loop, since one may lie anywhere on the map.
	// Adding each group found lacking keeps it from being reported again.
	for (int square = 0; square < map.width * map.height; ++square) {
		std::string group = keyGroupAt("Fog", square);
		if (!group.empty() && named.insert(group).second)
			Wrong(map, "Fog", square, "the fog group " + group + " needs a keyhole in the layer Keys");
	}
}

// What cannot be merged any further can never hold back more than its worth, whatever the player merges first.
void Maps::CheckWin(const Map &map) {
	const Sheet &levels = m_sheets.Get("_Data_Levels"), &kinds = m_sheets.Kinds();
	const Row *level = levels.Find(map.name);
	// Levels without a known kind to collect have nothing to check here.
	const Row *wanted = level ? kinds.Find(levels.Text(*level, "Level Completion: Prefab Needed")) : nullptr;
	if (!wanted)
		return;
	Worth worth(m_sheets, *wanted);
	int count = std::atoi(levels.Text(*level, "Level Completion: Prefab Count").c_str()), there = 0;
	// What the wind brings counts towards the goal along with what stands on the map.
	double sum = worth.OfLoot(levels.Text(*level, "Wind Loot"), Worth::ENDLESS);
	for (int square = 0; square < map.width * map.height; ++square) {
		const Row *kind = kinds.Find(KindAt(map, square));
		// A keyhole holds only a silhouette.
		if (!kind || map.layers.at("Keys")[square])
			continue;
		// The level must be won a second time too.
		const Row *proxy = kinds.Find(kinds.Text(*kind, "Win Proxy"));
		// The smaller worth counts: a kind worth 9 whose proxy is worth 3 adds 3. Without a proxy
		// the kind is compared with itself and adds its full worth.
		sum += std::min(worth.OfKind(*kind), worth.OfKind(proxy ? *proxy : *kind));
		// Counts the wanted objects that are there from the start, neither on dead land nor under
		// fog.
		there += kind == wanted && !map.layers.at("Death")[square] && !map.layers.at("Fog")[square];
	}
	std::string name = wanted->cells[0].text;
	for (const Row &kind : kinds.rows) {
		// Goes by all kinds that lead to the goal and not only those on the map, since the others
		// may come from merging.
		if (worth.LeadsToIt(kind) && !kinds.Text(kind, "Enemy Breakable").empty() &&
			!levels.Text(*level, "Enemy Scenario ID").empty())
			m_mistakes.Add(level->at, map.name + " has enemies, and they could break its " + kind.cells[0].text);
	}
	if (there >= count)
		m_mistakes.Add(level->at,
					   map.name + " is won before it begins: its map holds " + std::to_string(there) + ' ' + name);
	// If 3 are wanted and each is worth 9, 27 are needed and a sum of 26 is reported. Only the
	// worth is compared; no merges are played through.
	if (double needed = count * worth.OfKind(*wanted); sum < needed)
		m_mistakes.Add(level->at, map.name + " cannot be won: all that leads to " + name + " is worth " +
									  std::to_string(int(sum)) + ", and " + std::to_string(int(needed)) +
									  " are needed");
}

void Maps::Write(Output &out) const {
	for (const Map &map : m_maps)
		out.Write("levels/" + map.name + ".tmx", map.text);
	for (const auto &[file, text] : Tilesets())
		out.Write("levels/" + file, text);
}

// For the editor's folder, Objects.tsx is replaced by the version with painted numbers. Write puts
// out the compact one, which matches the renumbered layers.
void Maps::WriteTilesets(const fs::path &folder) const {
	std::map<std::string, std::string> files = Tilesets();
	files["Objects.tsx"] = KindsForEditor();
	for (const auto &[file, text] : files)
		WriteFile(folder / file, text);
}

// Only a tileset with a picture for each tile may leave numbers out.
std::string Maps::KindsForEditor() const {
	std::ostringstream text;
	text << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<tileset version=\"1.8\" name=\"Objects\" tilewidth=\""
		 << TileSize << "\" tileheight=\"" << TileSize << "\" tilecount=\"" << m_objects.size()
		 << "\" columns=\"0\">\n";
	// The editor adds the set's first tile to an id, so 385 is taken off here: the painted number
	// 10,000,385 is listed as 10,000,000. The filler gets id 0.
	for (const auto &[place, kind] : m_objects)
		text << " <tile id=\"" << PaintedTile(kind) - Objects << "\" type=\"" << kind << "\"><image width=\""
			 << TileSize << "\" height=\"" << TileSize << "\" source=\"Objects/" << kind << ".png\"/></tile>\n";
	text << "</tileset>\n";
	return text.str();
}

std::map<std::string, std::string> Maps::Tilesets() const {
	const std::vector<std::string> &fog = m_names.Of("enum FogGroupID");
	std::map<std::string, std::string> files;
	// A copy, because the slots of Objects are worked out below.
	for (Tileset set : Sets) {
		// Rounds up to full rows and always leaves a free slot: 40 objects give (40 / 32 + 1) * 32
		// = 64 slots, and so do exactly 32.
		if (set.firstTile == Objects)
			set.slots = (int(m_objects.size()) / set.columns + 1) * set.columns;
		std::ostringstream text;
		text << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<tileset version=\"1.8\" name=\"" << set.name
			 << "\" tilewidth=\"" << TileSize << "\" tileheight=\"" << TileSize << "\" tilecount=\"" << set.slots
			 << "\" columns=\"" << set.columns << "\">\n <image source=\"" << set.name << ".png\" width=\""
			 << set.columns * TileSize << "\" height=\"" << set.slots / set.columns * TileSize << "\"/>\n";
		auto tile = [&](int id, const std::string &property, const std::string &value) {
			text << " <tile id=\"" << id << "\"><properties><property name=\"" << property << "\" value=\"" << value
				 << "\"/></properties></tile>\n";
		};
		if (set.firstTile == Fog) {
			// Begins with 1, so the first name of the enum gets no tile entry. The id is the
			// position in the enum, just what FogGroupAt reads back.
			for (size_t i = 1; i < fog.size(); ++i)
				tile(int(i), fog[i].starts_with("Key_") ? "KeyObject" : "Fog", fog[i]);
		} else {
			// The ids of Objects are the places that ReadLayer added to 385, so the tileset and
			// the maps must come from the same run.
			for (const auto &[id, name] : set.firstTile == Land ? m_land : m_objects) {
				// These two become marks with a name of their own instead of the name of a prefab.
				if (name == Filler || name == "cameraStart")
					tile(id, name, "x");
				else
					tile(id, "prefab", name);
			}
		}
		text << "</tileset>\n";
		files[std::string(set.name) + ".tsx"] = text.str();
	}
	return files;
}
