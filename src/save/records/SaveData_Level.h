#pragma once

#include "save/records/SaveData_Board.h"
#include "save/records/SaveData_Camera.h"
#include "save/records/SaveData_DrawnObject.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// How far the player has come with one goal of a level.
struct SaveData_Goal {
	static constexpr int Format = 2;

	std::string m_localID;
	int m_timesDoneSoFar = 0;
	bool m_completed = false;
	bool m_everViewed = false;

	RECORD_OPERATIONS
};

// A level as it was left, the camp included.
struct SaveData_Level : ISaveFile {
	static constexpr int Format = 8;

	// The save of the level that is loading, or none when it has no save.
	static std::shared_ptr<SaveData_Level> CurrentLoadedData;
	static void DisposeLoadedData();
	// Reads an old file only as far as the map's version, which is -1 when the file holds none.
	static int ReadOnlyToMapVersion(HwBinaryReader &reader);

	int m_currentPoints = 0;
	std::optional<SaveData_Board> m_boardData;
	std::vector<std::shared_ptr<SaveData_DrawnObject>> m_drawnObjectsData;
	std::optional<SaveData_Camera> m_cameraData;
	std::vector<SaveData_Goal> m_goals;
	std::optional<SaveData_Timer> m_playTimeData;
	bool m_enemyDirector_exists = false;
	std::optional<SaveData_EnemyDirector> m_enemyDirector;
	bool m_rewardsSavedToFile = false;
	int m_mapVersion = -1;
	bool m_levelComplete = false;
	float m_timeRemaining = 0;
	int m_numTimePurchases = 0;
	std::string m_assetMapVersion;
	bool m_victoryChestCollected = false;

	RECORD_OPERATIONS

private:
	void ReadGoals(HwBinaryReader &reader);
};

// Whether a level's document holds objects.
namespace SyncData_Level {
bool HasData(const HwSyncObject &document);
}

// Takes the map's version out of an old level file, without reading the objects behind it.
struct SaveData_LevelVersion : ISaveFile {
	int version = 0;

	RECORD_OPERATIONS
};

// What the player has achieved in a level over all visits. It outlives the level's own save.
struct SaveData_LevelStats : ISaveFile {
	static constexpr int Format = 4;

	int m_timesWon = 0;
	int m_timesLost = 0;
	int m_maxStarsAchieved = 0;
	int m_highScore = 0;
	float m_bestTime = 0;
	int m_timesWonSinceLastReward = 0;
	int m_numProgressRewardsCollected = 0;
	int m_timesExitedWithoutEnd = 0;

	RECORD_OPERATIONS
};

// What others ask of the camp while the player is elsewhere.
struct SaveData_HomeStats : ISaveFile {
	static constexpr int Format = 2;

	int m_dragonPower = 0;
	int m_unhealedLand = 0;
	int m_healedLand = 0;
	int m_fogTilesLeft = 0;
	int m_runningScore = 0;
	std::string m_bestDragon1;
	std::string m_bestDragon2;
	std::string m_bestDragon3;
	int m_starsEarned = 0;
	int m_homeSleepDiscount = 1;
	std::string m_bestHomeId = "MonsterHouse_1";

	RECORD_OPERATIONS
};
