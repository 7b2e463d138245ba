#pragma once

#include <cstdlib>

// Gives the software renderer another name, so that it gets the draw calls that a graphics card would. Comes before the
// engine's start.
inline void PretendGraphicsCard() {
	setenv("force_gl_renderer", "Card", 1);
}
