#pragma once

#include "engine/text/EnumNames.h"

// Where a new dialog goes: behind those that wait, over the one that shows, which comes back later, or in its place.
enum class PopupAdditionMode { ENQUEUE, STACK, REPLACE };
ENUM_NAMES(PopupAdditionMode, ENQUEUE, STACK, REPLACE)
