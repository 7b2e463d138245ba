#pragma once

#include "engine/core/Component.h"

// The chest of the levels' rewards, chained on the map until its tower falls.
class Component_LevelLootChest_InWorld : public engine::Component {
public:
	static void Describe(engine::Description<Component_LevelLootChest_InWorld> &d);

	// The chains, and the gloom around them.
	engine::Ref<engine::SceneObject> fx;
};
