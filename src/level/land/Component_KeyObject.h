#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

class Component_KeyIndicator;

// The outline of the key that a keyhole waits for.
class Component_KeyObject : public engine::Component {
public:
	void ValidUnlockPending() { NotBuilt("board life"); }
	void ValidUnlockPending_Ended() { NotBuilt("board life"); }
	void MakeDead() { NotBuilt("board life"); }
	void MakeAlive() { NotBuilt("board life"); }

	engine::Ref<Component_KeyIndicator> KeyIndicator;
};
