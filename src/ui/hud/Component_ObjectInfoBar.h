#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

class DrawnObject;

// The bar that describes the selected object. No scene has one yet.
namespace Component_ObjectInfoBar {
inline void ShowFor(engine::Ref<DrawnObject> selectedObject) {
	NotBuilt("board life");
}
inline void ObjectDeselected(engine::Ref<DrawnObject> deselectedObject) {
	NotBuilt("board life");
}
inline void UpdateActionButtonState() {
	NotBuilt("board life");
}
} // namespace Component_ObjectInfoBar
