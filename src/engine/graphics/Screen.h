#pragma once

#include "engine/core/Callback.h"

// The window's picture, or what stands for it when there is none.
namespace engine::Screen {

// In pixels, never 0.
int Width();
int Height();
// Changes the window too, if there is one. Tests use it to try other shapes.
void SetSize(int width, int height);
// Fires after the size has changed.
Event<> &Resized();

// Dots per inch; a usual value when the system knows none.
float Dpi();
void SetDpi(float dpi);

} // namespace engine::Screen
