#include "board/behaviours/Component_ConfirmButton.h"

#include "board/behaviours/InWorldUI.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/motion/Tween.h"
#include "world/input/InputManager.h"

#include <utility>

using engine::Ref;

void DrawnObject::ShowConfirmationPopup() {
	// The growth is a size in the world.
	constexpr float PUNCH = 0.00025f;
	Ref<engine::SceneObject> bubble =
		InWorldUI::Create("Lumo_InWorld_Confirmation", {X(), Globals::GetTotalBounds(m_root).max.y, 0});
	if (!bubble)
		return;
	bubble->Get<Component_ConfirmButton>()->forObject = this;
	Tween::PunchScale(bubble, "PunchConfirmPopup", 1, InWorldUI::ToPanelScale({PUNCH, PUNCH, PUNCH}).x);
}

void Component_ConfirmButton::Awake() {
	Get<Component_Lumo_CloseWithExternalTap>()->Event_ToCallWhenHideIsActivated = {this,
																				   &Component_ConfirmButton::OnHide};
}

// The question ends with its object.
void Component_ConfirmButton::Update() {
	if (!forObject || !forObject->InTappableState())
		engine::Destroy(Object());
}

void Component_ConfirmButton::Clicked() {
	engine::Destroy(Object());
	// What is merging by now can't be opened as well.
	if (Ref<DrawnObject> object = std::exchange(forObject, nullptr); object && object->IsInASelectableState())
		object->ConfirmedTap();
}

void Component_ConfirmButton::OnHide() {
	engine::Destroy(Object());
	// A tap on free land would send the selected object there, but this one only means "no".
	Ref<DrawnObject> object = std::exchange(forObject, nullptr);
	if (object && object->Selected() && !InputManager::Lumo_HasPriority() &&
		InputManager::ObjectUnderCursor() != object)
		object->Deselect();
}

void Component_ConfirmButton::Describe(engine::Description<Component_ConfirmButton> &d) {
	d.Operation("Clicked", &Component_ConfirmButton::Clicked);
}
REGISTER_COMPONENT(Component_ConfirmButton)
