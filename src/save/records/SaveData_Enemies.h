/*
 * Holds the state of a level's enemy spawning between visits: the two state machines, their
 * counters and their timers. A nexus is stored apart from the director, as part of a board object.
 */
#pragma once

#include "engine/text/EnumNames.h"
#include "save/records/SaveData_Timer.h"

#include <optional>
#include <string>

// Saves hold both the numbers and the names of these values. Add new ones at the end and keep the
// old names; InSpawnZone has to remain 1.
enum class EnemyDirectorSpawnStateID { LeadInToSpawnZone, InSpawnZone, FinishedNormalSpawns };
// Repeats the enumerators for the conversion to and from text, so a new one belongs in both lists.
ENUM_NAMES(EnemyDirectorSpawnStateID, LeadInToSpawnZone, InSpawnZone, FinishedNormalSpawns)

enum class OnslaughtStateID { NoOnslaughts, BetweenWaves, Wave };
ENUM_NAMES(OnslaughtStateID, NoOnslaughts, BetweenWaves, Wave)

// The stored form of a level's enemy director.
struct SaveData_EnemyDirector {
	static constexpr int Format = 1;

	EnemyDirectorSpawnStateID m_spawnState = EnemyDirectorSpawnStateID::LeadInToSpawnZone;
	OnslaughtStateID m_onslaughtState = OnslaughtStateID::NoOnslaughts;
	float m_normalSpawnIntervalSeconds = 0;
	int m_numToSpawnThisInterval = 0;
	int m_totalSpawned_Normal = 0;
	int m_numSpawned_thisOnslaught = 0;
	int m_numSpawnedThisInterval = 0;
	int m_onslaughtWave = 0;
	int m_numToSpawnThisOnslaught = 0;
	// This range and the timers below may be empty, which differs from one that holds zeros.
	std::optional<SaveData_RangeF> m_onslaughtTimeRange;
	std::optional<SaveData_Timer> m_spawnTimer;
	std::optional<SaveData_Timer> m_onslaughtTimer;
	std::optional<SaveData_Timer> m_onslaughtRapidSpawnTimer;
	int m_initialSpawnPointItemLevelTotal = 0;

	RECORD_OPERATIONS
};

// The stored form of a place where an enemy will appear.
struct SaveData_EnemyNexus {
	static constexpr int Format = 1;

	std::string m_enemyPrefabName;
	bool m_spawned = false;

	RECORD_OPERATIONS
};
