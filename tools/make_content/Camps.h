#pragma once

#include "Maps.h"

#include <functional>

#include <nlohmann/json.hpp>

// The camps of the neighbours, drawn as text on the land of the player's own camp. Each becomes the two documents that
// a save of it would hold, as far as a visitor sees them. data/camps/README.md says how they are written.
class Camps {
public:
	Camps(const CodeNames &names, Sheets &sheets, const Maps &maps, Mistakes &mistakes)
		: m_names(names), m_sheets(sheets), m_maps(maps), m_mistakes(mistakes) {}

	void Read(const std::filesystem::path &folder);
	// The services read them as the offers "camp".
	void Write(Output &out) const { out.Write("services/camp.json", m_camps.dump() + '\n'); }

private:
	using Json = nlohmann::ordered_json;
	// A column, and a row counted from below.
	using Square = std::pair<int, int>;
	struct Camp {
		std::set<std::string> foggedGroups;
		// A kind, and for an orb what it holds.
		std::map<char, std::vector<std::string>> legend;
		std::map<Square, int> deadLevels;
		std::set<Square> taken;
		Json objects = Json::object();
		Json dragons = Json::object();
	};

	void ReadCamp(const std::filesystem::path &file);
	void ReadLegend(Camp &camp, const Block &block);
	void ReadDragons(Camp &camp, const Block &block);
	// Calls the reader for every sign but the dots and blanks, which only show land and sea.
	void ReadPicture(const Block &block, const std::function<void(Square, char, const Place &)> &read);
	void AddObject(Camp &camp, Square square, char sign, const Place &at);
	bool CheckLand(const Camp &camp, Square square, const Place &at);
	std::string FogAt(const Camp &camp, Square square) const;
	Json BoardOf(const Camp &camp) const;

	const CodeNames &m_names;
	Sheets &m_sheets;
	const Maps &m_maps;
	Mistakes &m_mistakes;
	Json m_camps = Json::array();
};
