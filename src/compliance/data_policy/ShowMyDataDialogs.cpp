/*
 * Runs the dialogs through which a player asks for their data: one takes the e-mail address, one
 * takes the code, and one reports success. The first two share GDPREntryView, which holds the
 * input field, its error message and the last text seen, and hides the message as soon as the text
 * changes. ShowMyDataDialog gives a valid address to the controller. ConfirmationDialog must be
 * shown with an address, which it returns together with the code; without one it sends the player
 * back to the first dialog.
 */
#include "compliance/data_policy/ShowMyDataDialogs.h"

#include "engine/core/Description.h"
#include "engine/text/Strings.h"
#include "engine/text/Utf.h"
#include "engine/web/Web.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/TextInput.h"
#include "platform/Deployment.h"
#include "platform/local/LoopbackServer.h"
#include "platform/local/PersonalData.h"

#include <algorithm>

#include <utf8proc.h>

namespace {

// Many scripts write their vowels as marks on a letter, so those count too.
bool IsWordCharacter(char32_t character) {
	utf8proc_category_t category = utf8proc_category(utf8proc_int32_t(character));
	// This relies on the order of utf8proc's categories, in which the five kinds of letter are
	// followed directly by nonspacing and spacing marks. Enclosing marks fall outside the range,
	// and of the numbers only decimal digits count.
	return (category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_MC) || category == UTF8PROC_CATEGORY_ND ||
		   character == '_';
}

// Whether it has at least one character, and only word characters and those signs.
bool IsWord(std::string_view text, std::u32string_view signs) {
	// NextCharacter moves the position on, so the loop has no step of its own. The signs are a set
	// of single characters, and their order means nothing.
	for (size_t at = 0; at < text.size();)
		if (char32_t character = engine::NextCharacter(text, at);
			!IsWordCharacter(character) && signs.find(character) == signs.npos)
			return false;
	return !text.empty();
}

// A running local server isn't enough, since the deployment may still point the data-policy
// service at another address.
bool IsMailLocal() {
	return LoopbackServer::IsRunning() &&
		   Deployment::Get().data_policy.address == LoopbackServer::Address("data_policy");
}

} // namespace

void GDPREntryView::Update() {
	// Comparing texts is how typing is noticed, so code that changes the field itself must bring
	// m_currentText into line, as BeginEntry and ShowMessage do.
	if (m_inputField->Value() == m_currentText)
		return;
	m_currentText = m_inputField->Value();
	m_errorMessage->Object()->SetActive(false);
}

// Emptying the field must not count as typing, or the message would go in its first frame.
void GDPREntryView::BeginEntry(bool showsMessage) {
	m_inputField->SetValue("");
	m_currentText.clear();
	m_errorMessage->Object()->SetActive(showsMessage);
}

// Enter may come in the same frame as the last letter, and the player types on to mend the entry.
void GDPREntryView::ShowMessage() {
	m_currentText = m_inputField->Value();
	m_errorMessage->Object()->SetActive(true);
	m_inputField->Select();
}

bool ShowMyDataDialog::IsValidEmail(std::string_view text) {
	std::vector<std::string_view> halves = engine::Split(text, '@');
	// There must be exactly one @. The part before it may hold word characters, hyphens and dots.
	if (halves.size() != 2 || !IsWord(halves[0], U"-."))
		return false;
	std::vector<std::string_view> labels = engine::Split(halves[1], '.');
	// The last label must have 2 to 4 characters, counted as characters and not bytes, so that
	// other scripts are measured alike. With "x.abc" after the @ the ending is 3 and passes, while
	// "x.abcde" gives 5 and fails. A lone "x" gives 0, which fails the same test.
	size_t ending = labels.size() >= 2 ? engine::CountCharacters(labels.back()) : 0;
	return ending >= 2 && ending <= 4 &&
		   std::ranges::all_of(labels, [](std::string_view label) { return IsWord(label, U"-"); });
}

void ShowMyDataDialog::Awake() {
	Retranslate();
	m_enterCodeButton->Clicked.Add({this, &ShowMyDataDialog::OnEnterCode});
	m_submitButton->Clicked.Add({this, &ShowMyDataDialog::OnSubmit});
	m_closeButton->Clicked.Add({this, &ShowMyDataDialog::OnClose});
	// Enter does the same as the submit button. The text that comes with the event is ignored,
	// because OnSubmit reads the field.
	m_inputField->Submitted.Add({engine::Ref(this), [this](const std::string &) { OnSubmit(); }});
}

bool ShowMyDataDialog::RequestShow(const DialogOptionMap &options) {
	// The message is up from the start when ConfirmationDialog has sent the player back here for
	// want of an address.
	BeginEntry(Option<bool>(options, DialogOptions::SHOW_ENTER_EMAIL_ERROR));
	return GDPRDialogView::RequestShow(options);
}

void ShowMyDataDialog::Retranslate() {
	Fill(m_showMyDataTitle, Phrase("ShowMyData_Title"));
	Fill(m_showMyDataBody, Phrase("ShowMyData_Body"));
	Fill(m_emailTitle, Phrase("ShowMyData_EmailTitle"));
	Caption(m_enterCodeButton, "ShowMyData_EnterCode");
	Caption(m_submitButton, "ShowMyData_Submit");
	m_errorMessage->SetText(Phrase("ShowMyData_EmailMessage"));
}

