/*
 * Passes the press of the OK button to the kept callback, then hides the panel.
 */
#include "ads_crm/ads/Component_Lumo_VideoFailed.h"

#include "engine/core/Description.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

#include <utility>

void Component_Lumo_VideoFailed::OnOkay() {
	// Emptied before the call, so a callback that calls Show keeps its new one.
	std::exchange(callback, nullptr)();
	transition->Hide();
}

void Component_Lumo_VideoFailed::Describe(engine::Description<Component_Lumo_VideoFailed> &d) {
	d.Field("transition", &Component_Lumo_VideoFailed::transition);
	d.Operation("OnOkay", &Component_Lumo_VideoFailed::OnOkay);
}
REGISTER_COMPONENT(Component_Lumo_VideoFailed)
