/*
 * Loads the sheet into one static list and answers from it what a number of stars is worth.
 * LoadData must run first, for on an empty list the row lookups throw. GetMasteryLevel turns stars
 * into a count of thresholds, GetDataAtLevel turns that into a row, and the other getters pick a
 * column by variant.
 */
#include "creatures/homes/SleepingTimeData.h"

#include "foundation/sheets/ExcelTextDatabase.h"

#include <algorithm>
#include <initializer_list>

std::vector<SleepingTimeData> SleepingTimeData::_sleepingTimeData;

namespace {

// The values stand in the order of their variants.
template <class Variant>
int Pick(Variant variant, std::initializer_list<int> values, int otherwise = 0) {
	// A negative variant becomes huge in the cast, so it too falls outside the list and gives the
	// fallback.
	return size_t(variant) < values.size() ? values.begin()[size_t(variant)] : otherwise;
}

int ActionsOf(const SleepingTimeData &row, SleepingTimeData::WorkCapacityVariant variant) {
	return Pick(variant, {row.VeryLowActionCount, row.LowActionCount, row.MidActionCount, row.HighActionCount});
}

} // namespace

void SleepingTimeData::LoadData() {
	// A second load thus replaces the rows and doesn't add to them.
	_sleepingTimeData.clear();
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &row : sheet.Rows)
		_sleepingTimeData.push_back({
			.StarThreshold = row["STAR AMOUNT"].Int32(),
			.VeryLowActionCount = row["VERY LOW ACTION COUNT"].Int32(),
			.LowActionCount = row["LOW ACTION COUNT"].Int32(),
			.MidActionCount = row["MID ACTION COUNT"].Int32(),
			.HighActionCount = row["HIGH ACTION COUNT"].Int32(),
			.LowSleepingTime = row["LOW SLEEP TIME"].Int32(),
			.MidSleepingTime = row["MID SLEEP TIME"].Int32(),
			.HighSleepingTime = row["HIGH SLEEP TIME"].Int32(),
			.VeryLowGemSkipCost = row["VERY LOW COST"].Int32(),
			.LowGemSkipCost = row["LOW COST"].Int32(),
			.MidGemSkipCost = row["MID COST"].Int32(),
			.HighGemSkipCost = row["HIGH COST"].Int32(),
		});
}

int SleepingTimeData::GetMasteryLevel(int starCount) {
	// A threshold counts as reached when the stars equal it. With thresholds 10, 25 and 50, 9
	// stars give 0, 10 give 1, 30 give 2 and 50 give 3. This relies on rising rows.
	auto above = std::ranges::find_if(_sleepingTimeData,
									  [=](const SleepingTimeData &row) { return row.StarThreshold > starCount; });
	return int(above - _sleepingTimeData.begin());
}

void SleepingTimeData::GetMasteryLevelDataFromStarCount(int starCount, int &masteryLevel, int &progressInTier,
														int &pointsInTier) {
	masteryLevel = GetMasteryLevel(starCount);
	auto next = size_t(masteryLevel);
	// With the same thresholds, 30 stars give level 2, 30 - 25 = 5 as progress and 50 - 25 = 25
	// points in the tier.
	int reached = next > 0 ? _sleepingTimeData[next - 1].StarThreshold : 0;
	progressInTier = starCount - reached;
	pointsInTier = next < _sleepingTimeData.size() ? _sleepingTimeData[next].StarThreshold - reached : 0;
}

const SleepingTimeData &SleepingTimeData::GetDataAtLevel(int starCount) {
	// Past the last threshold the level equals the number of rows, so it is held to the last row.
	return _sleepingTimeData.at(std::min(size_t(GetMasteryLevel(starCount)), _sleepingTimeData.size() - 1));
}

int SleepingTimeData::GetSleepingTimeAtStarCount(int starCount, SleepingTimeVariant variant) {
	const SleepingTimeData &row = GetDataAtLevel(starCount);
	return Pick(variant, {row.LowSleepingTime, row.MidSleepingTime, row.HighSleepingTime});
}

int SleepingTimeData::GetBaseWorkCapacityAtStarCount(int starCount, WorkCapacityVariant variant) {
	return ActionsOf(GetDataAtLevel(starCount), variant);
}

int SleepingTimeData::GetBaseWorkCapacityAtMasteryLevel(int masteryLevel, WorkCapacityVariant variant) {
	// Here the level isn't held to the last row: it must be below the number of rows, or at()
	// throws.
	return ActionsOf(_sleepingTimeData.at(size_t(masteryLevel)), variant);
}

int SleepingTimeData::GetGemSkipCost(int starCount, WorkCapacityVariant variant) {
	const SleepingTimeData &row = GetDataAtLevel(starCount);
	// An unknown variant costs the very low price, not the 0 that Pick gives by default.
	return Pick(variant, {row.VeryLowGemSkipCost, row.LowGemSkipCost, row.MidGemSkipCost, row.HighGemSkipCost},
				row.VeryLowGemSkipCost);
}
