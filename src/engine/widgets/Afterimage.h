#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

// Lets what an object of the interface shows right now fade away, though the object itself goes at once. What is left
// is only a picture: nothing of it can be touched, found or counted, and whatever comes in its place lies over it.
void LeaveAfterimage(Ref<SceneObject> object, float seconds = 0.15f);

} // namespace engine
