#pragma once

// The game's feature flags and settings, read anew each time.
namespace BrightmarrowAppConfig {
float LOCKED_CHEST_TIER_CONST();
float LOCKED_CHEST_APPEARANCE_MULTIPLIER();
} // namespace BrightmarrowAppConfig
