/*
 * Fills generic dialogs from their records and passes the player's answer on to the callbacks.
 * InitFromDefinition copies texts and callbacks into the view, the buttons answer only while the
 * transition shows, and Hide starts the fade. OnDisable is the common end: it destroys the object
 * and reports the closing, whichever way the dialog went. The two-button dialog builds on the
 * one-button one and rearranges what that has filled in. The popup at the end is separate and
 * merely forwards its clicks.
 */
#include "ui/dialogs/GenericDialogs.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/BeingDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/ScrollView.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogRows.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/motion/Component_BaseAnimTween.h"

#include <utility>

using engine::Ref;

namespace {

// The game's red for texts of dialogs.
constexpr const char *k_textColor = "[63020B]";

// Templates may lack some of the labels; a text without a label is dropped.
void SetText(Ref<engine::Label> label, const std::string &text) {
	if (label)
		label->SetText(text);
}

} // namespace

// ---- One button ----

void Component_Lumo_ModalDialog1ButtonPlain::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// A record of another kind gives null, and the dialog then stays as its template made it,
	// without callbacks.
	auto *record = dynamic_cast<ModalGeneric1ButtonDefinition *>(definition.get());
	if (!record)
		return;
	m_definition = definition;
	ModalClosedCallback = record->CloseCallback;
	ButtonPressed = record->ConfirmCallback;
	engine::Def<MatchObjectDefinition> focalObject = record->FocalObjectDefinition;
	SetText(Header, record->HeaderText);
	// A dialog without a title has no empty ribbon either.
	if (Header && Header->Object()->Parent() != Object())
		Header->Object()->Parent()->SetActive(!record->HeaderText.empty());
	SetText(Body, (focalObject ? k_textColor : "") + record->BodyText);
	SetText(Button, record->ConfirmButtonLabel);

	// Set both ways, so that a template whose icon is on by default doesn't show it for a record
	// without a focal object.
	if (DrawnFocalObject) {
		DrawnFocalObject->Object()->SetActive(bool(focalObject));
		DrawnFocalObject->SetEnabled(bool(focalObject));
	}
	if (SpinningRays)
		SpinningRays->SetActive(focalObject && record->ShowRaysForFocalObject);
	if (focalObject && DrawnFocalObject) {
		Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForLumo(focalObject->PrefabName, DrawnFocalObject, false);
		// A creature stands still.
		if (Ref<Component_GameObjBaseAnimTween> motion = icon ? icon->Get<Component_GameObjBaseAnimTween>() : nullptr;
			motion && focalObject.As<BeingDefinition>())
			motion->SetEnabled(false);
	}
	// A long text starts at its top.
	if (ScrollView)
		ScrollView->SetDragAmount(0, 0);
	// The texts have just changed the heights. Laying out now spares the dialog a wait for the
	// rows' next LateUpdate.
	if (Ref<DialogRows> rows = Object()->GetBelow<DialogRows>())
		rows->LayOut();
}

// The text can be touched where it stands, for scrolling.
void Component_Lumo_ModalDialog1ButtonPlain::Start() {
	if (Ref<engine::BoxCollider> area = Body ? Body->Get<engine::BoxCollider>() : nullptr)
		area->SetSize(Body->PrintedSize());
}

Ref<Component_Lumo_UITransition> Component_Lumo_ModalDialog1ButtonPlain::Transition() {
	if (!m_uiTransitioner)
		m_uiTransitioner = Get<Component_Lumo_UITransition>();
	return m_uiTransitioner;
}

// True during the fade-in as well as when fully visible. Without a transition it is false, and the
// buttons do nothing.
bool Component_Lumo_ModalDialog1ButtonPlain::CanAnswer() {
	return Transition() && Transition()->IsShowing();
}

void Component_Lumo_ModalDialog1ButtonPlain::MainButtonPressed() {
	if (!CanAnswer())
		return;
	// It is answered, and doesn't come back when the answer brings another dialog.
	PopupManager::RemoveFromQueue(m_definition);
	// The callback leaves the member before it runs, so an answer that leads back here can't run
	// it a second time.
	std::exchange(ButtonPressed, nullptr)();
	Hide();
}

