#pragma once

#include "foundation/assets/PrefabRef.h"
#include "foundation/ids/FogGroupID.h"

#include <string>
#include <string_view>

class ExcelRow;
class XmlDataItem;

// One tile of a tileset, and what it means on the board.
class TiledTile {
public:
	explicit TiledTile(const XmlDataItem &tileElement);
	explicit TiledTile(const ExcelRow &row);
	void StorePropertyFromXML(std::string_view name, std::string_view value);
	void StorePropertiesFromSpreadsheetData(const ExcelRow &row);

	// The template of the object that stands there, or empty.
	const std::string &PrefabName() const { return _prefabRef.Name(); }

	int ID = -1;
	// Whether this is one of the further squares of a large object.
	bool IsFiller = false;
	PrefabRef _prefabRef;
	int DeadLevelValue = 0;
	FogGroupID FogGroup = FogGroupID::NONE;
	bool IsStartingCameraLocation = false;
};
