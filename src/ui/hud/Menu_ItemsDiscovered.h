#pragma once

#include "engine/core/Ref.h"

#include <vector>

class DrawnObject;
class MatchObjectDefinition;

// The menu of the kinds that the player has discovered.
namespace Menu_ItemsDiscovered {
// Whose discovery has not been looked at yet.
extern std::vector<engine::Def<MatchObjectDefinition>> NewDiscoveryList;
void AddToNewDiscoveryList(engine::Def<MatchObjectDefinition> definition);
// The first one of its kind: the player learns of it.
void TryItemDiscovered(engine::Ref<DrawnObject> object);
} // namespace Menu_ItemsDiscovered
