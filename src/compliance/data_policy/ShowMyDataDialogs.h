#pragma once

// The three steps to a copy of the player's data: their address, the code that was sent there, and the success.

#include "compliance/data_policy/GDPRDialogView.h"

namespace engine {
class TextInput;
}

// A dialog with a field to type into, and a message about it that goes as soon as the player types again.
class GDPREntryView : public GDPRDialogView {
public:
	void Update() override;

protected:
	void BeginEntry(bool showsMessage);
	void ShowMessage();

	engine::Ref<engine::TextInput> m_inputField;
	engine::Ref<engine::Label> m_errorMessage;

private:
	std::string m_currentText;
};

// Asks for the player's e-mail address.
class ShowMyDataDialog : public GDPREntryView {
public:
	DialogType GetDialogType() const override { return DialogType::ShowMyData; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;
	// Its letters and digits may be of any script. The part after the last dot has two to four of them.
	static bool IsValidEmail(std::string_view text);

	static void Describe(engine::Description<ShowMyDataDialog> &d);

private:
	void Awake() override;
	void OnEnterCode();
	void OnSubmit();

	engine::Ref<engine::RichText> m_showMyDataTitle;
	engine::Ref<engine::RichText> m_showMyDataBody;
	engine::Ref<engine::RichText> m_emailTitle;
	engine::Ref<engine::Button> m_enterCodeButton;
	engine::Ref<engine::Button> m_submitButton;
};

// Asks for the code that was sent to an address. Without an address it goes back to asking for one.
class ConfirmationDialog : public GDPREntryView {
public:
	DialogType GetDialogType() const override { return DialogType::Confirmation; }
	bool RequestShow(const DialogOptionMap &options) override;
	void Retranslate() override;

	static void Describe(engine::Description<ConfirmationDialog> &d);

private:
	void Awake() override;
	void OnRequestNewCode() { m_dialogController->HideDialogWithNewCodeRequest(m_email); }
	void OnSubmit();

	engine::Ref<engine::RichText> m_confirmationTitle;
	engine::Ref<engine::RichText> m_confirmationBody;
	engine::Ref<engine::RichText> m_codeTitle;
	engine::Ref<engine::RichText> m_localMailNote;
	engine::Ref<engine::Button> m_requestNewCodeButton;
	engine::Ref<engine::Button> m_submitButton;
	std::string m_email;
};

// Says that the copy is on its way.
class SuccessDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::Success; }
	void Retranslate() override;

	static void Describe(engine::Description<SuccessDialog> &d);

private:
	void Awake() override;
	void OnOk() { m_dialogController->HideDialog(false); }
	void OnBackKey() override { OnOk(); }

	engine::Ref<engine::RichText> m_successTitle;
	engine::Ref<engine::RichText> m_successBody;
	engine::Ref<engine::Button> m_okButton;
};
