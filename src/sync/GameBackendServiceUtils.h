#pragma once

#include "foundation/NotBuilt.h"

namespace GameBackendServiceUtils {

// Whether the connection to the game backend is up.
inline bool IsAvailable() {
	NotBuilt("cloud");
	return false;
}

} // namespace GameBackendServiceUtils
