#include "WorldMap.h"

#include "Files.h"

#include <algorithm>
#include <cstdlib>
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

// A place is named like its level, and names its challenge where it stands.
std::vector<std::string> LevelsWithAPlace(const fs::path &file) {
	std::vector<std::string> levels = NamesIn(file, "m_challengeLevelID");
	for (const std::string &line : Split(ReadFile(file), '\n'))
		if (std::vector<std::string> words = Words(line); words.size() == 4 && words[0] == "object")
			levels.push_back(words[3]);
	return levels;
}

// The levels that open when another is won.
std::vector<std::string> UnlockedLevels(const Sheet &levels) {
	std::vector<std::string> unlocked;
	for (const Row &level : levels.rows)
		for (const std::string &id : Split(levels.Text(level, "Level Unlocks"), ','))
			unlocked.push_back(Trimmed(id));
	return unlocked;
}

void CheckPlaces(const fs::path &data, const Sheet &levels, Mistakes &mistakes) {
	fs::path file = data / "templates" / "map" / "map_places.txt";
	std::vector<std::string> placed = LevelsWithAPlace(file), unlocked = UnlockedLevels(levels);
	std::set<std::string> drawn;
	for (const fs::path &drawing : FilesIn(data / "art" / "map", ".svg"))
		drawn.insert(drawing.stem().string());
	for (const Row &level : levels.rows) {
		const std::string &id = level.cells[0].text;
		bool isApart = std::atoi(levels.Text(level, "Event Type").c_str()) != 0 || !levels.Text(level, "Test?").empty();
		if (isApart)
			continue;
		if (!std::ranges::count(placed, id))
			mistakes.Add(level.at, id + " has no place in " + file.filename().string());
		// A challenge opens with the regular level of its place, and shares its island.
		if (!levels.Text(level, "Challenge?").empty())
			continue;
		if (levels.Text(level, "Starts Visible").empty() && !std::ranges::count(unlocked, id))
			mistakes.Add(level.at, id + " never opens: no \"Level Unlocks\" names it");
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
