/*
 * Runs the terms notice, the consent question, the privacy menu and the error dialog. Awake fills
 * the texts and connects the buttons, while RequestShow copies the options into members and then
 * lets GDPRDialogView do the showing. Clicks end in calls to m_dialogController, which learns the
 * player's answer or which dialog comes next; the dialogs store no answer for good. Retranslate
 * chooses texts by those members, so a member that affects a text has to be set before it runs.
 */
#include "compliance/data_policy/PrivacyDialogs.h"

#include "compliance/data_policy/SwitchButton.h"
#include "engine/core/Description.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/UISprite.h"

namespace {

constexpr const char *PRODUCT = "Wyrmhold";
constexpr const char *PARENT_FIRM = "Olvet";
// Heights of the privacy menu without and with the button for the consent.
constexpr float SHORT_MENU = 547, WHOLE_MENU = 647;

} // namespace

void NoticeDialog::Awake() {
	ShowLogo(m_logo);
	Retranslate();
	m_acceptButton->Clicked.Add({this, &NoticeDialog::OnAccept});
}

bool NoticeDialog::RequestShow(const DialogOptionMap &options) {
	// The flag picks the body text, so it is set before the texts are filled again. It stays in a
	// member so that a later Retranslate keeps the same choice.
	m_showForExistingPlayers = Option<bool>(options, DialogOptions::EXISTING_PLAYER_FIRST_TIME_AFTER_OLVET);
	Retranslate();
	return GDPRDialogView::RequestShow(options);
}

void NoticeDialog::Retranslate() {
	Fill(m_noticeTitle, Phrase("Notice_Title"));
	// The phrase for existing players takes two values, the product first and the firm second. The
	// one for new players takes the firm alone.
	Fill(m_noticeBody, m_showForExistingPlayers ? Phrase("Notice_BodyForExistingPlayers", {PRODUCT, PARENT_FIRM})
												: Phrase("Notice_BodyForNewPlayers", {PARENT_FIRM}));
	Caption(m_acceptButton, "Notice_Accept");
}

void NoticeDialog::Describe(engine::Description<NoticeDialog> &d) {
	d.Field("noticeTitle", &NoticeDialog::m_noticeTitle);
	d.Field("noticeBody", &NoticeDialog::m_noticeBody);
	d.Field("acceptButton", &NoticeDialog::m_acceptButton);
	d.Field("logo", &NoticeDialog::m_logo);
}
REGISTER_COMPONENT(NoticeDialog)

void ConsentDialog::Awake() {
	Retranslate();
	m_acceptButton->Clicked.Add({this, &ConsentDialog::OnAccept});
	m_denyButton->Clicked.Add({this, &ConsentDialog::OnDeny});
	m_okButton->Clicked.Add({this, &ConsentDialog::OnOk});
	m_consentChangeStatusButton->Get<SwitchButton>()->onToggle.Add({this, &ConsentDialog::OnConsentStatusChange});
	// The text hangs from its upper edge, and grows downwards.
	m_consentBody->SetPivot(engine::Side::Top);
	m_consentBody->SetOverflow(engine::Overflow::ResizeHeight);
}

bool ConsentDialog::RequestShow(const DialogOptionMap &options) {
	// Decides which of the two footers is shown: accept and deny for the question, or OK for
	// changing an earlier answer. Exactly one of them is active.
	bool asks = Option<bool>(options, DialogOptions::SHOW_WITH_ALLOW_DENY);
	m_consentStatus = Option<ConsentStatus>(options, DialogOptions::CONSENT_STATUS);
	ShowStatus(m_consentStatus);
	m_consentChangeStatusButton->Get<SwitchButton>()->SetIsChecked(m_consentStatus == ConsentStatus::ACCEPT);
	// A choice left from an earlier showing must not count in this one. Clearing it after the
	// switch has been set also drops anything that setting the switch may have recorded.
	m_wipConsentStatus.reset();
	m_footerAllowDeny->SetActive(asks);
	m_footerOk->SetActive(!asks);
	return GDPRDialogView::RequestShow(options);
}

