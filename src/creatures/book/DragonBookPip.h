#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

class DrawnObject;

// The number on the dragon book's button: how many merges wait in it.
namespace DragonBookPip {
inline void TryUpdateDragonBookPIP(engine::Ref<DrawnObject> thingCreatedOrDestroyed) {
	NotBuilt("dragons");
}
} // namespace DragonBookPip
