#pragma once

#include "engine/core/Callback.h"

namespace engine {

// Fires when everybody has had their turn: after the callbacks and routines of each frame, and after those of a pause,
// a resume and a quit. While the window is minimised and no frame runs, it fires after whatever else goes on then.
inline Event<> AfterCallbacks;

} // namespace engine
