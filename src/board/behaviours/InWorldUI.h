#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <string_view>

namespace engine {
class SceneObject;
}

// Meters, bubbles and texts that stand over the board. They are widgets on the board's own panel, and 240 of their
// units make one of the world.
namespace InWorldUI {

// Turns a size in the world into the local scale that a widget below the panel needs, as the panel has its own scale.
engine::Vec3 ToPanelScale(engine::Vec3 sizeInWorld);
// Hangs the widget below the panel, at the size of all others. False without a widget or a panel.
bool Attach(engine::Ref<engine::SceneObject> widget);
// Makes a new widget from its template, at that place of the world.
engine::Ref<engine::SceneObject> Create(std::string_view templateName, engine::Vec3 position);

} // namespace InWorldUI
