#pragma once

#include "engine/core/Ref.h"

class MatchObjectDefinition;

// The menu of the kinds that the player has discovered.
namespace Menu_ItemsDiscovered {
void AddToNewDiscoveryList(engine::Def<MatchObjectDefinition> definition);
}
