#pragma once

// For scripted players, who look what the screen offers before they tap. Names are those of `support/Touches.h`.

#include "engine/core/SceneObject.h"

#include <string_view>
#include <vector>

// All shown objects of that name.
std::vector<engine::Ref<engine::SceneObject>> ShownAs(std::string_view name);
// Whether its middle is on the screen, and nothing else would take a tap there.
bool IsWithinReach(engine::Ref<engine::SceneObject> object);
// The first shown object of that name that a finger could tap now, or none.
engine::Ref<engine::SceneObject> WithinReach(std::string_view name);
// Drags the list in which the widget lies until a finger can tap it. False when no place of the list shows it.
bool ScrollTo(engine::Ref<engine::SceneObject> widget);