void Component_Lumo_ModalDialog1ButtonPlain::Event_CloseBoxPressed() {
	if (CanAnswer())
		Hide();
}

void Component_Lumo_ModalDialog1ButtonPlain::Hide() {
	if (Transition())
		Transition()->Hide();
}

// Any disabling ends the dialog for good, not just a finished fade. The exchange lets the closing
// be reported once, even if this is entered again.
void Component_Lumo_ModalDialog1ButtonPlain::OnDisable() {
	engine::Destroy(Object());
	std::exchange(ModalClosedCallback, nullptr)();
}

void Component_Lumo_ModalDialog1ButtonPlain::Describe(engine::Description<Component_Lumo_ModalDialog1ButtonPlain> &d) {
	using View = Component_Lumo_ModalDialog1ButtonPlain;
	d.Field("header", &View::Header);
	d.Field("body", &View::Body);
	d.Field("button", &View::Button);
	d.Field("scrollView", &View::ScrollView);
	d.Field("spinningRays", &View::SpinningRays);
	d.Field("drawnFocalObject", &View::DrawnFocalObject);
	d.Operation("MainButtonPressed", &View::MainButtonPressed);
	d.Operation("Event_CloseBoxPressed", &View::Event_CloseBoxPressed);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalDialog1ButtonPlain)

// ---- Two buttons ----

void Component_Lumo_ModalDialog2ButtonPlain::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<ModalGeneric2ButtonDefinition *>(definition.get());
	if (!record)
		return;
	Component_Lumo_ModalDialog1ButtonPlain::InitFromDefinition(definition);
	// The base has put the confirm text on Button, which is the red one here. With "Yes" to
	// confirm and "No" to decline, Button turns from "Yes" to "No" and the green label gets "Yes".
	SetText(Button, record->DeclineButtonLabel);
	SetText(ButtonActionLabel, record->ConfirmButtonLabel);
	_buttonRedPressedCallback = record->DeclineCallback;
	// With a focal object the text moves from above it to below it, so Body is emptied; otherwise
	// BodyBottom is the empty one.
	SetText(BodyBottom, record->FocalObjectDefinition ? record->BodyText : "");
	if (record->FocalObjectDefinition)
		SetText(Body, "");
	// The base laid out the rows while the text still stood in Body, so their heights have to be
	// taken again.
	if (Ref<DialogRows> rows = Object()->GetBelow<DialogRows>())
		rows->LayOut();
}

void Component_Lumo_ModalDialog2ButtonPlain::RedButtonPressed() {
	if (!CanAnswer())
		return;
	// Hiding comes first, so that a dialog opened by the callback doesn't find this one still
	// showing and bring it back later.
	Hide();
	std::exchange(_buttonRedPressedCallback, nullptr)();
}

void Component_Lumo_ModalDialog2ButtonPlain::Describe(engine::Description<Component_Lumo_ModalDialog2ButtonPlain> &d) {
	using View = Component_Lumo_ModalDialog2ButtonPlain;
	d.Base<Component_Lumo_ModalDialog1ButtonPlain>();
	d.Field("buttonActionLabel", &View::ButtonActionLabel);
	d.Field("bodyBottom", &View::BodyBottom);
	d.Operation("RedButtonPressed", &View::RedButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_ModalDialog2ButtonPlain)

// ---- Two callbacks ----

void Component_Lumo_GenericPopup::Init(engine::Callback<> onConfirm, engine::Callback<> onCancel) {
	m_onConfirm = std::move(onConfirm);
	m_onCancel = std::move(onCancel);
}

// The callback stays in place, so each click calls it again, and nothing here hides the popup.
void Component_Lumo_GenericPopup::OnConfirmClicked() {
	m_onConfirm();
}

void Component_Lumo_GenericPopup::OnCancelClicked() {
	m_onCancel();
}

void Component_Lumo_GenericPopup::Describe(engine::Description<Component_Lumo_GenericPopup> &d) {
	d.Operation("OnConfirmClicked", &Component_Lumo_GenericPopup::OnConfirmClicked);
	d.Operation("OnCancelClicked", &Component_Lumo_GenericPopup::OnCancelClicked);
}
REGISTER_COMPONENT(Component_Lumo_GenericPopup)
