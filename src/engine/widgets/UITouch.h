#pragma once

#include "engine/core/SceneObject.h"
#include "engine/widgets/TouchListener.h"

namespace engine {

// The interface's share of fingers and mouse. It takes its touches before the board does.
//
// A touch lands on the topmost widget under it that has a TouchListener on its object or takes touches by itself; what
// is faded out or clipped away doesn't count. A collider on the object replaces the widget's rectangle.
namespace UITouch {

// What the first finger or the pressed mouse is on, or none.
Ref<SceneObject> ObjectUnderTouch();
// What the mouse is over, or none. With fingers there is no hovering.
Ref<SceneObject> ObjectUnderMouse();
// What would be touched at that point of the screen, in pixels from the lower left.
Ref<SceneObject> ObjectAt(Vec2 screenPoint);
// Whether the object answers to taps, as buttons, toggles and their like do.
bool CarriesButton(const SceneObject &object);
// Whether a TouchGate on or above the object keeps touches from it.
bool IsHeldBack(const SceneObject &object);
// Whether the first finger, or the pressed mouse, was meant for something that its last tap has just closed. It is no
// tap on what lay behind, but once it moves off it may well be a drag.
bool IsLate();

// Where the finger is that a listener is being told of, in the world of its widget.
Vec2 WorldPoint();

// Nothing is pressed or dragged any more, and no click follows. For whoever takes the screen over.
void CancelAll();

// Tells the listeners what is new in this frame's input. Called by the engine.
void Step();
void Reset();

} // namespace UITouch

} // namespace engine
