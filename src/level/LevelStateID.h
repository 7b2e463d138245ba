#pragma once

#include "engine/text/EnumNames.h"

// The main state of a level.
enum class LevelStateID {
	NONE, Playing, Complete, Defeat, Resetting
};
ENUM_NAMES(LevelStateID, NONE, Playing, Complete, Defeat, Resetting)
