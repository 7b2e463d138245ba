#pragma once

#include "engine/core/Ref.h"

class MatchObjectDefinition;
class OnTapBehaviorDefinition;

// The place where an A/B test may make the loot of chests richer. Every kind passes through it when its row is read.
namespace EnhancedChestValueAB {

inline constexpr bool IS_FEATURE_ON_FOR_TESTING = false;

// No such test is running, so the kind and its tap stay as they are.
inline void TryToEnhanceLootFor(engine::Def<MatchObjectDefinition> matchObjectDefinition,
								engine::Def<OnTapBehaviorDefinition> tapBehaviorDefinition) {}

} // namespace EnhancedChestValueAB
