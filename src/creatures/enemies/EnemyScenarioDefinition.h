#pragma once

#include "foundation/collections/UberDictionary.h"
#include "foundation/values/Ranges.h"

#include <string>

class ExcelRow;

// Which enemies come into a level, and when: a trickle that ends, and perhaps waves that never do.
class EnemyScenarioDefinition {
public:
	static constexpr const char *k_DataResourceFileName = "_Data_Enemy Scenarios";
	static inline UberDictionary<std::string, engine::Def<EnemyScenarioDefinition>> Scenarios{
		"Enemy Scenarios", "EnemyScenarioDefinition"};

	// Load script 11.
	static void LoadEnemyScenarioDefs();

	std::string ID;
	// Waves don't count toward these two.
	int TotalEnemiesAllowed = 0;
	float MaxConcurrentEnemies = 0;
	RangeI EnemyLevelsRange;
	RangeI SpawnAtOnceRange;
	// The trickle is spread over so long a share of the level's good time.
	RangeF SpawnTimerRange;
	bool HasOnslaughts = false;
	// The pause is a share of the level's good time as well, but a wave lasts for seconds.
	RangeF Onslaught_BetweenWaveTimeRange;
	RangeF Onslaught_WaveDurationTimeRange;
	RangeI Onslaught_NumEnemiesRange;
	float Onslaught_WaveEnemyAdditiveMutliplier = 0;

private:
	void LoadRow(const ExcelRow &row);
};
