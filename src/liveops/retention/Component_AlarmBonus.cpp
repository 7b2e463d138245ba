#include "liveops/retention/Component_AlarmBonus.h"

#include "engine/core/Description.h"

// A template has nothing to set in it.
void Component_AlarmBonus::Describe(engine::Description<Component_AlarmBonus> &d) {}
REGISTER_COMPONENT(Component_AlarmBonus)
