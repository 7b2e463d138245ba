#pragma once

#include "engine/core/Component.h"

// The home of dragons, where they sleep and rest.
class Component_MonsterHome : public engine::Component {
public:
	// The one that shows how its dragons can be woken.
	static inline engine::Ref<Component_MonsterHome> FocusedHome;
};
