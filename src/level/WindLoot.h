#pragma once

#include "engine/core/Ref.h"
#include "foundation/values/Ranges.h"
#include "foundation/values/Timer.h"

class ExcelRow;
class LootTable;

// Loot that the wind carries over a level, in waves with pauses between them. It belongs to the level's row, and so a
// visit begins in the phase in which the last one ended.
class WindLoot {
public:
	// While all dragons of the camp sleep, this is the pause between two waves.
	static inline const RangeF s_campAllAsleepWaveTimerRange{6, 120};

	explicit WindLoot(const ExcelRow &row);
	void InitForNewLevel();
	void Update();
	// The last dragon has gone to bed, which may cut a pause short.
	void AllCampMonstersAsleep();

private:
	void ResetSpawnCountForNewWave();
	void SpawnAWindLootItem();
	void DecrementSpawnCount();
	void CheckForCampSnoozeTime();

	engine::Def<LootTable> m_loot;
	// How far a thing flies in a second, in units of the world.
	RangeF m_speed_Range;
	RangeF m_secondDelayBetweenSpawns_Range;
	RangeI m_countPerWave_Range;
	RangeF m_secondDelayBetweenWaves_Range;
	int m_spawnsLeftThisWave = 0;
	Timer m_spawnTimer;
	Timer m_waveTimer;
	bool m_inWaveDelay = false;
};
