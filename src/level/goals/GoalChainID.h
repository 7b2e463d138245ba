#pragma once

#include "engine/text/EnumNames.h"

// The three rows of goals that a camp has; one goal of each is open at a time.
enum class GoalChainID { NONE = -1, A, B, C };
ENUM_NAMES(GoalChainID, NONE, A, B, C)
