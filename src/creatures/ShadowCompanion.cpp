#include "creatures/ShadowCompanion.h"

#include "engine/core/Description.h"

// A template has nothing to set in it.
void ShadowCompanion::Describe(engine::Description<ShadowCompanion> &d) {}
REGISTER_COMPONENT(ShadowCompanion)
