#pragma once

#include "engine/core/Component.h"

// A pickup that is worth its strength in stone.
class Component_Stone : public engine::Component {
public:
	// Credits it at the moment of the tap. What the purse can't hold drops back onto the board.
	void Event_StoneHitUI();

	static void Describe(engine::Description<Component_Stone> &d);
};
