#include "ui/dialogs/DialogClosers.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"
#include "foundation/ConsoleCommandsNew.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "world/input/InputManager.h"

#include <optional>
#include <utility>

using engine::Ref;

namespace {

// The dialog that lay over all others when this frame first asked. What closes it uncovers the next, which waits for
// another press or tap.
Ref<engine::SceneObject> TopDialog() {
	static uint64_t s_frame = 0;
	static Ref<engine::SceneObject> s_top;
	if (std::exchange(s_frame, engine::Clock::FrameCount()) == engine::Clock::FrameCount())
		return s_top;
	s_top = nullptr;
	std::optional<int> highest;
	auto look = [&](const auto &parts) {
		for (const auto &part : parts)
			// What stands far from the scene's interface, as the pay window does, has its first widget below it.
			if (Ref<engine::Widget> widget = part->Object()->template GetBelow<engine::Widget>())
				if (std::optional<int> place = widget->RenderQueue(); place > highest) {
					highest = place;
					s_top = part->Object();
				}
	};
	look(engine::Scenes::FindAll<ModalDialogCounter>());
	look(engine::Scenes::FindAll<Component_Lumo_CloseWithBackButton>());
	return s_top;
}

bool IsCovered(const Ref<engine::SceneObject> &dialog) {
	Ref<engine::SceneObject> top = TopDialog();
	return top.WasSet() && top != dialog;
}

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
}

void Component_Lumo_CloseWithBackButton::LateUpdate() {
	if (!Game::AndroidBackButtonOrESCPressed() || IsCovered(Object()))
		return;
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	Close(_transition, Object());
	HideCallback();
}

// A template has nothing to set in it.
void Component_Lumo_CloseWithBackButton::Describe(engine::Description<Component_Lumo_CloseWithBackButton> &d) {}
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
	// The input manager reads this frame's touches only later, so it would tell of one click twice.
	bool isPressed = engine::Input::UsesMouse() ? engine::Input::MousePressed(engine::MouseButton::Left)
												: InputManager::InputJustPressed(KeyInputID::MainAction);
	// The second click of a double click falls beside the dialog that the first has opened.
	if (!isPressed || engine::UITouch::IsHeldBack(*Object()))
		return;
	// The dialog itself, or any other one.
	Ref<engine::SceneObject> touched = InputManager::Lumo_TouchedObject();
	if (touched && touched != m_backdrop &&
		(touched == Object() || touched->IsBelow(*Object()) || touched->GetAbove<ModalDialogCounter>()))
		return;
	if (IsCovered(Object()))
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
