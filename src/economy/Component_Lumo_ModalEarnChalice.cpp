/*
 * Passes on the player's answer to an offer. Confirm hides the dialog and runs the caller's
 * callback at most once, since the field is emptied before the call. Cancel hides it too, but only
 * reports the refusal.
 */
#include "economy/Component_Lumo_ModalEarnChalice.h"

#include "engine/core/Description.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

#include <utility>

using View = Component_Lumo_ModalEarnChalice;

void View::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	confirmCallback = definition->ConfirmCallback;
}

void View::Confirm() {
	Hide();
	std::exchange(confirmCallback, nullptr)();
}

void View::Cancel() {
	Hide();
	HwAnalyticsHelper::SendRewardedFunnelEvent("chalice", "cancel");
}

void View::Hide() {
	// Looked up on first use when the template has not set it.
	if (!transitioner)
		transitioner = Get<Component_Lumo_UITransition>();
	transitioner->Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("transitioner", &View::transitioner);
	d.Operation("Confirm", &View::Confirm);
	d.Operation("Cancel", &View::Cancel);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalEarnChalice)
