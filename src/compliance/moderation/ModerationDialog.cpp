/*
 * Gives the moderation dialogs their access to the service and a shared way to close, with the
 * transition component deciding whether a dialog still counts as open.
 */
#include "compliance/moderation/ModerationDialog.h"

#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Description.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/sound/AudioManager.h"

IPictoloomService *ModerationDialog::Moderation() {
	// The locator is asked first, so the getter isn't called where the service is absent.
	return ServiceLocator::Instance().HasService<IPictoloomService>() ? HwServices::GetPictoloomService() : nullptr;
}

bool ModerationDialog::IsOpen() {
	return Get<Component_Lumo_UITransition>()->IsShowing();
}

void ModerationDialog::Close() {
	// A repeated close ends here, without a second sound.
	if (!IsOpen())
		return;
	Get<Component_Lumo_UITransition>()->HideWithParams(false);
	AudioManager::PlayDialogClosedSound();
}

void ModerationDialog::Describe(engine::Description<ModerationDialog> &d) {
	d.Operation("OnExitClicked", &ModerationDialog::OnExitClicked);
}
REGISTER_COMPONENT(ModerationDialog)
