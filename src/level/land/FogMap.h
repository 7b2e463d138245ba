#pragma once

#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/FogGroupID.h"
#include "level/goals/GameActionTypeID.h"
#include "level/maps/MapData.h"

#include <vector>

class Component_FogArea;
class DrawnObject;
class Goal;
class Level;
struct SaveData_FogMap;

// Which squares of the level lie under fog, and in which group. Squares of one group are uncovered together.
class FogMap {
public:
	// The most clouds that move when a level starts.
	static constexpr int k_maxFogToAnimate = 30;

	// Takes the fog from the level's save, or from its map when there is none.
	FogMap(const MapData::Grid &startingFogLayer, const MapData::Grid &groundLayer, engine::Ref<Level> levelOwner,
		   const std::vector<std::vector<bool>> &cellsThatHadSaveDataWithLastLoad);
	// Makes the clouds, and the areas that they belong to.
	void FinishInitialization();
	// Shows the markers of areas that built land touches, and opens those whose key was found before the level was
	// saved. The board must stand.
	void SetVisibilityOfFogUI();

	// A place beside the grid is clear, after a report.
	bool FoggedAt(int x, int y) const { return GetFogGroupId(x, y) != FogGroupID::NONE; }
	bool IsClearAt(int x, int y) const { return !FoggedAt(x, y); }
	FogGroupID GetFogGroupId(int x, int y) const;
	void Set(int x, int y, FogGroupID group);
	engine::Ref<Component_FogArea> GetFogAreaAt(int x, int y) const;
	GameActionTypeID GetFogGoalId(FogGroupID group) const;
	engine::Ref<Component_FogArea> GetPremiumFogArea() const { return GetAreaOf(GameActionTypeID::PremiumLand); }
	engine::Ref<Component_FogArea> GetPremiumFogArea2() const { return GetAreaOf(GameActionTypeID::PremiumLand2); }
	engine::Ref<Component_FogArea> GetPremiumFogArea3() const { return GetAreaOf(GameActionTypeID::PremiumLand3); }
	SaveData_FogMap GetSaveDataObject() const;

	UberDictionary<FogGroupID, engine::Ref<Component_FogArea>> FogAreas{"FogAreas", "FogMap"};
	engine::Ref<Level> m_levelOwner;
	int m_totalFog = 0;

private:
	void VerifyLoadedFogMapData_RemoveOutdatedFog(const MapData::Grid &fogLayer);
	void VerifyLoadedFogMapData_AddNewFog(const MapData::Grid &fogLayer, const MapData::Grid &groundLayer,
										  const std::vector<std::vector<bool>> &savedCells);
	void ClearGroupsWithoutGoal();
	engine::Def<Goal> GoalOf(FogGroupID group) const;

	bool VerifyIndex(int x, int y) const;
	engine::Ref<Component_FogArea> GetAreaOf(GameActionTypeID goalType) const;
	void CreateAllFog();
	void CreateFogObjectAtIndex(int x, int y, bool moves);
	void AddToFogAreas(FogGroupID group, engine::Ref<DrawnObject> tile);
	void LockInAllFogAreaPositions();

	// The fog of each square, by column and then by row.
	std::vector<std::vector<FogGroupID>> m_fogMap;
};
