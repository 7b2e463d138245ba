#include "board/behaviours/Component_Detachable.h"

#include "engine/core/Description.h"

// A template has nothing to set in it.
void Component_Detachable::Describe(engine::Description<Component_Detachable> &d) {}
REGISTER_COMPONENT(Component_Detachable)
