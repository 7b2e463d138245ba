#pragma once

#include "engine/core/Ref.h"

class MatchObjectDefinition;

// Gives the player a new object of that kind, whose first tap costs nothing. It jumps in at the middle of the screen,
// or into an orb on a full board; while the camp isn't at hand it waits with the rewards. Call this inside a handover.
void DeliverToCamp(engine::Def<MatchObjectDefinition> kind);
