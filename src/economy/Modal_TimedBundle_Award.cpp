/*
 * Answers the award with NotBuilt alone, without reading the bundle.
 */
#include "economy/Modal_TimedBundle.h"

#include "foundation/NotBuilt.h"

void Modal_TimedBundle::AwardPremiumBundleContents(Bundle) {
	NotBuilt("shops");
}
