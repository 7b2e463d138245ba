#pragma once

#include "engine/text/EnumNames.h"

// What a creature has to say.
enum class ShoutCategoryID { EnemyAppear, UserDirect, BattleCry, Hi };
ENUM_NAMES(ShoutCategoryID, EnemyAppear, UserDirect, BattleCry, Hi)
