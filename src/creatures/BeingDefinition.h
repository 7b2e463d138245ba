#pragma once

#include "board/kinds/MatchObjectDefinition.h"

// A kind of creature: a dragon or an enemy. Each fills the speeds from its own sheet.
class BeingDefinition : public MatchObjectDefinition {
public:
	static constexpr float k_WanderSpeedFactor = 0.65f;

	// Speeds are in world units per second.
	float WalkSpeed = 0;
	float FastSpeed = 0;
	float CarrySpeed = 0;
	int InteractionRange = 0;
};
