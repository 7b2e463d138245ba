#pragma once

// What has happened in this visit to a level; the report at its end says it.
struct LevelStats {
	int mergeCount = 0;
	int movesCount = 0;
	int orderCount = 0;
	int comboCount = 0;
	// Credits, whatever their amount.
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

	void Reset() { *this = LevelStats(); }
};

namespace LevelUtils {
inline LevelStats levelStats;
} // namespace LevelUtils
