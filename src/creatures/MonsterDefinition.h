#pragma once

#include "creatures/BeingDefinition.h"

// A kind of dragon.
class MonsterDefinition : public BeingDefinition {};
