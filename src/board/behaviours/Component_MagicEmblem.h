#pragma once

#include "engine/core/Component.h"

// A pickup that is worth its strength in coins.
class Component_MagicEmblem : public engine::Component {
public:
	// Credits it at the moment of the tap. What the purse can't hold drops back onto the board.
	void Event_EmblemHitUI();

	static void Describe(engine::Description<Component_MagicEmblem> &d);
};
