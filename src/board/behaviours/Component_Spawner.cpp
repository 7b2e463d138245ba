#include "board/behaviours/Component_Spawner.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

// No kind of the game spawns anything yet, so there is nothing to time.
void Component_Spawner::Init(engine::Ref<DrawnObject> drawnObject) {
	m_drawnObject = drawnObject;
}

void Component_Spawner::Start() {
	NotBuilt("board life");
}

void Component_Spawner::Update() {
	NotBuilt("board life");
}

void Component_Spawner::Describe(engine::Description<Component_Spawner> &d) {}
REGISTER_COMPONENT(Component_Spawner)
