#pragma once

#include "engine/text/EnumNames.h"

// Whether a creature chose its task itself or was sent by the player.
enum class AutonomyLevelID { Autonomous, UserDirected };
ENUM_NAMES(AutonomyLevelID, Autonomous, UserDirected)
