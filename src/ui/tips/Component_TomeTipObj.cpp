#include "ui/tips/Component_TomeTipObj.h"

#include "engine/core/Description.h"

// No level shows one yet.
void Component_TomeTipObj::DrawnObjectTapped() {}
void Component_TomeTipObj::UpdateQuestionMarkAndEffectsState() {}
void Component_TomeTipObj::CompletedTheTip() {}

void Component_TomeTipObj::Describe(engine::Description<Component_TomeTipObj> &d) {}
REGISTER_COMPONENT(Component_TomeTipObj)
