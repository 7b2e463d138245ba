/*
 * Returns the caller's refresh time for energy, in seconds, unchanged.
 */
#include "analytics/ChaliceTestManager.h"

int ChaliceTestManager::GetChaliceRefreshDurationInSeconds(int defaultDuration) {
	return defaultDuration;
}
