#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The HUD's button of the egg bank. Jeweled eggs fly to it.
class Component_Lumo_EggBankButton : public engine::Component {
public:
	void OnLevelReady() { NotBuilt("clock rewards"); }
	// For a few seconds, after an egg that didn't fit.
	void ShowFullStatus() { NotBuilt("clock rewards"); }

	// Where such an egg flies on to.
	engine::Ref<engine::SceneObject> BounceOffMarker;
};
