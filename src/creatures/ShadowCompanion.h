#pragma once

#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"

// The shadow that a thing in the air throws on the land.
class ShadowCompanion : public engine::Component {
public:
	void TurnOffShadow() { Object()->SetActive(false); }
	void TurnOnShadow() { Object()->SetActive(true); }

	static void Describe(engine::Description<ShadowCompanion> &d);
};
