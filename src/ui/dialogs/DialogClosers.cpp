#include "ui/dialogs/DialogClosers.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/widgets/UITouch.h"
#include "foundation/ConsoleCommandsNew.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "world/input/InputManager.h"

using engine::Ref;

namespace {

Ref<Component_Lumo_CloseWithBackButton> s_coveringCloser;

// This comes before the dialog's callback: a dialog that still shows when another is stacked on it comes back
// afterwards.
void Close(Ref<Component_Lumo_UITransition> transition, Ref<engine::SceneObject> dialog) {
	if (transition)
		transition->Hide();
	else
		dialog->SetActive(false);
}

} // namespace

void Component_Lumo_CloseWithBackButton::OnEnable() {
	_transition = Get<Component_Lumo_UITransition>();
	if (m_coversOthers)
		s_coveringCloser = this;
}

void Component_Lumo_CloseWithBackButton::LateUpdate() {
	if (!Game::AndroidBackButtonOrESCPressed())
		return;
	if (!m_coversOthers && s_coveringCloser && s_coveringCloser->IsActiveAndEnabled())
		return;
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	Close(_transition, Object());
	HideCallback();
}

void Component_Lumo_CloseWithBackButton::Describe(engine::Description<Component_Lumo_CloseWithBackButton> &d) {
	d.Field("coversOthers", &Component_Lumo_CloseWithBackButton::m_coversOthers);
}
REGISTER_COMPONENT(Component_Lumo_CloseWithBackButton)

void Component_Lumo_CloseWithExternalTap::OnEnable() {
	_justCreated = true;
	m_uiTransition = Get<Component_Lumo_UITransition>();
}

void Component_Lumo_CloseWithExternalTap::Update() {
	if (_justCreated) {
		_justCreated = false;
		return;
	}
	// The second click of a double click falls beside the dialog that the first has opened.
	if (!InputManager::InputJustPressed(KeyInputID::MainAction) || engine::UITouch::IsHeldBack(*Object()))
		return;
	// The dialog itself, or any other one.
	Ref<engine::SceneObject> touched = InputManager::Lumo_TouchedObject();
	if (touched && touched != m_backdrop &&
		(touched == Object() || touched->IsBelow(*Object()) || touched->GetAbove<ModalDialogCounter>()))
		return;
	Hide();
}

void Component_Lumo_CloseWithExternalTap::Hide() {
	Close(m_uiTransition, Object());
	Event_ToCallWhenHideIsActivated();
}

void Component_Lumo_CloseWithExternalTap::Describe(engine::Description<Component_Lumo_CloseWithExternalTap> &d) {
	d.Field("backdrop", &Component_Lumo_CloseWithExternalTap::m_backdrop);
	d.Operation("Hide", &Component_Lumo_CloseWithExternalTap::Hide);
}
REGISTER_COMPONENT(Component_Lumo_CloseWithExternalTap)

void ModalDialogCounter::OnEnable() {
	_numEnabledModals++;
	m_countedIn = s_currentCount;
}

void ModalDialogCounter::OnDisable() {
	if (m_countedIn == s_currentCount)
		_numEnabledModals--;
}

// A template has nothing to set in it.
void ModalDialogCounter::Describe(engine::Description<ModalDialogCounter> &d) {}
REGISTER_COMPONENT(ModalDialogCounter)
