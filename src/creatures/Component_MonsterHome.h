#pragma once

#include "engine/core/Component.h"

// The home of dragons, where they sleep and rest.
class Component_MonsterHome : public engine::Component {};
