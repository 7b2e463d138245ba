/*
 * Turns a map's XML into grids of tile references and fills their gaps from additive maps. The
 * tilesets are read first, with the number at which each begins in this map, because the layers
 * name their tiles by such numbers. The first layer fixes the size of the grids; each tile is then
 * looked up through the TilesetManager and put into the grid of its layer. A missing map element
 * or an impossible size throws, while a bad tile is reported and the rest is kept.
 */
#include "level/maps/MapData.h"

#include "engine/core/Exception.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/maps/TiledTile.h"
#include "level/maps/TilesetManager.h"

#include <utility>

using engine::Def;
using engine::ToText;

namespace {

// "Tiles/Land.tsx" is the tileset "Land".
std::string TilesetNameOf(std::string_view source) {
	// Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole text is kept.
	source = source.substr(source.rfind('/') + 1);
	return std::string(source.substr(0, source.rfind('.')));
}

std::string SizeText(int width, int height) {
	return "(" + ToText(width) + ", " + ToText(height) + ")";
}

} // namespace

MapData::MapData(const LoadedXmlData &xmlData, const std::vector<std::string> &additiveMaps) {
	ParseXmlLevelData(xmlData);
	// The base map is complete by now, and its grids hold tiles instead of numbers. So it does no
	// harm that each additive map sets the TilesetManager to its own numbering.
	for (const std::string &name : additiveMaps)
		TryMergeAdditiveMapData(name);
}

void MapData::ParseXmlLevelData(const LoadedXmlData &xmlData) {
	Def<const XmlDataItem> map = xmlData.Data().GetFirstElementWithName("map");
	if (!map)
		throw engine::Exception("A level's file holds no map");
	UberDictionary<Def<TiledTileset>, int> firstGIDs("tilesetToFirstGIDMap", "ParseXmlLevelData");
	if (auto *tilesets = map->DataItems.TryGetValue("tileset"))
		for (auto &element : *tilesets)
			if (auto tileset = TilesetManager::Instance().GetTileset(TilesetNameOf(element->Attribute("source"))))
				firstGIDs.Add(tileset, element->AttributeInt32("firstgid"));
	// This must come before the layers, for GetTile looks up their numbers in this table. A
	// tileset that could not be loaded is absent from it, and its tiles are reported square by
	// square.
	TilesetManager::Instance().CalibrateGIDsForCurrentLevel(std::move(firstGIDs));

	if (auto *layers = map->DataItems.TryGetValue("layer"))
		for (auto &element : *layers)
			ParseXmlMapLayer(*element, Globals::GetEnumValue<MapTileLayerID>(element->Attribute("name")));
}

void MapData::ParseXmlMapLayer(const XmlDataItem &layerElement, MapTileLayerID layer) {
	int width = layerElement.AttributeInt32("width");
	int height = layerElement.AttributeInt32("height");
	// A layer of another size is still read after the report. XML_LoadCell drops what lies outside
	// the grids.
	VerifyDimensionsAndArrays(width, height);
	if (Def<const XmlDataItem> data = layerElement.GetFirstElementWithName("data"))
		XML_LoadCells(layer, width, height, *data);
}

void MapData::VerifyDimensionsAndArrays(int width, int height) {
	if (!m_arraysInitialized)
		InitArrays(width, height);
	else if (width != m_widthInCells || height != m_heightInCells)
		Globals::ReportError("Found a layer size mismatch. We expect that all layers cover the entire map. Mismatch "
							 "sizes: " +
							 SizeText(width, height) + " != " + SizeText(m_widthInCells, m_heightInCells));
}

void MapData::InitArrays(int width, int height) {
	// Checked before anything is allocated, since the numbers come straight from the file.
	if (width < 1 || height < 1 || width > k_maxSizeInCells || height > k_maxSizeInCells)
		throw engine::Exception("No map can have the size " + SizeText(width, height));
	m_widthInCells = width;
	m_heightInCells = height;
	InitArray(Fog, MapTileLayerID::Fog);
	InitArray(Entities, MapTileLayerID::Entities);
	InitArray(Death, MapTileLayerID::Death);
	InitArray(Ground, MapTileLayerID::Ground);
	InitArray(Keyholes, MapTileLayerID::Keys);
	m_arraysInitialized = true;
}

void MapData::InitArray(Grid &grid, MapTileLayerID layer) {
	grid.assign(size_t(m_widthInCells), Grid::value_type(size_t(m_heightInCells)));
	// Layers points at the member grids themselves, so a copied map would point into the old one.
	// That is why copying is deleted.
	Layers.Add(layer, &grid);
}

