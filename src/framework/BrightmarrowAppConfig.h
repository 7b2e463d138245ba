#pragma once

// The game's feature flags and settings, read anew each time.
namespace BrightmarrowAppConfig {
float LOCKED_CHEST_TIER_CONST();
float LOCKED_CHEST_APPEARANCE_MULTIPLIER();
float LOCKED_CHEST_FREQUENCY_MULTIPLIER();
float CHEST_PRICE_MULTIPLIER();
int NEST_DROP_TEST_VARIANT();
bool MANUAL_WAKE_SLEEP_ENABLED();
} // namespace BrightmarrowAppConfig
