// The player asks for a copy of their data, or has it deleted.

#include "compliance/data_policy/GDPRClientService.h"
#include "compliance/data_policy/GDPRDialogController.h"
#include "compliance/data_policy/IGDPRClientAPIAdapter.h"

using namespace GDPRClientServiceConsts;
using engine::Ref;

// The dialog comes before the spinner goes: HideLoading turns the whole canvas off while the
// current type is None, which is the state after the asking dialog has closed. Once ShowDialog has
// recorded the new type, the canvas stays up.
void GDPRClientService::ShowAnswer(DialogType type, DialogOptionMap options) {
	m_dialogController->ShowDialog(type, std::move(options));
	m_dialogController->HideLoading();
}

// Both arguments are ignored, so each failure ends in the same error dialog, whatever the service
// answered.
void GDPRClientService::OnRequestFailed(const HwRESTErrorResponse &, const std::string &) {
	ShowAnswer(DialogType::Error);
}

// Show my data

void GDPRClientService::OnShowMyDataRequest() {
	// The dialog waits for the next frame because the controller hides its current dialog right
	// after raising a decision. One shown straight from here would be closed again at once.
	if (!ConnectionErrorOccured())
		ShowNextFrame(DialogType::ShowMyData);
}

void GDPRClientService::OnShowMyData(const std::string &email) {
	if (ConnectionErrorOccured())
		return;
	// The spinner must be on before this handler returns. The controller then hides the asking
	// dialog, and keeps the canvas only if the spinner is active.
	m_dialogController->ShowLoading();
	ShowPersonalDataRequestRESTRequest request;
	FillCommonFields(request);
	request.Email = email;
	// The address is captured by value, since the answer may come long after this call has ended.
	// The confirmation dialog needs it to send it back along with the code.
	auto sent = [this, email](const auto &, const auto &) {
		ShowAnswer(DialogType::Confirmation, {{DialogOptions::CONFIRMATION_EMAIL, email}});
	};
	m_adapter->ShowPersonalDataRequest(request, {Ref(this), sent}, {this, &GDPRClientService::OnRequestFailed});
	// Counted when the request goes out, not when it is answered, so failed requests are in the
	// count too.
	SendFunnel("show_my_data", "submit_email");
}

void GDPRClientService::OnConfirmation(const std::string &email, const std::string &code) {
	if (ConnectionErrorOccured())
		return;
	m_dialogController->ShowLoading();
	VerifyEmailForShowPersonalDataRESTRequest request;
	FillCommonFields(request);
	request.Email = email;
	request.EmailVerificationCode = code;
	auto verified = [this](const auto &, const auto &) { ShowAnswer(DialogType::Success); };
	m_adapter->VerifyEmailForShowPersonalData(request, {Ref(this), verified},
											  {this, &GDPRClientService::OnRequestFailed});
	SendFunnel("show_my_data", "submit_code");
}

void GDPRClientService::OnRequestNewCode(const std::string &) {
	SendFunnel("show_my_data", "request_new_code");
	// Nothing is sent from here. The player is back at the address dialog, and submitting there
	// runs OnShowMyData, which makes the new request.
	ShowNextFrame(DialogType::ShowMyData);
}

void GDPRClientService::OnRequestCode(const std::optional<std::string> &email) {
	SendFunnel("show_my_data", "enter_code");
	handleRequestCodeAction(email);
}

// Without an address the service is asked for the one that it knows.
void GDPRClientService::handleRequestCodeAction(const std::optional<std::string> &email) {
	// Only a missing address leads to the query below. One that is given opens the code dialog
	// without a request.
	if (email) {
		ShowNextFrame(DialogType::Confirmation, {{DialogOptions::CONFIRMATION_EMAIL, *email}});
		return;
	}
	m_dialogController->ShowLoading();
	GetUserDataRESTRequest request;
	FillCommonFields(request);
	// Three ways on: no known address returns the player to the address dialog with an error, a
	// verified one needs no code, and any other asks for the code. A reply without
	// "emailIsVerified" counts as not verified.
	auto answered = [this](const GetUserDataRESTResponse &user, const std::string &) {
		std::optional<std::string> known = user.TextOf("email");
		if (!known)
			ShowAnswer(DialogType::ShowMyData, {{DialogOptions::SHOW_ENTER_EMAIL_ERROR, true}});
		else if (user.IsTrue("emailIsVerified"))
			ShowAnswer(DialogType::Success);
		else
			ShowAnswer(DialogType::Confirmation, {{DialogOptions::CONFIRMATION_EMAIL, *known}});
	};
	m_adapter->GetUserData(request, {Ref(this), answered}, {this, &GDPRClientService::OnRequestFailed});
}

// Delete my data

void GDPRClientService::OnDeleteDataRequest(bool confirmed) {
	// A refusal ends here, before the connection is looked at.
	if (!confirmed || ConnectionErrorOccured())
		return;
	SendFunnel("delete_my_data", "confirm_first");
	ShowNextFrame(DialogType::DeleteMyDataConfirmation);
}

void GDPRClientService::OnDeleteDataConfirmedRequest(bool confirmed) {
	if (!confirmed || ConnectionErrorOccured())
		return;
	m_dialogController->ShowLoading();
	DeletePersonalDataRequestRESTRequest request;
	FillCommonFields(request);
	// What is stored on the device is touched only after the service has reported success, so a
	// failed request leaves it as it was.
	auto deleted = [this](const auto &, const auto &) { OnDataDeleted(); };
	m_adapter->DeletePersonalDataRequest(request, {Ref(this), deleted}, {this, &GDPRClientService::OnRequestFailed});
}

// The spinner stays on, so the canvas covers the game until it quits.
void GDPRClientService::OnDataDeleted() {
	m_persistenceService->SetBool(KEY__TERMS_STATUS, false, true);
	m_persistenceService->SetInt(KEY__CONSENT_STATUS, int(ConsentStatus::NO_RESPONSE), true);
	SendFunnel("delete_my_data", "confirm_second");
	m_onDeleteDataFromDevice();
	// The game quits after this wait even if the player never answers the last dialog.
	delayedCall(WAIT_TIME_BEFORE_CLOSE, &GDPRClientService::QuitApplication);
	ShowNextFrame(DialogType::DeletedData);
}

void GDPRClientService::OnDeletedDataRequest() {
	if (ConnectionErrorOccured())
		return;
	// The player's answer quits at once, ahead of the delayed call that OnDataDeleted has set up.
	SendFunnel("delete_my_data", "ok");
	QuitApplication();
}
