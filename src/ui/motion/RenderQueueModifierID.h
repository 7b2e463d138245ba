#pragma once

#include "engine/text/EnumNames.h"

// Whether something is drawn right before or right behind the widget it goes with.
enum class RenderQueueModifierID { FRONT, BACK };
ENUM_NAMES(RenderQueueModifierID, FRONT, BACK)
