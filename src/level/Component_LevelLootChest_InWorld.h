#pragma once

#include "engine/core/Component.h"

// The chest of level rewards as it stands on the map, until it flies to its button.
class Component_LevelLootChest_InWorld : public engine::Component {
public:
	static void Describe(engine::Description<Component_LevelLootChest_InWorld> &d);

	engine::Ref<engine::SceneObject> fx;
};
