#pragma once

#include "engine/text/EnumNames.h"

// What a dragon is doing. Sleep and Relax begin when it sets out for a home.
enum class MonsterStateID { Idle, Attack, Harvest, Build, WorkOn, DropItem, Wander, Sleep, Relax };
ENUM_NAMES(MonsterStateID, Idle, Attack, Harvest, Build, WorkOn, DropItem, Wander, Sleep, Relax)
