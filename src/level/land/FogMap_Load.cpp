// The fog of a level is taken from its map and its save.
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/land/CloudDungeon.h"
#include "level/land/FogMap.h"
#include "level/maps/TiledTile.h"
#include "save/records/SaveData_Board.h"
#include "save/records/SaveData_Level.h"

#include <set>

using engine::Ref;

namespace {

// Columns may differ in length or be missing. Whatever lies outside the layer counts as free of
// fog, as does a square without a tile.
FogGroupID GroupIn(const MapData::Grid &layer, size_t x, size_t y) {
	if (x >= layer.size() || y >= layer[x].size() || !layer[x][y])
		return FogGroupID::NONE;
	return layer[x][y]->FogGroup;
}

} // namespace

FogMap::FogMap(const MapData::Grid &startingFogLayer, const MapData::Grid &groundLayer, Ref<Level> levelOwner,
			   const std::vector<std::vector<bool>> &cellsThatHadSaveDataWithLastLoad)
	: m_levelOwner(levelOwner) {
	size_t width = startingFogLayer.size();
	size_t height = width ? startingFogLayer.front().size() : 0;
	auto saved = SaveData_Level::CurrentLoadedData;
	if (saved && saved->m_boardData)
		m_fogMap = saved->m_boardData->m_fogMapData.m_fogGroupIDMap;

	// Must be read before the resize, after which the size tells only how wide the map is.
	bool restored = !m_fogMap.empty();
	// The map of a later version may be larger. What is new there are squares that the save does not know.
	m_fogMap.resize(width);
	// Only added squares get NONE, and saved ones keep their group. Squares of the save beyond the
	// map's present size are cut off.
	for (auto &column : m_fogMap)
		column.resize(height, FogGroupID::NONE);
	if (restored) {
		// Removal goes first: it starts the count of fog with what is left of the save, and the
		// next step adds to that count and looks for groups that are still there.
		VerifyLoadedFogMapData_RemoveOutdatedFog(startingFogLayer);
		VerifyLoadedFogMapData_AddNewFog(startingFogLayer, groundLayer, cellsThatHadSaveDataWithLastLoad);
	} else {
		for (size_t x = 0; x < width; x++)
			for (size_t y = 0; y < height; y++)
				m_fogMap[x][y] = GroupIn(startingFogLayer, x, y);
		m_totalFog = int(width * height);
	}
	ClearGroupsWithoutGoal();
}

void FogMap::VerifyLoadedFogMapData_RemoveOutdatedFog(const MapData::Grid &fogLayer) {
	for (size_t x = 0; x < m_fogMap.size(); x++) {
		for (size_t y = 0; y < m_fogMap[x].size(); y++) {
			// The map only decides here whether a square may have fog at all. A saved group that
			// differs from the map's stays, and a square that the player has cleared stays clear.
			if (GroupIn(fogLayer, x, y) == FogGroupID::NONE)
				m_fogMap[x][y] = FogGroupID::NONE;
			else if (m_fogMap[x][y] != FogGroupID::NONE)
				m_totalFog++;
		}
	}
}

// For squares that the save does not know. Without ground, fog comes back only as part of a group that is still there.
void FogMap::VerifyLoadedFogMapData_AddNewFog(const MapData::Grid &fogLayer, const MapData::Grid &groundLayer,
											  const std::vector<std::vector<bool>> &savedCells) {
	// Stays empty during the first visit, which doesn't consult it, and is filled between the two.
	std::set<FogGroupID> present;
	auto visit = [&](bool withGround) {
		for (size_t x = 0; x < m_fogMap.size(); x++) {
			for (size_t y = 0; y < m_fogMap[x].size(); y++) {
				bool hasGround = x < groundLayer.size() && y < groundLayer[x].size() && groundLayer[x][y];
				bool isSaved = x < savedCells.size() && y < savedCells[x].size() && savedCells[x][y];
				FogGroupID group = GroupIn(fogLayer, x, y);
				FogGroupID &now = m_fogMap[x][y];
				// Squares known to the save are left alone, so that fog lifted by the player
				// doesn't return. Each visit handles only its own kind of square, with or without
				// ground.
				if (isSaved || hasGround != withGround || group == now)
					continue;
				// NONE needs its own test, because clear squares put it into the set as well.
				if (!withGround && (group == FogGroupID::NONE || !present.contains(group)))
					continue;
				if (group != FogGroupID::NONE && (withGround || now == FogGroupID::NONE))
					m_totalFog++;
				now = group;
			}
		}
	};
	// Ground goes first, since its new fog can bring a group back. If a new square with ground
	// gets group A, a new one without ground whose map names A gets it in the second visit.
	visit(true);
	for (const auto &column : m_fogMap)
		present.insert(column.begin(), column.end());
	visit(false);
}

// Nothing could ever open them.
void FogMap::ClearGroupsWithoutGoal() {
	// Without the level's data GoalOf finds no goal for any group, and the loop would wipe out all
	// fog but that of the cloud dungeon.
	if (!m_levelOwner || !m_levelOwner->Data)
		return;
	std::set<FogGroupID> reported;
	for (auto &column : m_fogMap) {
		for (FogGroupID &group : column) {
			if (group == FogGroupID::NONE || CloudDungeon::IsCloudDungeonFogId(group) || GoalOf(group))
				continue;
			// The insertion succeeds only the first time, so a group of twenty squares is reported
			// once, though each square is cleared.
			if (reported.insert(group).second)
				Globals::ReportError("No goal opens the fog group " + engine::ToText(group) + " of level " +
									 m_levelOwner->ID);
			group = FogGroupID::NONE;
		}
	}
}
