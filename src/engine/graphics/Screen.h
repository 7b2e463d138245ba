#pragma once

#include "engine/core/Callback.h"

// The window's picture, or what stands for it when there is none.
namespace engine::Screen {

// In pixels, never 0. The picture is never narrower than 4:3, so that all that is laid out for it stays in view.
int Width();
int Height();
// A narrower window has a bar above and below the picture. This is the lower one, in pixels.
int BarHeight();
// The size of the window, which changes too, if there is one. Tests use it to try other shapes.
void SetSize(int width, int height);
// Fires after the size has changed.
Event<> &Resized();

// Dots per inch; a usual value when the system knows none, or names an impossible one.
float Dpi();
void SetDpi(float dpi);

} // namespace engine::Screen