void ShowMyDataDialog::OnEnterCode() {
	const std::string &email = m_inputField->Value();
	// An address that isn't valid shows no message here, unlike in OnSubmit. The controller is
	// simply given none.
	m_dialogController->HideDialogWithEnterCodeRequest(IsValidEmail(email) ? std::optional(email) : std::nullopt);
}

void ShowMyDataDialog::OnSubmit() {
	if (IsValidEmail(m_inputField->Value()))
		m_dialogController->HideDialogWithShowMyDataResult(m_inputField->Value());
	else
		ShowMessage();
}

void ShowMyDataDialog::Describe(engine::Description<ShowMyDataDialog> &d) {
	d.Field("showMyDataTitle", &ShowMyDataDialog::m_showMyDataTitle);
	d.Field("showMyDataBody", &ShowMyDataDialog::m_showMyDataBody);
	d.Field("emailTitle", &ShowMyDataDialog::m_emailTitle);
	d.Field("enterCodeButton", &ShowMyDataDialog::m_enterCodeButton);
	d.Field("submitButton", &ShowMyDataDialog::m_submitButton);
	// The input field belongs to GDPREntryView, and each entry dialog gives it a name of its own:
	// this one here, and codeInputField in ConfirmationDialog.
	d.Field("emailInputField", &ShowMyDataDialog::m_inputField);
	d.Field("errorMessage", &ShowMyDataDialog::m_errorMessage);
	d.Field("closeButton", &ShowMyDataDialog::m_closeButton);
}
REGISTER_COMPONENT(ShowMyDataDialog)

void ConfirmationDialog::Awake() {
	Retranslate();
	m_requestNewCodeButton->Clicked.Add({this, &ConfirmationDialog::OnRequestNewCode});
	m_submitButton->Clicked.Add({this, &ConfirmationDialog::OnSubmit});
	m_closeButton->Clicked.Add({this, &ConfirmationDialog::OnClose});
	m_inputField->Submitted.Add({engine::Ref(this), [this](const std::string &) { OnSubmit(); }});
}

bool ConfirmationDialog::RequestShow(const DialogOptionMap &options) {
	auto email = Option<std::string>(options, DialogOptions::CONFIRMATION_EMAIL);
	// The code is sent along with the address, so there is no use in asking for it without one.
	// The answer false tells the caller that another dialog has taken this one's place, and the
	// early return leaves this dialog's own state as it was.
	if (email.empty()) {
		m_dialogController->ShowDialog(DialogType::ShowMyData, {{DialogOptions::SHOW_ENTER_EMAIL_ERROR, true}});
		return false;
	}
	// The field of this dialog holds the code, so the address is kept apart until OnSubmit needs
	// it.
	m_email = email;
	BeginEntry(false);
	// The note names a folder on this device, which helps only if the mail is written there.
	// Retranslate fills its text whether or not it is visible.
	m_localMailNote->Object()->SetActive(IsMailLocal());
	return GDPRDialogView::RequestShow(options);
}

void ConfirmationDialog::Retranslate() {
	Fill(m_confirmationTitle, Phrase("Confirmation_Title"));
	Fill(m_confirmationBody, Phrase("Confirmation_Body"));
	Fill(m_codeTitle, Phrase("Confirmation_Code"));
	Caption(m_requestNewCodeButton, "Confirmation_RequestNewCode");
	Caption(m_submitButton, "Confirmation_Submit");
	m_errorMessage->SetText(Phrase("Confirmation_CodeMessage"));
	Fill(m_localMailNote, Phrase("Confirmation_LocalMail", {"<noparse>" + LocalService::MailFolder() + "</noparse>"}));
}

void ConfirmationDialog::OnSubmit() {
	// Only an empty code is stopped here. Whether a code is right isn't decided in this dialog.
	if (m_inputField->Value().empty())
		ShowMessage();
	else
		m_dialogController->HideDialogWithConfirmationResult(m_email, m_inputField->Value());
}

void ConfirmationDialog::Describe(engine::Description<ConfirmationDialog> &d) {
	d.Field("confirmationTitle", &ConfirmationDialog::m_confirmationTitle);
	d.Field("confirmationBody", &ConfirmationDialog::m_confirmationBody);
	d.Field("codeTitle", &ConfirmationDialog::m_codeTitle);
	d.Field("localMailNote", &ConfirmationDialog::m_localMailNote);
	d.Field("requestNewCodeButton", &ConfirmationDialog::m_requestNewCodeButton);
	d.Field("submitButton", &ConfirmationDialog::m_submitButton);
	d.Field("codeInputField", &ConfirmationDialog::m_inputField);
	d.Field("errorMessage", &ConfirmationDialog::m_errorMessage);
	d.Field("closeButton", &ConfirmationDialog::m_closeButton);
}
REGISTER_COMPONENT(ConfirmationDialog)

void SuccessDialog::Awake() {
	// None of these texts depends on an option, so it is enough to fill them here and whenever
	// Retranslate is called again.
	Retranslate();
	m_okButton->Clicked.Add({this, &SuccessDialog::OnOk});
}

void SuccessDialog::Retranslate() {
	Fill(m_successTitle, Phrase("Success_Title"));
	Fill(m_successBody, Phrase("Success_Body"));
	Caption(m_okButton, "Success_Ok");
}

void SuccessDialog::Describe(engine::Description<SuccessDialog> &d) {
	d.Field("successTitle", &SuccessDialog::m_successTitle);
	d.Field("successBody", &SuccessDialog::m_successBody);
	d.Field("okButton", &SuccessDialog::m_okButton);
}
REGISTER_COMPONENT(SuccessDialog)
