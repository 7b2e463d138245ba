#pragma once

// The two questions, the menu that leads to all other privacy dialogs, and the error.

#include "compliance/data_policy/GDPRDialogView.h"

// Asks the player to accept the terms of service.
class NoticeDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::Notice; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;

	static void Describe(engine::Description<NoticeDialog> &d);

private:
	void Awake() override;
	void OnAccept() { m_dialogController->HideDialogWithTermsOfServiceResult(true); }

	engine::Ref<engine::RichText> m_noticeTitle;
	engine::Ref<engine::RichText> m_noticeBody;
	engine::Ref<engine::Button> m_acceptButton;
	engine::Ref<engine::UISprite> m_logo;
	bool m_showForExistingPlayers = false;
};

// Asks for the consent to personalised ads, or lets the player change their answer with a switch.
class ConsentDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::Consent; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;

	static void Describe(engine::Description<ConsentDialog> &d);

private:
	void Awake() override;
	void OnAccept() { m_dialogController->HideDialogWithConsentResult(true); }
	void OnDeny() { m_dialogController->HideDialogWithConsentResult(false); }
	void OnConsentStatusChange(bool isChecked);
	void OnOk();
	void OnBackKey() override;
	void ShowStatus(ConsentStatus status);

	engine::Ref<engine::RichText> m_consentTitle;
	engine::Ref<engine::RichText> m_consentBody;
	engine::Ref<engine::SceneObject> m_footerAllowDeny;
	engine::Ref<engine::Button> m_acceptButton;
	engine::Ref<engine::Button> m_denyButton;
	engine::Ref<engine::SceneObject> m_footerOk;
	engine::Ref<engine::Button> m_okButton;
	engine::Ref<engine::Button> m_consentChangeStatusButton;
	engine::Ref<engine::Label> m_consentStatusTitle;
	ConsentStatus m_consentStatus = ConsentStatus::NO_RESPONSE;
	// Where the player has put the switch, until they confirm it.
	std::optional<ConsentStatus> m_wipConsentStatus;
};

// The privacy menu. Its button for the consent shows only to a player who has answered.
class PrivacySettingsDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::PrivacySettings; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;

	static void Describe(engine::Description<PrivacySettingsDialog> &d);

private:
	void Awake() override;
	void OnTermsOfService();
	void OnPrivacySettings();
	void OnChangeConsentStatus();
	void OnDeleteMyData() { m_dialogController->ShowDialog(DialogType::DeleteMyData); }
	void OnShowMyData() { m_dialogController->HideDialogWithShowMyDataRequest(); }

	engine::Ref<engine::Button> m_termsOfServiceButton;
	engine::Ref<engine::Button> m_privacySettingsButton;
	engine::Ref<engine::Button> m_changeConsentStatusButton;
	engine::Ref<engine::Button> m_deleteMyDataButton;
	engine::Ref<engine::Button> m_showMyDataButton;
	engine::Ref<engine::UISprite> m_logo;
	ConsentStatus m_consentStatus = ConsentStatus::NO_RESPONSE;
};

// Says that a request has failed, or that the device is offline.
class ErrorDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::Error; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;

	static void Describe(engine::Description<ErrorDialog> &d);

private:
	void Awake() override;
	void OnOk() { m_dialogController->HideDialog(false); }
	void OnBackKey() override { OnOk(); }

	engine::Ref<engine::RichText> m_errorTitle;
	engine::Ref<engine::RichText> m_errorBody;
	engine::Ref<engine::Button> m_okButton;
	bool m_connectionError = false;
};
