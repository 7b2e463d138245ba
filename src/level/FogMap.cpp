/*
 * Keeps the fog group of each square and answers for squares off the grid as well: reading there
 * gives NONE, and writing does nothing. The constructor starts from the saved groups, if there are
 * any, and takes the rest from the map's starting layer.
 */
#include "level/FogMap.h"

#include "level/Component_FogArea.h"
#include "level/Level.h"
#include "level/TiledTile.h"
#include "save/SaveData_Board.h"
#include "save/SaveData_Level.h"

FogMap::FogMap(const MapData::Grid &startingFogLayer, const MapData::Grid &groundLayer, engine::Ref<Level> levelOwner,
	const std::vector<std::vector<bool>> &cellsThatHadSaveDataWithLastLoad)
	: m_levelOwner(levelOwner) {
	if (auto saved = SaveData_Level::CurrentLoadedData; saved && saved->m_boardData)
		m_fogMap = saved->m_boardData->m_fogMapData.m_fogGroupIDMap;
	m_fogMap.resize(startingFogLayer.size());
	for (size_t x = 0; x < startingFogLayer.size(); x++) {
		// Squares from the save keep their group, even NONE, or fog that was uncovered would come
		// back. If 10 rows of 12 were saved, only rows 10 and 11 are read from the layer.
		size_t known = m_fogMap[x].size();
		m_fogMap[x].resize(startingFogLayer[x].size());
		for (size_t y = known; y < startingFogLayer[x].size(); y++)
			if (engine::Def<const TiledTile> tile = startingFogLayer[x][y])
				m_fogMap[x][y] = tile->FogGroup;
	}
}

void FogMap::FinishInitialization() {}

void FogMap::SetVisibilityOfFogUI() {}

engine::Ref<Component_FogArea> FogMap::GetFogAreaAt(int x, int y) const {
	return FogAreas[GetFogGroupId(x, y)];
}

bool FogMap::VerifyIndex(int x, int y) const {
	// The column must be known to exist before its own height is read.
	return x >= 0 && y >= 0 && size_t(x) < m_fogMap.size() && size_t(y) < m_fogMap[size_t(x)].size();
}

FogGroupID FogMap::GetFogGroupId(int x, int y) const {
	return VerifyIndex(x, y) ? m_fogMap[size_t(x)][size_t(y)] : FogGroupID::NONE;
}

void FogMap::Set(int x, int y, FogGroupID group) {
	if (VerifyIndex(x, y))
		m_fogMap[size_t(x)][size_t(y)] = group;
}

SaveData_FogMap FogMap::GetSaveDataObject() const {
	return {m_fogMap};
}
