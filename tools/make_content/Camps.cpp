/*
 * Turns text descriptions of camps into JSON records of their board, objects and dragons. ReadCamp
 * passes each block to the reader for its head, and these fill one Camp, which becomes JSON once
 * the file is read. Pictures of signs go through ReadPicture, which calls back with the square of
 * each sign. Dead land, objects and dragons are all tested by CheckLand against the maps and the
 * camp's fog, and what is wrong goes to the shared list of mistakes.
 */
#include "Camps.h"

#include "Files.h"

// The numbers that name the members of a document are the keys of the records in src/save/records/.

namespace {

using Json = nlohmann::ordered_json;

constexpr const char *HOME = "Level_Home";
// Every visitor sees the second premium land. The third one shows only for a camp that has bought it.
constexpr const char *LANDS[] = {HOME, "Level_Home - Add PL2", "Level_Home_PlinthOnly"};

// From the grid to the world, where what stands higher lies further back.
Json PlaceOf(double x, double y, double push = 0) {
	// For x 2 and y 1, up is 0.522188 + 0.60745 = 1.129638. Depth is the same number, plus a push
	// that moves a thing further back.
	double up = 0.261094 * x + 0.60745 * y;
	return {{"x", 1.202107 * x - 0.49975 * y}, {"y", up}, {"z", up + push}};
}

// Adds a board object's record to a list of them, and gives it.
Json &AddRecord(Json &list, int firstGuid, const std::string &kind, Json place) {
	// The number comes from the length of the list, so nothing may be taken out of it while it
	// grows, or numbers would repeat. The returned reference holds until the next record is added,
	// because an ordered JSON object keeps its members in a vector that can move.
	std::string guid = std::to_string(firstGuid + int(list.size()));
	return list[guid] = {{"0", guid}, {"1", kind}, {"2", std::move(place)}};
}

} // namespace

void Camps::Read(const std::filesystem::path &folder) {
	for (const std::filesystem::path &file : FilesIn(folder, ".txt"))
		ReadCamp(file);
}

// Blocks take effect in the order of the file. Fog has to come before whatever is tested against
// it, the legend before the things that use its signs, and dead land before the things, which note
// whether they stand on it.
void Camps::ReadCamp(const std::filesystem::path &file) {
	Camp camp;
	for (const Block &block : ReadBlocks(file, m_mistakes)) {
		if (block.head.text == "fog") {
			for (const TextLine &line : block.lines)
				for (const std::string &group : Words(line.text)) {
					m_sheets.CheckName("fog group", group, m_names.Of("enum FogGroupID"), line.at);
					camp.foggedGroups.insert(group);
				}
		} else if (block.head.text == "dead land") {
			ReadPicture(block, [&](Square square, char sign, const Place &at) {
				if (sign < '1' || sign > '9')
					m_mistakes.Add(at, "dead land is a digit from 1 to 9");
				else if (CheckLand(camp, square, at))
					camp.deadLevels[square] = sign - '0';
			});
		} else if (block.head.text == "legend") {
			ReadLegend(camp, block);
		} else if (block.head.text == "things") {
			ReadPicture(block, [&](Square square, char sign, const Place &at) { AddObject(camp, square, sign, at); });
		} else if (block.head.text == "dragons") {
			ReadDragons(camp, block);
		} else {
			m_mistakes.Add(block.head.at, "expected fog, dead land, legend, things or dragons");
		}
	}
	// The board is built here, after all blocks, since it needs the complete fog and dead land.
	m_camps.push_back({{"name", file.stem().string()},
					   {"home", {{"1", BoardOf(camp)}, {"2", camp.objects}}},
					   {"dragons", {{"0", camp.dragons}}}});
}

// The first kind after the sign is the object itself; those after it are its loot. A sign used
// twice is reported and keeps its first meaning.
void Camps::ReadLegend(Camp &camp, const Block &block) {
	for (const TextLine &line : block.lines) {
		std::vector<std::string> words = Words(line.text);
		if (words.size() < 2 || words[0].size() != 1 || camp.legend.contains(words[0][0])) {
			m_mistakes.Add(line.at, "expected a sign that no other line has, and a kind");
			continue;
		}
		camp.legend[words[0][0]].assign(words.begin() + 1, words.end());
		for (const std::string &kind : camp.legend[words[0][0]])
			m_sheets.CheckValue({.name = "legend", .type = "kind"}, kind, line.at);
	}
}

void Camps::ReadPicture(const Block &block, const std::function<void(Square, char, const Place &)> &read) {
	for (const TextLine &line : block.lines) {
		// In "12|..a" the a stands in column 2 of row 12. atoi stops at the bar, and rows may come
		// in any order because each carries its number.
		size_t bar = line.text.find('|');
		if (bar == std::string::npos) {
			m_mistakes.Add(line.at, "a row begins with its number and a |");
			continue;
		}
		std::string signs = line.text.substr(bar + 1);
		for (size_t x = 0; x < signs.size(); ++x)
			if (signs[x] != '.' && signs[x] != ' ')
				read({int(x), std::atoi(line.text.c_str())}, signs[x], line.at);
	}
}

