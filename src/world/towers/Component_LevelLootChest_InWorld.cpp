/*
 * Describes the component's one field by name and registers the type with the engine.
 */
#include "world/towers/Component_LevelLootChest_InWorld.h"

#include "engine/core/Description.h"

void Component_LevelLootChest_InWorld::Describe(engine::Description<Component_LevelLootChest_InWorld> &d) {
	d.Field("fx", &Component_LevelLootChest_InWorld::fx);
}
REGISTER_COMPONENT(Component_LevelLootChest_InWorld)
