#pragma once

#include "engine/core/Component.h"

class Component_KeyIndicator;

// The outline of the key that a keyhole waits for.
class Component_KeyObject : public engine::Component {
public:
	void ValidUnlockPending() {}
	void ValidUnlockPending_Ended() {}
	void MakeDead() {}
	void MakeAlive() {}

	engine::Ref<Component_KeyIndicator> KeyIndicator;
};
