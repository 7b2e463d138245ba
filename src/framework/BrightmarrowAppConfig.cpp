#include "framework/BrightmarrowAppConfig.h"

namespace BrightmarrowAppConfig {

float LOCKED_CHEST_TIER_CONST() {
	return 2;
}

float LOCKED_CHEST_APPEARANCE_MULTIPLIER() {
	return 1;
}

float LOCKED_CHEST_FREQUENCY_MULTIPLIER() {
	return 1;
}

float CHEST_PRICE_MULTIPLIER() {
	return 1;
}

int NEST_DROP_TEST_VARIANT() {
	return 0;
}

bool MANUAL_WAKE_SLEEP_ENABLED() {
	return false;
}

} // namespace BrightmarrowAppConfig
