#pragma once

#include "engine/core/Ref.h"

class MatchObjectDefinition;

// One gift or offer may put so many things on the board. A larger number was mistyped, and would stop the game for
// minutes, so whatever holds one is refused as a whole.
inline constexpr int MOST_THINGS_AT_ONCE = 500;

// Gives the player a new object of that kind, whose first tap costs nothing. It jumps in at the middle of the screen,
// or into an orb on a full board; while the camp isn't at hand it waits with the rewards. Call this inside a handover.
void DeliverToCamp(engine::Def<MatchObjectDefinition> kind);
