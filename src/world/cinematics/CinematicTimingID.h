#pragma once

#include "engine/text/EnumNames.h"

// Whether a cinematic plays before its tip or after it.
enum class CinematicTimingID { Before, After };
ENUM_NAMES(CinematicTimingID, Before, After)
