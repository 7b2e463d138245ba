#include "framework/BrightmarrowAppConfig.h"

namespace BrightmarrowAppConfig {

float LOCKED_CHEST_TIER_CONST() {
	return 2;
}

float LOCKED_CHEST_APPEARANCE_MULTIPLIER() {
	return 1;
}

} // namespace BrightmarrowAppConfig
