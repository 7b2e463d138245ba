#pragma once

#include "foundation/collections/UberDictionary.h"
#include "level/maps/MapTileLayerID.h"

#include <memory>
#include <string>
#include <vector>

class LoadedXmlData;
class TiledTile;
class XmlDataItem;

// A level map as it was drawn in the map editor: five layers of tiles. Rows count from below.
class MapData {
public:
	// Tiles by column, then by row; an empty square is none.
	using Grid = std::vector<std::vector<engine::Def<const TiledTile>>>;

	// More than any board has; a damaged file must not take all memory.
	static constexpr int k_maxSizeInCells = 1000;

	// Adds what the maps of that list have in squares that are empty here.
	explicit MapData(const LoadedXmlData &xmlData, const std::vector<std::string> &additiveMaps = {});

	MapData(const MapData &) = delete;
	MapData &operator=(const MapData &) = delete;

	// Takes the other map's ground for squares that have none here.
	void AddGroundOf(const MapData &other);

	int m_widthInCells = 0;
	int m_heightInCells = 0;
	bool m_arraysInitialized = false;
	Grid Ground;
	Grid Death;
	Grid Entities;
	Grid Fog;
	Grid Keyholes;
	// The five grids above, by their layer.
	UberDictionary<MapTileLayerID, engine::Def<Grid>> Layers{"Layers", "MapData"};
	// A map whose things are put on the board at every load, for they are never saved. Only the camp has one.
	std::shared_ptr<const MapData> Fixtures;

private:
	void ParseXmlLevelData(const LoadedXmlData &xmlData);
	void ParseXmlMapLayer(const XmlDataItem &layerElement, MapTileLayerID layer);
	void VerifyDimensionsAndArrays(int width, int height);
	void InitArrays(int width, int height);
	void InitArray(Grid &grid, MapTileLayerID layer);
	void XML_LoadCells(MapTileLayerID layer, int width, int height, const XmlDataItem &data);
	void XML_LoadCell(int gid, int x, int y, MapTileLayerID layer);
	void ReportMissingTile(const std::string &gid, int x, int y, MapTileLayerID layer) const;
	void TryMergeAdditiveMapData(const std::string &name);
	void AdditiveMergeFrom(const MapData &add, const std::string &name);
};
