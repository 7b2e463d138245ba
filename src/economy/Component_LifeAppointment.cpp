#include "economy/Component_LifeAppointment.h"

#include "engine/core/Description.h"
#include "engine/log/Log.h"

void Component_LifeAppointment::Awake() {
	engine::Log::Error("Component_LifeAppointment is deprecated, gameObject=" + Object()->Name());
}

// A template has nothing to set in it.
void Component_LifeAppointment::Describe(engine::Description<Component_LifeAppointment> &) {}
REGISTER_COMPONENT(Component_LifeAppointment)
