/*
 * Shows the feedback form and, on OK, posts its text with the player's id to the partner's
 * address. Show readies the field, OK locks it and starts the upload as a routine that isn't tied
 * to the form, and closing only hides the form through its transition. How the upload ended goes
 * to the log alone.
 */
#include "devtools/Modal_Feedback.h"

#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/web/Web.h"
#include "engine/widgets/TextInput.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/SceneAttachment.h"
#include "framework/user/UserData.h"
#include "framework/web/HwREST.h"
#include "platform/Deployment.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

void Modal_Feedback::Show() {
	Object()->SetActive(true);
	m_localNote->SetActive(engine::Web::IsThisMachine(Deployment::Get().partner.address));
	CodeInputField->SetPlaceholder(ScriptLocalization::Get("Feedback/Placeholder"));
	// The same form is shown again and again, so the text and the lock that the last OK left are
	// undone here.
	CodeInputField->SetValue("");
	CodeInputField->SetEnabled(true);
	m_transitioner->Show();
}

// The upload runs elsewhere, for the form's own routines end when it is hidden.
void Modal_Feedback::OnClick_OKButton() {
	CodeInputField->SetEnabled(false);
	SceneAttachment::AttachCoroutine(Upload(CodeInputField->Value()));
}

void Modal_Feedback::OnClick_CloseButton() {
	m_transitioner->Hide();
}

// It is static and takes its text by value, so the routine keeps its own copy and needs nothing of
// the form while it waits.
engine::Routine Modal_Feedback::Upload(std::string contents) {
	const auto &partner = Deployment::Get().partner;
	std::shared_ptr<engine::WebReply> reply = engine::Web::PostForm(
		partner.address + "/Public/uploadFeedbackImg", {{"contents", contents},
														{"uid", engine::ToText(UserData::nUserID)},
														{"gametype", "1"},
														{"submit", "Submit"},
														{"user_type", "36"},
														{"token", MD5Tool::CalculateMD5Hash(partner.feedback_seed)}});
	co_await reply;
	engine::Log::Info(reply->Succeeded() ? "Form upload complete!" : reply->Failure());
}

void Modal_Feedback::Describe(engine::Description<Modal_Feedback> &d) {
	d.Field("CodeInputField", &Modal_Feedback::CodeInputField);
	d.Field("m_transitioner", &Modal_Feedback::m_transitioner);
	d.Field("localNote", &Modal_Feedback::m_localNote);
	d.Operation("Show", &Modal_Feedback::Show);
	d.Operation("OnClick_OKButton", &Modal_Feedback::OnClick_OKButton);
	d.Operation("OnClick_CloseButton", &Modal_Feedback::OnClick_CloseButton);
}
REGISTER_COMPONENT(Modal_Feedback)
