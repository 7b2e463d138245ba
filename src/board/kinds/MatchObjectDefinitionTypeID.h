#pragma once

#include "engine/text/EnumNames.h"

// Which loader a definition comes from.
enum class MatchObjectDefinitionTypeID { Base, Monster, Enemy };
ENUM_NAMES(MatchObjectDefinitionTypeID, Base, Monster, Enemy)