void MapData::XML_LoadCells(MapTileLayerID layer, int width, int height, const XmlDataItem &data) {
	auto *tiles = data.DataItems.TryGetValue("tile");
	// With a width of 0 the count below would never meet the end of a row.
	if (!tiles || width < 1)
		return;
	// The file's first row is the highest one.
	int x = 0;
	// In a layer 3 wide and 2 high, the first tile goes to (0, 1) and the fourth to (0, 0). A
	// seventh finds y at -1 and ends the reading.
	int y = height - 1;
	for (auto &tile : *tiles) {
		if (y < 0) {
			Globals::ReportError("The map layer " + ToText(layer) + " has more tiles than squares.");
			return;
		}
		const std::string &text = tile->Attribute("gid");
		// The condition asks whether there is a number, not whether it differs from 0. An empty
		// text counts as 0, an empty square.
		if (std::optional<int> gid = text.empty() ? 0 : engine::ParseInt(text))
			XML_LoadCell(*gid, x, y, layer);
		else
			ReportMissingTile(text, x, y, layer);
		if (++x == width) {
			x = 0;
			y--;
		}
	}
}

void MapData::XML_LoadCell(int gid, int x, int y, MapTileLayerID layer) {
	if (gid == 0 || x >= m_widthInCells || y >= m_heightInCells)
		return;
	Def<const TiledTile> tile = TilesetManager::Instance().GetTile(gid);
	if (!tile)
		return ReportMissingTile(ToText(gid), x, y, layer);
	// The square of a filler stays empty, so a large object stands in the grid once and not once
	// for each square it covers.
	if (tile->IsFiller)
		return;
	if (Def<Grid> *grid = Layers.TryGetValue(layer))
		(**grid)[size_t(x)][size_t(y)] = tile;
	else
		Globals::ReportError("There is no handling for the map layer: " + ToText(layer));
}

void MapData::ReportMissingTile(const std::string &gid, int x, int y, MapTileLayerID layer) const {
	Globals::ReportError("Trying to access tile ID [" + gid + "] that doesn't exist. For map layer: " + ToText(layer) +
						 " at cell [" + ToText(x) + ", " + ToText(y) + "]" + TiledTileset::k_missingTileHint);
}

// Maps of different sizes are allowed here without a report; just the columns and rows that both
// have are looked at.
void MapData::AddGroundOf(const MapData &other) {
	size_t width = std::min(Ground.size(), other.Ground.size());
	for (size_t x = 0; x < width; x++)
		for (size_t y = 0; y < std::min(Ground[x].size(), other.Ground[x].size()); y++)
			if (!Ground[x][y])
				Ground[x][y] = other.Ground[x][y];
}

void MapData::TryMergeAdditiveMapData(const std::string &name) {
	if (name.empty())
		return;
	// A damaged one must not keep the player from his camp.
	try {
		LoadedXmlData xml(name);
		// The added map is parsed whole before the merge begins, so one that throws while parsing
		// leaves every square here as it was.
		if (!xml.HadLoadError)
			AdditiveMergeFrom(MapData(xml), name);
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Could not read the additive map " + name);
	}
}

void MapData::AdditiveMergeFrom(const MapData &add, const std::string &name) {
	if (add.m_widthInCells != m_widthInCells || add.m_heightInCells != m_heightInCells)
		Globals::ReportError("Error loading additive map file " + name + ". Dimensions of + " +
							 SizeText(add.m_widthInCells, add.m_heightInCells) +
							 " do not match base map file dimensions of + " +
							 SizeText(m_widthInCells, m_heightInCells));
	size_t width = size_t(std::min(m_widthInCells, add.m_widthInCells));
	size_t height = size_t(std::min(m_heightInCells, add.m_heightInCells));
	for (auto &[layer, added] : add.Layers) {
		Grid &grid = **Layers.TryGetValue(layer);
		for (size_t x = 0; x < width; x++)
			for (size_t y = 0; y < height; y++) {
				Def<const TiledTile> tile = (*added)[x][y];
				if (!tile)
					continue;
				// What is there first stays. Of two additive maps with a tile for the same square,
				// the one earlier in the list wins and the later one is reported.
				if (!grid[x][y])
					grid[x][y] = tile;
				else
					Globals::ReportError("Additive map " + name +
										 " has a tile that conflicts with a tile in the destination on the " +
										 ToText(layer) + " layer at location " + SizeText(int(x), int(y)));
			}
	}
}
