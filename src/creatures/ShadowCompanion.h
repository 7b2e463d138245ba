#pragma once

#include "engine/core/Component.h"

// The shadow that a creature throws on the land. An icon has none.
class ShadowCompanion : public engine::Component {
public:
	void TurnOffShadow();
	void TurnOnShadow();

	static void Describe(engine::Description<ShadowCompanion> &d);
};
