#pragma once

#include "engine/core/Ref.h"

class DrawnObject;

// The bar that describes the selected object. No scene has one yet.
namespace Component_ObjectInfoBar {
inline void ShowFor(engine::Ref<DrawnObject> selectedObject) {}
inline void ObjectDeselected(engine::Ref<DrawnObject> deselectedObject) {}
inline void UpdateActionButtonState() {}
} // namespace Component_ObjectInfoBar
