#include "ui/tips/Component_TomeTipObj.h"

#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

// No level shows one yet.
void Component_TomeTipObj::DrawnObjectTapped() {
	NotBuilt("screen");
}
void Component_TomeTipObj::UpdateQuestionMarkAndEffectsState() {
	NotBuilt("screen");
}
void Component_TomeTipObj::CompletedTheTip() {
	NotBuilt("screen");
}

void Component_TomeTipObj::Describe(engine::Description<Component_TomeTipObj> &d) {}
REGISTER_COMPONENT(Component_TomeTipObj)
