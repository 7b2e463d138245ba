#include "WorldMap.h"

#include "Files.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <set>

namespace fs = std::filesystem;

namespace {

// Each type of tower, with the field in which the map's scene lists those that it has.
const std::map<std::string, std::string> TOWER_FIELDS = {{"camp", "campGrubbetTowers"},
														 {"levelrewards", "chestGrubbetTowers"},
														 {"star", "starGrubbetTowers"},
														 {"mirt", "mirtGrubbetTowers"}};

// The custom call that ends its cinematic by itself.
constexpr const char *ENDING_CALL = "first_dragon_merge";

// What a file gives that field, wherever it does; of a path only the last name.
std::vector<std::string> NamesIn(const fs::path &file, const std::string &field) {
	std::vector<std::string> names;
	for (const std::string &line : Split(ReadFile(file), '\n'))
		if (std::string text = Trimmed(line); text.starts_with(field + ':'))
			for (const std::string &path : Split(text.substr(field.size() + 1), ','))
				names.push_back(Trimmed(path.substr(path.rfind('/') + 1)));
	return names;
}

// Each level that has a place, with the challenge that comes before it there, or none.
using Places = std::map<std::string, std::string>;

// A place is named like its level.
Places ReadPlaces(const fs::path &file) {
	Places places;
	std::string level;
	for (const std::string &line : Split(ReadFile(file), '\n')) {
		std::vector<std::string> words = Words(line);
		if (words.size() == 4 && words[0] == "object" && words[1] == words[3])
			places[level = words[1]];
		else if (words.size() == 2 && words[0] == "m_challengeLevelID:")
			places[level] = words[1];
	}
	return places;
}

// The levels that open when another is won. Challenges can be optional, so all must also open for who passes them by.
std::set<std::string> OpenedLevels(const Sheet &levels, const Places &places, bool passesChallengesBy) {
	std::set<std::string> opened;
	for (const Row &level : levels.rows) {
		std::string ids = levels.Text(level, "Level Unlocks");
		if (passesChallengesBy) {
			auto place = places.find(level.cells[0].text);
			if (place == places.end() || !place->second.empty())
				continue;
			if (const std::string &instead = levels.Text(level, "Level Unlocks Challenge AB"); !instead.empty())
				ids = instead;
		}
		for (const std::string &id : Split(ids, ','))
			opened.insert(Trimmed(id));
	}
	return opened;
}

void CheckPlaces(const fs::path &data, const Sheet &levels, Mistakes &mistakes) {
	fs::path file = data / "templates" / "map" / "map_places.txt";
	Places places = ReadPlaces(file);
	std::set<std::string> opened = OpenedLevels(levels, places, false);
	std::set<std::string> openedWithoutChallenges = OpenedLevels(levels, places, true);
	std::set<std::string> drawn;
	for (const fs::path &drawing : FilesIn(data / "art" / "map", ".svg"))
		drawn.insert(drawing.stem().string());
	for (const Row &level : levels.rows) {
		const std::string &id = level.cells[0].text;
		bool isApart = std::atoi(levels.Text(level, "Event Type").c_str()) != 0 || !levels.Text(level, "Test?").empty();
		if (isApart)
			continue;
		if (!places.contains(id) && !std::ranges::count(std::views::values(places), id))
			mistakes.Add(level.at, id + " has no place in " + file.filename().string());
		// A challenge opens with the regular level of its place, and shares its island.
		if (!levels.Text(level, "Challenge?").empty())
			continue;
		bool isOpenAtFirst = !levels.Text(level, "Starts Visible").empty();
		if (!isOpenAtFirst && !opened.contains(id))
			mistakes.Add(level.at, id + " never opens: no \"Level Unlocks\" names it");
		else if (!isOpenAtFirst && !openedWithoutChallenges.contains(id))
			mistakes.Add(level.at,
						 id + " stays shut for who passes challenges by: the last level before it that has none "
							  "must name it in \"Level Unlocks Challenge AB\"");
		// A secret level has neither shore nor landmark.
		for (const std::string picture : {"Island_", "Shore_", "Landmark_"})
			if ((picture == "Island_" || levels.Text(level, "Secret?").empty()) && !drawn.contains(picture + id))
				mistakes.Add(level.at, "no picture " + picture + id + " in art/map");
	}
}

void CheckTowers(const fs::path &scene, Sheets &sheets, Mistakes &mistakes) {
	const Sheet &levels = sheets.Get("_Data_Levels");
	std::vector<std::string> types;
	for (const auto &[type, field] : TOWER_FIELDS)
		types.push_back(type);
	std::map<std::string, size_t> named;
	for (const Row &level : levels.rows) {
		const Cell &type = level.cells.at(levels.ColumnOf("Grubbet Tower ID"));
		if (type.text.empty())
			continue;
		sheets.CheckName("type of tower", type.text, types, type.at);
		if (TOWER_FIELDS.contains(type.text) && ++named[type.text] > NamesIn(scene, TOWER_FIELDS.at(type.text)).size())
			mistakes.Add(type.at, "the map has no \"" + type.text + "\" tower left for " + level.cells[0].text);
	}
}

void CheckTargets(const fs::path &scenes, Sheets &sheets) {
	std::vector<std::string> targets;
	for (const fs::path &scene : FilesIn(scenes, ".txt"))
		for (const std::string &target : NamesIn(scene, "CinematicTargets"))
			targets.push_back(target);
	const Sheet &cinematics = sheets.Get("_Data_Cinematics");
	for (const Row &row : cinematics.rows)
		if (const Cell &target = row.cells.at(cinematics.ColumnOf("Target Name")); !target.text.empty())
			sheets.CheckName("cinematic target", target.text, targets, target.at);
}

void CheckEnds(const Sheet &cinematics, Mistakes &mistakes) {
	for (const Row &row : cinematics.rows)
		if (cinematics.Text(row, "Screen Takeover ID").empty() && cinematics.Text(row, "Custom Call") != ENDING_CALL &&
			std::atof(cinematics.Text(row, "Cinematic Duration").c_str()) <= 0)
			mistakes.Add(row.at, "nothing ends the cinematic " + row.cells[0].text +
									 ": it needs a \"Cinematic Duration\" above 0");
}

} // namespace

void CheckWorldMap(const fs::path &data, Sheets &sheets, Mistakes &mistakes) {
	CheckEnds(sheets.Get("_Data_Cinematics"), mistakes);
	fs::path scene = data / "scenes" / "Scene_WorldMap.txt";
	if (!fs::exists(scene))
		return;
	CheckPlaces(data, sheets.Get("_Data_Levels"), mistakes);
	CheckTowers(scene, sheets, mistakes);
	CheckTargets(data / "scenes", sheets);
}