void ConsentDialog::Retranslate() {
	Fill(m_consentTitle, Phrase("Consent_Title"));
	// In this text every link to a privacy policy leads to the page about ads.
	std::string body = Phrase("Consent_Body", {PARENT_FIRM});
	// The order of the two replacements matters. The first gives both kinds of link the same
	// target, and the second then moves them all to legalAds. The other way round, links that
	// began as privacyPolicyLink would stop at veskPrivacyPolicyLink. The tags must match to the
	// letter, quotes included, in the form that GlintmarkFormatter::WriteInline writes.
	body = engine::Replace(body, R"(<link="privacyPolicyLink">)", R"(<link="veskPrivacyPolicyLink">)");
	Fill(m_consentBody, engine::Replace(body, R"(<link="veskPrivacyPolicyLink">)", R"(<link="legalAds">)"));
	Caption(m_acceptButton, "Consent_Accept");
	Caption(m_denyButton, "Consent_Deny");
	Caption(m_okButton, "Consent_Ok");
}

// A player who hasn't answered sees the same "off" text as one who has denied.
void ConsentDialog::ShowStatus(ConsentStatus status) {
	m_consentStatusTitle->SetText(Phrase(status == ConsentStatus::ACCEPT ? "Consent_On" : "Consent_Off"));
}

void ConsentDialog::OnConsentStatusChange(bool isChecked) {
	// Only the pending choice and the text change here. The controller hears of it in OnOk.
	m_wipConsentStatus = isChecked ? ConsentStatus::ACCEPT : ConsentStatus::DENY;
	ShowStatus(*m_wipConsentStatus);
}

void ConsentDialog::OnOk() {
	// Takes the pending choice and clears it, or falls back on the status that the dialog was
	// shown with. From ACCEPT, one flick of the switch gives DENY and reports a change, while two
	// give ACCEPT again and report none. From NO_RESPONSE an untouched switch reports no change,
	// but flicking it on and off gives DENY, which does count as one.
	ConsentStatus chosen = std::exchange(m_wipConsentStatus, std::nullopt).value_or(m_consentStatus);
	m_dialogController->HideDialogWithConsentResultWithImmediateSync(chosen != m_consentStatus, chosen);
}

// The question itself waits for an answer.
void ConsentDialog::OnBackKey() {
	// The OK footer's state tells the two uses of the dialog apart, so the back key acts as OK
	// only when an answer is being changed.
	if (m_footerOk->IsActive())
		OnOk();
}

void ConsentDialog::Describe(engine::Description<ConsentDialog> &d) {
	d.Field("consentTitle", &ConsentDialog::m_consentTitle);
	d.Field("consentBody", &ConsentDialog::m_consentBody);
	d.Field("footerAllowDeny", &ConsentDialog::m_footerAllowDeny);
	d.Field("acceptButton", &ConsentDialog::m_acceptButton);
	d.Field("denyButton", &ConsentDialog::m_denyButton);
	d.Field("footerOk", &ConsentDialog::m_footerOk);
	d.Field("okButton", &ConsentDialog::m_okButton);
	d.Field("consentChangeStatusButton", &ConsentDialog::m_consentChangeStatusButton);
	d.Field("consentStatusTitle", &ConsentDialog::m_consentStatusTitle);
}
REGISTER_COMPONENT(ConsentDialog)

void PrivacySettingsDialog::Awake() {
	ShowLogo(m_logo);
	Retranslate();
	m_termsOfServiceButton->Clicked.Add({this, &PrivacySettingsDialog::OnTermsOfService});
	m_privacySettingsButton->Clicked.Add({this, &PrivacySettingsDialog::OnPrivacySettings});
	m_changeConsentStatusButton->Clicked.Add({this, &PrivacySettingsDialog::OnChangeConsentStatus});
	m_deleteMyDataButton->Clicked.Add({this, &PrivacySettingsDialog::OnDeleteMyData});
	m_showMyDataButton->Clicked.Add({this, &PrivacySettingsDialog::OnShowMyData});
	m_closeButton->Clicked.Add({this, &PrivacySettingsDialog::OnClose});
}

bool PrivacySettingsDialog::RequestShow(const DialogOptionMap &options) {
	bool skipsConsent = Option<bool>(options, DialogOptions::SKIP_CONSENT);
	// Hiding the button and lowering the menu belong together, and both are set on each showing,
	// so a menu that was shortened once gets its full height back.
	m_changeConsentStatusButton->Object()->SetActive(!skipsConsent);
	Get<engine::Widget>()->SetHeight(skipsConsent ? SHORT_MENU : WHOLE_MENU);
	// The menu doesn't show this status. It keeps it for OnChangeConsentStatus to pass on.
	m_consentStatus = Option<ConsentStatus>(options, DialogOptions::CONSENT_STATUS);
	return GDPRDialogView::RequestShow(options);
}

