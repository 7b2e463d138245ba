/*
 * Saves the cells of a board and its fog map. Cells and their death data go through lists of
 * fields, whereas the fog map has its own four operations: its bytes are a width, a height and one
 * flat list of names, and its document nests a column of names under each x. Both forms run
 * through x outside and y inside, and the two directions must agree on that.
 */
#include "save/records/SaveData_Board.h"

#include "engine/core/Exception.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "save/records/RecordFields.h"

// All of these are read from version 1 on. A field added later needs its own `since`, or older
// bytes would be read out of step.
void SaveData_DeathComponent::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_deadLevel);
	f(1, m_HP_Target);
	f(2, m_maxHP);
	f(3, m_revivalPoints);
	f(4, m_revivalPointsMultiplier);
}
RECORD_FROM_FIELDS(SaveData_DeathComponent)

std::string SaveData_Cell::GetGuidForIndex(int x, int y) {
	// The separator keeps places apart: 1, 23 gives "1_23" and 12, 3 gives "12_3".
	return engine::ToText(x) + "_" + engine::ToText(y);
}

void SaveData_Cell::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_xIndex);
	f(1, m_yIndex);
	f.HasFilled(m_exists_deathComponent, 2, m_deathSaveData);
	// Of the rest, bytes hold only what a keyhole needs.
	f(3, m_isKeyhole, 2);
	if (f.IsDocument() || m_isKeyhole) {
		f(4, m_isUnlocked, 2);
		f.TextOrNull(5, m_keyedFogGroupIdName, 2);
		f.TextOrNull(6, m_keyObjectPrefabName, 2);
	}
}
RECORD_FROM_FIELDS(SaveData_Cell)

std::vector<std::string> SaveData_FogMap::GetStringListOfFogMapIDs() const {
	std::vector<std::string> ids;
	for (const std::vector<FogGroupID> &column : m_fogGroupIDMap)
		for (FogGroupID id : column)
			ids.push_back(engine::ToText(id));
	return ids;
}

void SaveData_FogMap::CreateFogMapFromIDList(const std::vector<std::string> &ids, int mapWidth, int mapHeight) {
	m_fogGroupIDMap.clear();
	// The loops below take names without looking for the end, so the size is checked first, in 64
	// bits because 100000 x 100000 overflows an int. Names left over are ignored.
	if (mapWidth < 0 || mapHeight < 0 || int64_t(mapWidth) * mapHeight > int64_t(ids.size()))
		throw engine::Exception(
			engine::Format("{0} names are no fog map of {1} x {2}", int(ids.size()), mapWidth, mapHeight));
	// A height of 0 passes the check with any width, and a damaged width could then make millions
	// of empty columns.
	if (mapHeight == 0)
		return;
	auto id = ids.begin();
	for (int x = 0; x < mapWidth; x++) {
		std::vector<FogGroupID> &column = m_fogGroupIDMap.emplace_back();
		for (int y = 0; y < mapHeight; y++)
			column.push_back(Globals::GetEnumValue<FogGroupID>(*id++));
	}
}

void SaveData_FogMap::Write(HwBinaryWriter &writer) const {
	if (m_fogGroupIDMap.empty())
		throw engine::Exception("A fog map without columns can't be saved");
	size_t height = m_fogGroupIDMap[0].size();
	// Reading splits the names by width and height alone. Columns of 2 and 4 names would come back
	// as 2 x 2, with the second cut short.
	for (const std::vector<FogGroupID> &column : m_fogGroupIDMap)
		if (column.size() != height)
			throw engine::Exception("The columns of a fog map differ in length");
	writer.Int32(Format);
	writer.Int32(int(m_fogGroupIDMap.size()));
	writer.Int32(int(height));
	WriteList(writer, GetStringListOfFogMapIDs());
}

void SaveData_FogMap::Read(HwBinaryReader &reader) {
	if (reader.Int32() < 1)
		return;
	int width = reader.Int32();
	int height = reader.Int32();
	CreateFogMapFromIDList(ReadList(reader), width, height);
}

HwSyncObject SaveData_FogMap::Export() const {
	HwSyncObject document;
	if (m_fogGroupIDMap.empty())
		return document;
	HwSyncObject map;
	for (int x = 0; x < int(m_fogGroupIDMap.size()); x++) {
		HwSyncObject column;
		column.Reserve(int(m_fogGroupIDMap[size_t(x)].size()));
		for (int y = 0; y < int(m_fogGroupIDMap[size_t(x)].size()); y++)
			column.SetValue(y, engine::ToText(m_fogGroupIDMap[size_t(x)][size_t(y)]));
		map.SetValue(x, std::move(column));
	}
	document.SetValue(0, std::move(map));
	return document;
}

void SaveData_FogMap::Import(const HwSyncObject &document) {
	m_fogGroupIDMap.clear();
	HwSyncObject map = document.GetSyncObjectReference(0);
	for (int x = 0; x < map.GetCount(); x++) {
		HwSyncObject names = map.GetSyncObjectReference(x);
		std::vector<FogGroupID> &column = m_fogGroupIDMap.emplace_back();
		for (int y = 0; y < names.GetCount(); y++) {
			std::string name = names.GetString(y);
			std::optional<FogGroupID> id = engine::ParseEnum<FogGroupID>(name);
			if (!id)
				Globals::ReportError(engine::Format("Failed to import FogGroupID[{0}][{1}] : {2}", x, y, name));
			// An unknown name still takes up its place, as NONE, so that the names after it keep
			// their y.
			column.push_back(id.value_or(FogGroupID::NONE));
		}
	}
}

void SaveData_Board::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f.Keyed(0, m_cellsData, [](const SaveData_Cell &cell) { return cell.GUID(); });
	f(1, m_fogMapData);
}
RECORD_FROM_FIELDS(SaveData_Board)
