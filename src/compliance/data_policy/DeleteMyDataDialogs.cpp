/*
 * Fills the deletion dialogs with their phrases and ties their buttons to the answers. The two
 * questions share Awake and Retranslate from their base class and differ only in their dialog
 * type, their described field names and the controller method that Answer calls. The farewell does
 * the same on its own, with a single button.
 */
#include "compliance/data_policy/DeleteMyDataDialogs.h"

#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/RichText.h"

void DeleteQuestionView::Awake() {
	Retranslate();
	// The handlers are added once, here, and not in Retranslate, which can then run again for a
	// new language without touching them.
	m_yesButton->Clicked.Add({this, &DeleteQuestionView::OnYes});
	m_cancelButton->Clicked.Add({this, &DeleteQuestionView::OnCancel});
	m_closeButton->Clicked.Add({this, &DeleteQuestionView::OnClose});
}

void DeleteQuestionView::Retranslate() {
	// The enum's name is the prefix of each phrase key: DialogType::DeleteMyData gives
	// "DeleteMyData_Title", "DeleteMyData_Yes" and so on. Renaming an enum value therefore needs
	// its phrases renamed too.
	std::string name(engine::EnumName(GetDialogType()));
	Fill(m_title, Phrase(name + "_Title"));
	Fill(m_body, Phrase(name + "_Body"));
	Fill(m_confirmationBody, Phrase(name + "_ConfirmationBody"));
	Caption(m_yesButton, name + "_Yes");
	Caption(m_cancelButton, name + "_Cancel");
}

void DeleteMyDataDialog::Describe(engine::Description<DeleteMyDataDialog> &d) {
	d.Field("deleteMyDataTitle", &DeleteMyDataDialog::m_title);
	d.Field("deleteMyDataBody", &DeleteMyDataDialog::m_body);
	d.Field("deleteMyDataConfirmationBody", &DeleteMyDataDialog::m_confirmationBody);
	d.Field("yesButton", &DeleteMyDataDialog::m_yesButton);
	d.Field("cancelButton", &DeleteMyDataDialog::m_cancelButton);
	d.Field("closeButton", &DeleteMyDataDialog::m_closeButton);
}
REGISTER_COMPONENT(DeleteMyDataDialog)

void DeleteMyDataConfirmationDialog::Describe(engine::Description<DeleteMyDataConfirmationDialog> &d) {
	// The members are the inherited ones that DeleteMyDataDialog also describes, under other field
	// names here.
	d.Field("deleteMyDataConfirmationTitle", &DeleteMyDataConfirmationDialog::m_title);
	d.Field("deleteMyDataConfirmationBody", &DeleteMyDataConfirmationDialog::m_body);
	d.Field("deleteMyDataConfirmationConfirmationBody", &DeleteMyDataConfirmationDialog::m_confirmationBody);
	d.Field("yesButton", &DeleteMyDataConfirmationDialog::m_yesButton);
	d.Field("cancelButton", &DeleteMyDataConfirmationDialog::m_cancelButton);
	d.Field("closeButton", &DeleteMyDataConfirmationDialog::m_closeButton);
}
REGISTER_COMPONENT(DeleteMyDataConfirmationDialog)

void DeletedDataDialog::Awake() {
	Retranslate();
	m_okButton->Clicked.Add({this, &DeletedDataDialog::OnOk});
}

void DeletedDataDialog::Retranslate() {
	Fill(m_deletedDataTitle, Phrase("DeletedData_Title"));
	Fill(m_deletedDataBody, Phrase("DeletedData_Body"));
	Caption(m_okButton, "DeletedData_Ok");
}

void DeletedDataDialog::Describe(engine::Description<DeletedDataDialog> &d) {
	d.Field("deletedDataTitle", &DeletedDataDialog::m_deletedDataTitle);
	d.Field("deletedDataBody", &DeletedDataDialog::m_deletedDataBody);
	d.Field("okButton", &DeletedDataDialog::m_okButton);
}
REGISTER_COMPONENT(DeletedDataDialog)
