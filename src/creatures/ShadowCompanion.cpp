#include "creatures/ShadowCompanion.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

void ShadowCompanion::TurnOffShadow() {
	Object()->SetActive(false);
}

void ShadowCompanion::TurnOnShadow() {
	Object()->SetActive(true);
}

// A template has nothing to set in it.
void ShadowCompanion::Describe(engine::Description<ShadowCompanion> &) {}
REGISTER_COMPONENT(ShadowCompanion)
