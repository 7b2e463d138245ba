#pragma once

#include "engine/core/Ref.h"

#include <vector>

class MatchObjectDefinition;

// One gift or offer may put so many things on the board. A larger number was mistyped, and would stop the game, so
// whatever holds one is refused as a whole.
inline constexpr int MOST_THINGS_AT_ONCE = 5000;

// Gives the player a new object of each of these kinds, whose first tap costs nothing. They jump in at the middle of
// the screen, or into an orb on a full board; while the camp isn't at hand they wait with the rewards. Call this inside
// a handover.
void DeliverToCamp(const std::vector<engine::Def<MatchObjectDefinition>> &kinds);
