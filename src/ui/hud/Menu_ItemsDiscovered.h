#pragma once

#include "engine/core/Ref.h"

class DrawnObject;
class MatchObjectDefinition;

// The menu of the kinds that the player has discovered.
namespace Menu_ItemsDiscovered {
void AddToNewDiscoveryList(engine::Def<MatchObjectDefinition> definition);
// The first one of its kind: the player learns of it.
void TryItemDiscovered(engine::Ref<DrawnObject> object);
}
