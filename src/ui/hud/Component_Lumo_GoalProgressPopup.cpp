/*
 * Fills a small popup with a goal's count and either the progress or the complete text, then lets
 * the transition on the same object bring it in.
 */
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "level/Level.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

void Component_Lumo_GoalProgressPopup::Start() {
	// Show uses this without a test, so Start must have run first.
	m_transitioner = Get<Component_Lumo_UITransition>();
}

void Component_Lumo_GoalProgressPopup::Show(const std::string &countText, bool isComplete) {
	// Once the level is complete, goals that still advance bring up no popup.
	if (Game::Instance->CurrentLevel->State() == LevelStateID::Complete)
		return;
	m_completeText->SetActive(isComplete);
	m_progressText->SetActive(!isComplete);
	m_labelCount->SetText(countText + " ");
	m_transitioner->Show();
}

void Component_Lumo_GoalProgressPopup::Describe(engine::Description<Component_Lumo_GoalProgressPopup> &d) {
	d.Field("m_progressText", &Component_Lumo_GoalProgressPopup::m_progressText);
	d.Field("m_completeText", &Component_Lumo_GoalProgressPopup::m_completeText);
	d.Field("m_labelCount", &Component_Lumo_GoalProgressPopup::m_labelCount);
}
REGISTER_COMPONENT(Component_Lumo_GoalProgressPopup)