void PrivacySettingsDialog::Retranslate() {
	Caption(m_termsOfServiceButton, "PrivacySettings_TermsOfService");
	Caption(m_privacySettingsButton, "PrivacySettings_PrivacySettings");
	Caption(m_changeConsentStatusButton, "PrivacySettings_ChangeConsentStatus");
	Caption(m_deleteMyDataButton, "PrivacySettings_DeleteMyData");
	Caption(m_showMyDataButton, "PrivacySettings_ShowMyData");
}

void PrivacySettingsDialog::OnTermsOfService() {
	// The controller is told which dialog asks, and gets the request before this dialog is hidden.
	m_dialogController->HandleTermsOfServiceOpenRequest(GetDialogType());
	m_dialogController->HideDialog(false);
}

void PrivacySettingsDialog::OnPrivacySettings() {
	m_dialogController->HandlePrivacyPolicyOpenRequest(GetDialogType());
	m_dialogController->HideDialog(false);
}

void PrivacySettingsDialog::OnChangeConsentStatus() {
	// SHOW_WITH_ALLOW_DENY is left out, since the player is changing an answer here and not being
	// asked. The status goes along because ConsentDialog sets its switch from it and compares the
	// new choice with it.
	m_dialogController->ShowDialog(DialogType::Consent, {{DialogOptions::CONSENT_STATUS, m_consentStatus}});
}

void PrivacySettingsDialog::Describe(engine::Description<PrivacySettingsDialog> &d) {
	d.Field("termsOfServiceButton", &PrivacySettingsDialog::m_termsOfServiceButton);
	d.Field("privacySettingsButton", &PrivacySettingsDialog::m_privacySettingsButton);
	d.Field("changeConsentStatusButton", &PrivacySettingsDialog::m_changeConsentStatusButton);
	d.Field("deleteMyDataButton", &PrivacySettingsDialog::m_deleteMyDataButton);
	d.Field("showMyDataButton", &PrivacySettingsDialog::m_showMyDataButton);
	d.Field("logo", &PrivacySettingsDialog::m_logo);
	// This member is inherited and not declared in PrivacySettingsDialog, unlike the others in
	// this list.
	d.Field("closeButton", &PrivacySettingsDialog::m_closeButton);
}
REGISTER_COMPONENT(PrivacySettingsDialog)

void ErrorDialog::Awake() {
	Retranslate();
	m_okButton->Clicked.Add({this, &ErrorDialog::OnOk});
}

bool ErrorDialog::RequestShow(const DialogOptionMap &options) {
	// Title, body and button all depend on this flag, so it comes before Retranslate.
	m_connectionError = Option<bool>(options, DialogOptions::CONNECTION_ERROR);
	Retranslate();
	return GDPRDialogView::RequestShow(options);
}

void ErrorDialog::Retranslate() {
	Fill(m_errorTitle, Phrase(m_connectionError ? "Connection_Error_Title" : "Error_Title"));
	// A connection error takes precedence over a full disk. The disk is looked at each time the
	// texts are filled, and when it is full just the body differs, as the title and button stay
	// those of an ordinary error. The noparse tags keep a folder whose name looks like a tag from
	// being read as one.
	if (!m_connectionError && engine::Files::IsDiskFull())
		Fill(m_errorBody, Phrase("Error_BodyForFullDisk", {"<noparse>" + engine::Files::DataFolder() + "</noparse>"}));
	else
		Fill(m_errorBody, Phrase(m_connectionError ? "Connection_Error_Body" : "Error_Body"));
	Caption(m_okButton, m_connectionError ? "Connection_Error_Ok" : "Error_Ok");
}

void ErrorDialog::Describe(engine::Description<ErrorDialog> &d) {
	d.Field("errorTitle", &ErrorDialog::m_errorTitle);
	d.Field("errorBody", &ErrorDialog::m_errorBody);
	d.Field("okButton", &ErrorDialog::m_okButton);
}
REGISTER_COMPONENT(ErrorDialog)
