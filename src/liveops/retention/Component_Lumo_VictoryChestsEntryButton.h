#pragma once

#include "engine/core/Component.h"
#include "engine/core/Scenes.h"
#include "foundation/NotBuilt.h"

// The HUD's three slots for victory chests. A tap opens their room.
class Component_Lumo_VictoryChestsEntryButton : public engine::Component {
public:
	// Away from home the slots show only when they are asked for, and then they open nothing.
	static void ShowChestHUD(bool shouldShowInLevel) { NotBuilt("clock rewards"); }
	// Where a new chest flies to; none in a scene without the button.
	static engine::Ref<engine::SceneObject> GetChestTransform() {
		NotBuilt("clock rewards"); // The button's empty place stands in for it.
		return engine::Scenes::Find("Interface/HUD/Place_VictoryChests");
	}

	static void Describe(engine::Description<Component_Lumo_VictoryChestsEntryButton> &d) { NotBuilt("clock rewards"); }
};
