#pragma once

#include "engine/core/Vector.h"

#include <vector>

// Tools that lie over the game, such as the developer console, keep input to themselves.
namespace engine::Input {

// From now on the game hears no key and no text if `keepsKeys` is set, and nothing of the wheel, the buttons and the
// touches that begin in these areas. They are pixels from the lower left.
void SetOverlay(bool keepsKeys, std::vector<Rect> areas);

// While one of these lives, the input answers with everything, as a tool needs it.
class OverlayView {
public:
	OverlayView();
	OverlayView(const OverlayView &) = delete;
	~OverlayView();
};

} // namespace engine::Input
