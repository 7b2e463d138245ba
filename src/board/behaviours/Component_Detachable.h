#pragma once

#include "board/behaviours/IDetachable.h"
#include "engine/core/Component.h"

// A popup over the board that its owner takes away as a whole.
class Component_Detachable : public engine::Component, public IDetachable {
public:
	void Detach() override { engine::Destroy(Object()); }

	static void Describe(engine::Description<Component_Detachable> &d);
};
