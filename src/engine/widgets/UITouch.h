#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

// What a component on a touched widget hears. All listeners on the widget's object are called; drags go on to the
// nearest scroll view above as well.
class TouchListener {
public:
	// A finger came down on it, or went up again wherever it is by then.
	virtual void OnPress(bool pressed) {}
	// Pressed and released on the same widget, without a drag in between.
	virtual void OnClick() {}
	virtual void OnDoubleClick() {}
	// Held for half a second without a drag. No click follows.
	virtual void OnLongPress() {}
	// The mouse came over it, or left. Fingers don't hover.
	virtual void OnHover(bool over) {}
	// In layout units, or in those of the world for widgets that live there.
	virtual void OnDragStart() {}
	virtual void OnDrag(Vec2 delta) {}
	virtual void OnDragEnd() {}

protected:
	~TouchListener() = default;
};

// The interface's share of touches and of the mouse. It takes them before the board does.
//
// Touches reach a widget that has a TouchListener on its object, or that takes touches by itself. The topmost one under
// the finger counts, also when a faded or clipped one lies over it; a collider on the object replaces its rectangle.
namespace UITouch {

// What the first finger or the pressed mouse is on, or none.
Ref<SceneObject> ObjectUnderTouch();
// What the mouse is over, or none. With fingers there is no hovering.
Ref<SceneObject> ObjectUnderMouse();
// Whether the object carries something that answers to a tap: a Button, a Toggle or their like.
bool CarriesButton(const SceneObject &object);
// What would be touched at that point of the screen, in pixels from the lower left.
Ref<SceneObject> ObjectAt(Vec2 screenPoint);

bool UsesMouse();
// No widget is pressed any more; what was pressed hears no click. For a scene or a dialog that takes over.
void CancelAll();

// Once per frame, after the input. Called by the engine.
void Step();

} // namespace UITouch

} // namespace engine
