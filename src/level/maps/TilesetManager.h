#pragma once

#include "foundation/collections/UberDictionary.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class LoadedXmlData;
class TiledTile;

// One tileset of the map editor, with what a sheet says of its tiles besides.
class TiledTileset {
public:
	static constexpr const char *k_missingTileHint =
		"\nIs there a multi-tile object that doesn't have its additional cells set to IsFiller? They need an IsFiller "
		"property (mark 'x' in value).\nOr maybe you deleted a tile from a tileset that this map is still trying to "
		"use.";

	// Reads the tileset's file and sheet. None, after a report, when that fails.
	static engine::Def<TiledTileset> Load(const std::string &tilesetResourceName);

	TiledTileset(const LoadedXmlData &xml, std::string resourcePath, std::string id);

	bool HasTile(int localID) const { return Tiles.ContainsKey(localID); }
	engine::Def<const TiledTile> operator[](int localID) const;

	std::string ID;
	std::string m_filePath;
	UberDictionary<int, std::shared_ptr<TiledTile>> Tiles{"Tiles", "TiledTileset"};
	// How many tiles the tileset's picture has room for.
	int NumTileSlots = 0;

private:
	void ParseXmlTilesetData(const LoadedXmlData &xml);
	void CheckForAdditionalDataInSpreadsheets();
};

// Every tileset read so far, and the way from a number in the map that was read last to its tile.
class TilesetManager {
public:
	static TilesetManager &Instance();

	engine::Def<TiledTileset> GetTileset(const std::string &resourceName);
	void CalibrateGIDsForCurrentLevel(UberDictionary<engine::Def<TiledTileset>, int> tilesetToFirstGIDMap);
	engine::Def<const TiledTile> GetTile(int tileGID) const;
	engine::Def<const TiledTile> operator[](int tileGID) const { return GetTile(tileGID); }

	UberDictionary<std::string, engine::Def<TiledTileset>> Tilesets{"Tilesets", "TilesetManager"};
	UberDictionary<engine::Def<TiledTileset>, int> m_tilesetToFirstGIDMap{"m_tilesetToFirstGIDMap", "TilesetManager"};

private:
	// The tiles that were found for the current map, by their numbers in it.
	mutable std::vector<engine::Def<const TiledTile>> m_foundTiles;
};
