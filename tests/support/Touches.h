#pragma once

// What a player sees of a running scene, and what their finger does there.
//
// A name is that of an object, as its template has it: "Confirm". Where several bear it, names of objects anywhere
// above it tell them apart: "Shop/Confirm". Only what is shown counts. What can't be done ends the test, with the names
// that would have worked.

#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>

// Whether it is active and not faded out.
bool IsShown(std::string_view name);
// The only shown object of that name. What lies below it may bear the name too, as the label in a dialog's "Text" does.
engine::Ref<engine::SceneObject> Shown(std::string_view name);
// What the first shown label on or below it says, without its marks.
std::string TextOf(std::string_view name);
// All that shown labels say, a line each.
std::string TextOnScreen();

// Waits until the widget has come, stands still and has nothing over it, and taps it with a finger.
void Tap(std::string_view name);
void Tap(engine::Ref<engine::SceneObject> widget);

// The middle of a widget, or the place of any other object, in pixels from the lower left.
engine::Vec2 OnScreen(engine::Ref<engine::SceneObject> object);
// Taps at once, whatever is there.
void TapAt(engine::Vec2 pixel);
// Moves in a fifth of a second, rests until what is carried has arrived, and lets go.
void DragFromTo(engine::Vec2 from, engine::Vec2 to);
void PressBack();
