#pragma once

#include "Sheets.h"
#include "Templates.h"

#include <array>
#include <map>

// The maps as the Tiled editor saves them, checked against the sheets, and the three tilesets that they use.
// In the maps that people paint, the number of a kind's tile follows from the kind's name, so that nobody hands numbers
// out. The game wants its tiles side by side on one picture, and gets maps and a tileset that are numbered anew.
class Maps {
public:
	Maps(const CodeNames &names, const Sheets &sheets, const Templates &templates, Mistakes &mistakes);

	// The list of the land's tiles. The kinds get theirs from the sheets.
	void ReadTiles(const std::filesystem::path &file);
	void Read(const std::filesystem::path &folder);
	// The maps with one element for each square, which is what the game reads, and the tilesets beside them.
	void Write(Output &out) const;
	// For the editor, which looks for them beside the maps.
	void WriteTilesets(const std::filesystem::path &folder) const;

	// What other content asks of a map. Rows count from below, and outside of a map there is nothing.
	std::pair<int, int> SizeOf(const std::string &map) const;
	int TileAt(const std::string &map, const std::string &layer, int x, int y) const;
	std::string FogGroupAt(const std::string &map, int x, int y) const;

private:
	struct Map {
		std::string name;
		std::string file;
		int width = 0, height = 0;
		std::map<std::string, std::vector<int>> layers; // the game's tiles by layer, row by row from the top
		std::string text;                               // as the game reads it
	};

	void ReadMap(const std::filesystem::path &file);
	bool ReadLayer(Map &map, const std::string &layer, const std::string &csv);
	void CheckGround(const Map &map);
	void CheckEntities(const Map &map);
	void CheckFog(const Map &map);
	void CheckFogBorders(const Map &map);
	void CheckKeys(const Map &map);
	void CheckWin(const Map &map);
	void Wrong(const Map &map, const std::string &layer, int square, const std::string &text);
	std::string KindAt(const Map &map, int square) const;
	void NumberKinds();
	// File names and texts.
	std::map<std::string, std::string> Tilesets() const;
	std::string KindsForEditor() const;

	const CodeNames &m_names;
	const Sheets &m_sheets;
	const Templates &m_templates;
	Mistakes &m_mistakes;
	std::map<int, std::string> m_land, m_objects;  // what a tile stands for in the game
	std::map<unsigned long, int> m_placeOfPainted; // from a kind's number in painted maps to its place in m_objects
	std::vector<Map> m_maps;
};
