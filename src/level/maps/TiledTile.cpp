/*
 * Builds a tile from its element in a tileset's XML, from a row of the tileset's sheet, or from
 * both. With both, the XML is read first and the row then adds to the same tile. A row can also
 * register a dead level with Component_FilledWithDeath.
 */
#include "level/maps/TiledTile.h"

#include "engine/core/Exception.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "level/land/Component_FilledWithDeath.h"

TiledTile::TiledTile(const XmlDataItem &tileElement) : ID(tileElement.AttributeInt32("id")) {
	auto properties = tileElement.GetFirstElementWithName("properties");
	// This ends the loading of the whole tileset, for TiledTileset::Load catches it and returns
	// none.
	if (!properties)
		throw engine::Exception("Tile " + engine::ToText(ID) + " has no properties");
	if (auto *list = properties->DataItems.TryGetValue("property"))
		for (auto &property : *list)
			StorePropertyFromXML(property->Attribute("name"), property->Attribute("value"));
}

TiledTile::TiledTile(const ExcelRow &row) {
	StorePropertiesFromSpreadsheetData(row);
}

// IsFiller and cameraStart count by being present, whatever their value. Fog and KeyObject share
// one field, so the later one wins.
void TiledTile::StorePropertyFromXML(std::string_view name, std::string_view value) {
	if (name == "prefab")
		_prefabRef = PrefabRef(std::string(value));
	else if (name == "IsFiller")
		IsFiller = true;
	else if (name == "cameraStart")
		IsStartingCameraLocation = true;
	else if (name == "Fog" || name == "KeyObject")
		FogGroup = Globals::GetEnumValue<FogGroupID>(value);
	else if (name != "event")
		Globals::ReportError("Unhandled property in TMX tile: " + std::string(name));
}

void TiledTile::StorePropertiesFromSpreadsheetData(const ExcelRow &row) {
	// A tile made from a row alone still has -1 here.
	if (ID == -1)
		ID = row["Tile ID"].Int32();
	if (row.HasColumn("Prefab") && row["Prefab"].HasValue()) {
		if (!PrefabName().empty())
			Globals::ReportError(
				"Prefab data set in both tileset XML and Spreadsheet data. It should only be set in one. "
				"Prefab: " +
				PrefabName());
		// The sheet's prefab replaces the one from the XML, even after the report.
		_prefabRef = PrefabRef(row["Prefab"].String());
	}
	if (!row.HasColumn("Dead Level"))
		return;
	DeadLevelValue = row["Dead Level"].Int32();
	if (DeadLevelValue >= 1)
		Component_FilledWithDeath::AddDeadLevel(DeadLevelValue, row["Dead HP"].Int32(), row["Dead Saturation"].Float(),
												row["Dead Brightness"].Float(), row["Revival Score"].Int32());
}
