#pragma once

#include "engine/core/Ref.h"

class Level;

// How a visit to a level ends.
enum class EnumLevelEndStatus { SUCCESS = 1, LOSE, LEAVE, CAMP, RESTART };

// Counts what happened during one visit to a level, for the report at its end. Credits are counted, not their amounts.
struct LevelStats {
	void Reset() { *this = LevelStats(); }

	int mergeCount = 0;
	int movesCount = 0;
	int orderCount = 0;
	int comboCount = 0;
	int coinsEarned = 0;
	int gemsEarned = 0;
	int stonesEarned = 0;
	int lifeEarned = 0;
	int noOfTilesHealedByMerge = 0;
	int noOfTilesHealedByHearts = 0;
	int noOfTilesHealedByBoosts = 0;
	int noOfTilesHealedByAutomaticallyAtEnd = 0;
	bool allTilesHealed = false;
	int totalDeadLandLeft = 0;
	int totalSuperDeadLandLeft = 0;
	int totalHealAmountNeededForDeadTilesAtEnd = 0;
};

// Tells the makers how visits begin and end.
namespace LevelUtils {

extern LevelStats levelStats;
inline LevelStats &Stats() {
	return levelStats;
}

// Notes in the counters how much land of the board is still dead.
void CountDeadLand();
// These two report a visit's begin and end, and do nothing without a level. A visit to a home always ends as CAMP.
void StartLevel(engine::Ref<Level> level);
void EndLevel(engine::Ref<Level> level, EnumLevelEndStatus reason);

} // namespace LevelUtils
