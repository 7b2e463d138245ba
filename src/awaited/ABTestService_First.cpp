/*
 * Answers that the player is in no A/B test, whatever data is stored.
 */
#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/ABTestService.h"

bool ABTestService::IsInABTest() {
	return false;
}
