#pragma once

#include <vector>

// One row of the table that gives actions, sleep and the price of waking by the stars of the camp. The rows rise with
// their thresholds, and each holds for the stars below its own.
struct SleepingTimeData {
	enum class WorkCapacityVariant { VeryLow, Low, Mid, High };
	enum class SleepingTimeVariant { Low, Mid, High };

	static constexpr const char *k_DataResourceFileName = "_Data_SleepingTime";

	// Load script 22.
	static void LoadData();
	// How many thresholds that many stars have reached.
	static int GetMasteryLevel(int starCount);
	// Beyond the last threshold the tier has 0 points.
	static void GetMasteryLevelDataFromStarCount(int starCount, int &masteryLevel, int &progressInTier,
												 int &pointsInTier);
	static const SleepingTimeData &GetDataAtLevel(int starCount);
	static int GetSleepingTimeAtStarCount(int starCount, SleepingTimeVariant variant);
	static int GetBaseWorkCapacityAtStarCount(int starCount, WorkCapacityVariant variant);
	static int GetBaseWorkCapacityAtMasteryLevel(int masteryLevel, WorkCapacityVariant variant);
	static int GetGemSkipCost(int starCount, WorkCapacityVariant variant);

	static std::vector<SleepingTimeData> _sleepingTimeData;

	int StarThreshold = 0;
	int VeryLowActionCount = 0;
	int LowActionCount = 0;
	int MidActionCount = 0;
	int HighActionCount = 0;
	int LowSleepingTime = 0;
	int MidSleepingTime = 0;
	int HighSleepingTime = 0;
	int VeryLowGemSkipCost = 0;
	int LowGemSkipCost = 0;
	int MidGemSkipCost = 0;
	int HighGemSkipCost = 0;
};
