/*
 * Switches a small dialog between asking for a code and showing an answer. Show opens it in the
 * first state, the OK button leads to the second, and the close button, which appears only there,
 * hides it again.
 */
#include "ads_crm/crm/Modal_CRMCodeRedeemPopup.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextInput.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using View = Modal_CRMCodeRedeemPopup;

void View::Show() {
	Object()->SetActive(true);
	// The object is used again each time, so the last code and the last answer are cleared away
	// before the dialog comes into view.
	CodeInputField->SetValue("");
	SetAsking(true);
	m_transitioner->Show();
}

void View::OnClick_OKButton() {
	StatusLabel->SetText(ScriptLocalization::Script::Dialog_Purchase_Fail_Title());
	SetAsking(false);
}

void View::OnClick_CloseButton() {
	m_transitioner->Hide();
}

void View::SetAsking(bool isAsking) {
	// The field is locked and not hidden, so the code stays in place beside the answer.
	CodeInputField->SetEnabled(isAsking);
	OKButton->SetEnabled(isAsking);
	OKButton->Object()->SetActive(isAsking);
	CloseButton->Object()->SetActive(!isAsking);
	StatusLabel->Object()->SetActive(!isAsking);
}

void View::Describe(engine::Description<View> &d) {
	d.Field("CodeInputField", &View::CodeInputField);
	d.Field("StatusLabel", &View::StatusLabel);
	d.Field("OKButton", &View::OKButton);
	d.Field("CloseButton", &View::CloseButton);
	d.Field("m_transitioner", &View::m_transitioner);
	d.Operation("OnClick_OKButton", &View::OnClick_OKButton);
	d.Operation("OnClick_CloseButton", &View::OnClick_CloseButton);
}
REGISTER_COMPONENT(Modal_CRMCodeRedeemPopup)