// An object stands on the square of its sign, and spreads to the right and upwards over squares that show a +.
void Camps::AddObject(Camp &camp, Square square, char sign, const Place &at) {
	// The size comes from the kind, not from the plus signs, which are there for the eye and are
	// not compared with it.
	if (sign == '+')
		return;
	auto entry = camp.legend.find(sign);
	if (entry == camp.legend.end())
		return m_mistakes.Add(at, std::string("the legend has no ") + sign);
	const Sheet &kinds = m_sheets.Kinds();
	const std::string &name = entry->second.front();
	const Row *kind = kinds.Find(name);
	if (!kind)
		return;
	// An empty cell reads as 0, which the max below turns into a size of 1.
	auto number = [&](const char *column) { return std::atof(kinds.Text(*kind, column).c_str()); };
	auto [x, y] = square;
	int width = std::max(1, int(number("W"))), height = std::max(1, int(number("H")));
	// A thing 2 wide and 1 high at (4, 7) takes (4, 7) and (5, 7). A square that is not open land
	// is reported by CheckLand and not marked as taken, so it does not bring a second message.
	for (int right = 0; right < width; ++right)
		for (int up = 0; up < height; ++up)
			if (CheckLand(camp, {x + right, y + up}, at) && !camp.taken.insert({x + right, y + up}).second)
				m_mistakes.Add(at, name + " in column " + std::to_string(x) + " stands over something else");

	// The place is the middle of all its squares: 2 by 1 at (4, 7) gives (5, 7.5). Dividing by 2.0
	// keeps the half.
	Json &record = AddRecord(camp.objects, 1, name, PlaceOf(x + width / 2.0, y + height / 2.0, number("ZPush")));
	// The square of the sign alone decides whether the whole thing counts as dead.
	record["20"] = camp.deadLevels.contains(square);
	for (size_t loot = 1; loot < entry->second.size(); ++loot)
		record["11"]["0"][std::to_string(loot - 1)] = entry->second[loot];
}

void Camps::ReadDragons(Camp &camp, const Block &block) {
	for (const TextLine &line : block.lines) {
		// Expects lines like "KIND: 3 4, 5 6". Without a colon there is one half, which is both
		// first and last, and the size test in the loop reports it.
		std::vector<std::string> halves = Split(line.text, ':');
		m_sheets.CheckValue({.name = "dragons", .type = "kind"}, halves[0], line.at);
		for (const std::string &place : Split(halves.back(), ',')) {
			std::vector<std::string> numbers = Words(place);
			if (halves.size() != 2 || numbers.size() != 2) {
				m_mistakes.Add(line.at, "expected a kind, a colon, and for each dragon its column and row");
				break;
			}
			Square square{std::atoi(numbers[0].c_str()), std::atoi(numbers[1].c_str())};
			CheckLand(camp, square, line.at);
			// Dragons count from 100001, apart from the objects that count from 1. They are not
			// entered among the taken squares, so one may share a square with an object.
			Json &record =
				AddRecord(camp.dragons, 100'001, halves[0], PlaceOf(square.first + 0.5, square.second + 0.5));
			record["15"] = {{"0", HOME}, {"1", HOME}};
		}
	}
}

// ---- The land ----

bool Camps::CheckLand(const Camp &camp, Square square, const Place &at) {
	// Ground in any of the lands is enough. The function reports the mistake itself, so callers
	// need just the answer, or may ignore it.
	bool isGround = std::ranges::any_of(
		LANDS, [&](const char *land) { return m_maps.TileAt(land, "Ground", square.first, square.second) != 0; });
	bool isOpen = isGround && FogAt(camp, square) == "NONE";
	if (!isOpen)
		m_mistakes.Add(at, "column " + std::to_string(square.first) + " of row " + std::to_string(square.second) +
							   (isGround ? " lies under fog" : " is water"));
	return isOpen;
}

// Gives the first group, in the order of LANDS, that covers the square and that this camp keeps
// fogged. "NONE" stands for a clear square, and CheckLand relies on that word.
std::string Camps::FogAt(const Camp &camp, Square square) const {
	for (const char *land : LANDS)
		if (std::string group = m_maps.FogGroupAt(land, square.first, square.second); camp.foggedGroups.contains(group))
			return group;
	return "NONE";
}

Json Camps::BoardOf(const Camp &camp) const {
	Json cells = Json::object(), fog = Json::object();
	for (auto [square, level] : camp.deadLevels)
		cells[std::to_string(square.first) + '_' + std::to_string(square.second)] = {
			{"0", square.first}, {"1", square.second}, {"2", {{"0", level}, {"1", 1}, {"2", 1}}}};
	// Every square of the home map gets a fog entry, clear ones and water too, while the cells
	// above list dead squares alone.
	auto [width, height] = m_maps.SizeOf(HOME);
	for (int x = 0; x < width; ++x)
		for (int y = 0; y < height; ++y)
			fog[std::to_string(x)][std::to_string(y)] = FogAt(camp, {x, y});
	return {{"0", cells}, {"1", {{"0", fog}}}};
}
