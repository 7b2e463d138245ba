/*
 * Loads tilesets by name, keeps them for later maps, and finds the tile behind a number in the
 * current map. A tileset is built from its XML and then from its sheet, which may extend known
 * tiles or add new ones. For each map, CalibrateGIDsForCurrentLevel must set the first numbers
 * before GetTile is asked, since the same number can mean different tiles in different maps.
 */
#include "level/maps/TilesetManager.h"

#include "engine/core/Exception.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/maps/TiledTile.h"

#include <algorithm>
#include <utility>

using engine::Def;
using engine::ToText;

namespace {

// Numbers of tiles; a damaged map may name any.
constexpr int MAX_REMEMBERED = 10000;

const XmlDataItem &Needed(const XmlDataItem &parent, std::string_view tag) {
	Def<const XmlDataItem> element = parent.GetFirstElementWithName(tag);
	if (!element)
		throw engine::Exception("There is no element \"" + std::string(tag) + "\"");
	return *element;
}

} // namespace

// ---- One tileset ----

Def<TiledTileset> TiledTileset::Load(const std::string &tilesetResourceName) {
	std::string path = "Levels/" + tilesetResourceName;
	try {
		// Whatever the constructor throws ends here, so a broken tileset costs a map its tiles but
		// does not stop the map from loading.
		return MakeDef<TiledTileset>(LoadedXmlData(path), path, tilesetResourceName);
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Error trying to load TiledTileset file: \n" + tilesetResourceName);
		return nullptr;
	}
}

TiledTileset::TiledTileset(const LoadedXmlData &xml, std::string resourcePath, std::string id)
	: ID(std::move(id)), m_filePath(std::move(resourcePath)) {
	ParseXmlTilesetData(xml);
	CheckForAdditionalDataInSpreadsheets();
}

void TiledTileset::ParseXmlTilesetData(const LoadedXmlData &xml) {
	const XmlDataItem &tileset = Needed(xml.Data(), "tileset");
	const XmlDataItem &image = Needed(tileset, "image");
	int tileWidth = tileset.AttributeInt32("tilewidth");
	int tileHeight = tileset.AttributeInt32("tileheight");
	if (tileWidth < 1 || tileHeight < 1)
		throw engine::Exception("Its tiles have no size");
	// Whole tiles are counted: a picture 512 wide and 260 high with tiles of 64 by 64 has 4 * 8 =
	// 32 slots, and the last 4 pixels are ignored.
	NumTileSlots = (image.AttributeInt32("height") / tileHeight) * (image.AttributeInt32("width") / tileWidth);
	if (auto *tiles = tileset.DataItems.TryGetValue("tile"))
		for (auto &element : *tiles) {
			auto tile = std::make_shared<TiledTile>(*element);
			Tiles.Add(tile->ID, tile);
		}
}

void TiledTileset::CheckForAdditionalDataInSpreadsheets() {
	ExcelTextDatabase sheet({"_Data_Tiles_" + ID});
	for (const ExcelRow &row : sheet.Rows) {
		if (!row["Tile ID"].HasValue())
			continue;
		int id = row["Tile ID"].Int32();
		if (auto *tile = Tiles.TryGetValue(id))
			(*tile)->StorePropertiesFromSpreadsheetData(row);
		else
			Tiles.Add(id, std::make_shared<TiledTile>(row));
	}
}

Def<const TiledTile> TiledTileset::operator[](int localID) const {
	if (auto *tile = Tiles.TryGetValue(localID))
		return tile->get();
	Globals::ReportError("Trying to access tile ID [" + ToText(localID) + "] that doesn't exist in the tileset: " + ID +
						 k_missingTileHint);
	return nullptr;
}

// ---- All tilesets ----

TilesetManager &TilesetManager::Instance() {
	static TilesetManager instance;
	return instance;
}

Def<TiledTileset> TilesetManager::GetTileset(const std::string &resourceName) {
	if (auto *known = Tilesets.TryGetValue(resourceName))
		return *known;
	Def<TiledTileset> tileset = TiledTileset::Load(resourceName);
	// A failed load is not remembered, so the next request for that name tries again and reports
	// again.
	if (tileset)
		Tilesets.Add(resourceName, tileset);
	return tileset;
}

void TilesetManager::CalibrateGIDsForCurrentLevel(UberDictionary<Def<TiledTileset>, int> tilesetToFirstGIDMap) {
	m_tilesetToFirstGIDMap = std::move(tilesetToFirstGIDMap);
	// The remembered tiles belong to the numbering of the previous map and would be wrong under
	// the new one.
	m_foundTiles.clear();
}

Def<const TiledTile> TilesetManager::GetTile(int tileGID) const {
	// A negative number becomes a huge size_t and so fails the test of the size.
	if (size_t(tileGID) < m_foundTiles.size() && m_foundTiles[size_t(tileGID)])
		return m_foundTiles[size_t(tileGID)];
	for (auto &[name, tileset] : Tilesets) {
		const int *first = m_tilesetToFirstGIDMap.TryGetValue(tileset);
		// A tileset that the map doesn't use has no first number. One with first number 33 and 32
		// slots owns 33 to 64, so 40 is its tile 7.
		if (!first || tileGID < *first || tileGID - *first >= tileset->NumTileSlots)
			continue;
		if (auto *tile = tileset->Tiles.TryGetValue(tileGID - *first)) {
			// Larger numbers are searched for each time, so that one huge number can't make the
			// vector huge.
			if (tileGID < MAX_REMEMBERED) {
				m_foundTiles.resize(std::max(m_foundTiles.size(), size_t(tileGID) + 1));
				m_foundTiles[size_t(tileGID)] = tile->get();
			}
			return tile->get();
		}
	}
	Globals::ReportError("TilesetManager.GetTile() could not find a tile with the global ID: " + ToText(tileGID) +
						 " for the requested level.");
	return nullptr;
}
