#pragma once

#include "board/kinds/MatchObjectDefinition.h"

// A kind of creature: a dragon or an enemy.
class BeingDefinition : public MatchObjectDefinition {};
