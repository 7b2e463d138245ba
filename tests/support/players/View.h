#pragma once

// How the scripted players see another part of a board or of the map: two fingers drag and pinch the land, for two
// never lift what lies under them.

#include "engine/core/Vector.h"

namespace View {

// Until the view stands still, or has moved for too long.
void AwaitRest();
// Whether the place can be tapped where it is: not at the screen's edge, nor behind the interface.
bool Holds(engine::Vec2 place);
// Until the place is in the middle, or the view goes no further. A locked view is unlocked first.
void MoveTo(engine::Vec2 place);
// Until about half of that height is seen above the middle.
void ZoomTo(float zoom);
// Both places at once, and no more of the land around them than that takes.
void Show(engine::Vec2 one, engine::Vec2 other);

} // namespace View
