#pragma once

#include "app/foundation/UberDictionary.h"
#include "level/FogGroupID.h"
#include "level/MapData.h"

#include <vector>

class Component_FogArea;
class Level;
struct SaveData_FogMap;

// Which squares of the level lie under fog, and in which group. Squares of one group are uncovered together.
class FogMap {
public:
	FogMap(const MapData::Grid &startingFogLayer, const MapData::Grid &groundLayer, engine::Ref<Level> levelOwner,
		const std::vector<std::vector<bool>> &cellsThatHadSaveDataWithLastLoad);
	void FinishInitialization() {}
	void SetVisibilityOfFogUI() {}

	// Off the grid all is clear.
	bool FoggedAt(int x, int y) const { return GetFogGroupId(x, y) != FogGroupID::NONE; }
	bool IsClearAt(int x, int y) const { return !FoggedAt(x, y); }
	FogGroupID GetFogGroupId(int x, int y) const;
	void Set(int x, int y, FogGroupID group);
	SaveData_FogMap GetSaveDataObject() const;

	UberDictionary<FogGroupID, engine::Ref<Component_FogArea>> FogAreas{"FogAreas", "FogMap"};

private:
	bool VerifyIndex(int x, int y) const;

	// By column.
	std::vector<std::vector<FogGroupID>> m_fogMap;
};
