#include "ui/hud/buttons/Component_UIButtonEventHandler.h"

#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

void Component_UIButtonEventHandler::Land2TimedOffer_Pressed() {
	NotBuilt("shops");
}

void Component_UIButtonEventHandler::Describe(engine::Description<Component_UIButtonEventHandler> &d) {
	d.Operation("Land2TimedOffer_Pressed", &Component_UIButtonEventHandler::Land2TimedOffer_Pressed);
}
REGISTER_COMPONENT(Component_UIButtonEventHandler)
