#pragma once

#include "foundation/ids/FogGroupID.h"
#include "save/records/SaveRecord.h"

#include <string>
#include <vector>

// The stored form of dead land on a cell.
struct SaveData_DeathComponent {
	static constexpr int Format = 1;

	int m_deadLevel = 0;
	int m_HP_Target = 0;
	int m_maxHP = 0;
	int m_revivalPoints = 0;
	float m_revivalPointsMultiplier = 0;

	RECORD_OPERATIONS
};

// The stored form of one cell: its dead land, and the key that it waits for.
struct SaveData_Cell {
	static constexpr int Format = 2;

	// "3_14" for column 3, row 14.
	static std::string GetGuidForIndex(int x, int y);
	std::string GUID() const { return GetGuidForIndex(m_xIndex, m_yIndex); }

	int m_xIndex = 0;
	int m_yIndex = 0;
	bool m_exists_deathComponent = false;
	SaveData_DeathComponent m_deathSaveData;
	bool m_isKeyhole = false;
	bool m_isUnlocked = false;
	std::string m_keyedFogGroupIdName;
	std::string m_keyObjectPrefabName;

	RECORD_OPERATIONS
};

// The stored form of the fog: which group of fog still covers each cell.
struct SaveData_FogMap {
	static constexpr int Format = 1;

	// Both list the names column by column.
	std::vector<std::string> GetStringListOfFogMapIDs() const;
	void CreateFogMapFromIDList(const std::vector<std::string> &ids, int mapWidth, int mapHeight);

	// By column, then by row; empty when there is none.
	std::vector<std::vector<FogGroupID>> m_fogGroupIDMap;

	RECORD_OPERATIONS
};

// The stored form of a level's board without its objects, which the level stores itself.
struct SaveData_Board {
	static constexpr int Format = 1;

	std::vector<SaveData_Cell> m_cellsData;
	SaveData_FogMap m_fogMapData;

	RECORD_OPERATIONS
};
