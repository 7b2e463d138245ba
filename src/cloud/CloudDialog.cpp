/*
 * Shows the questions and messages of the cloud copy, each in the place of the popup that is open,
 * and reports the player's steps to analytics. A question's confirm and close callbacks share one
 * flag, by which closing after a yes is told from a cancel.
 */
#include "cloud/CloudDialog.h"

#include "app/Game.h"
#include "cloud/HUD_Button_CloudSettings.h"
#include "engine/core/Description.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

HwCloudSaveManager &CloudDialog::Cloud() {
	if (!Game::Instance->CloudSaveManager)
		throw engine::Exception("The cloud copy has not started.");
	return *Game::Instance->CloudSaveManager;
}

void CloudDialog::SendStep(const char *step, const char *screen) {
	HwAnalyticsHelper::SendCloudSaveEvent(step, screen, "", true);
}

void CloudDialog::Ask(const Question &question, engine::Callback<> onConfirmed) {
	// The flag is shared because both callbacks outlive this call and must see the same value.
	auto isConfirmed = std::make_shared<bool>(false);
	auto confirm = [isConfirmed, onConfirmed] {
		*isConfirmed = true;
		// The flag is already set here, so a close that happens during the callback isn't reported
		// as a cancel.
		onConfirmed();
	};
	// The step and the screen are kept as bare pointers, so their texts must live as long as the
	// popup, as literals do.
	auto close = [isConfirmed, step = question.cancelStep, screen = question.screen] {
		if (!*isConfirmed)
			SendStep(step, screen);
	};
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   question.header, question.body, question.confirm,
						   ScriptLocalization::Script::Button_Cancel(), confirm, nullptr, close, true, true),
					   PopupAdditionMode::REPLACE);
}

void CloudDialog::Tell(const std::string &header, const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body), PopupAdditionMode::REPLACE);
	HUD_Button_CloudSettings::Refresh();
}

bool CloudDialog::Hide() {
	if (!m_transition->IsShowing())
		return false;
	m_transition->Hide();
	return true;
}

void CloudDialog::Describe(engine::Description<CloudDialog> &d) {
	d.Field("m_transition", &CloudDialog::m_transition);
}
REGISTER_COMPONENT(CloudDialog)
