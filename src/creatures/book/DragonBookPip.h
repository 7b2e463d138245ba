#pragma once

#include "engine/core/Ref.h"

class DrawnObject;

// The dragon book's button, and the number on it: how many kinds could be merged from the book right now.
namespace DragonBookPip {

bool ShouldDragonBookButtonBeVisible();
// This may bring the button, but never takes it away.
void TryUpdateDragonBookPIP(engine::Ref<DrawnObject> thingCreatedOrDestroyed);
void ForceUpdatePIPCount();

} // namespace DragonBookPip
