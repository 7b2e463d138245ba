#pragma once

#include "engine/core/Callback.h"

namespace engine {

// Fires some twenty times a second while the window is minimised and no frame runs.
inline Event<> WhileAway;

} // namespace engine
