#pragma once

// The two questions before the player's data is deleted, and the farewell after it.

#include "compliance/data_policy/GDPRDialogView.h"

// A question that is answered with yes or cancel. The keys of its phrases begin with the name of its type.
class DeleteQuestionView : public GDPRDialogView {
public:
	void Awake() override;
	void Retranslate() override;

protected:
	virtual void Answer(bool confirmed) = 0;

	engine::Ref<engine::RichText> m_title;
	engine::Ref<engine::RichText> m_body;
	engine::Ref<engine::RichText> m_confirmationBody;
	engine::Ref<engine::Button> m_yesButton;
	engine::Ref<engine::Button> m_cancelButton;

private:
	void OnYes() { Answer(true); }
	void OnCancel() { Answer(false); }
};

// Asks first whether the player's data is to be deleted.
class DeleteMyDataDialog : public DeleteQuestionView {
public:
	DialogType GetDialogType() const override { return DialogType::DeleteMyData; }

	static void Describe(engine::Description<DeleteMyDataDialog> &d);

private:
	void Answer(bool confirmed) override { m_dialogController->HideDialogWithDeleteMyDataRequestResult(confirmed); }
};

// Asks a second time. A yes to this question deletes the data.
class DeleteMyDataConfirmationDialog : public DeleteQuestionView {
public:
	DialogType GetDialogType() const override { return DialogType::DeleteMyDataConfirmation; }

	static void Describe(engine::Description<DeleteMyDataConfirmationDialog> &d);

private:
	void Answer(bool confirmed) override { m_dialogController->HideDialogWithDeleteMyDataResult(confirmed); }
};

// The farewell, whose button ends the game.
class DeletedDataDialog : public GDPRDialogView {
public:
	DialogType GetDialogType() const override { return DialogType::DeletedData; }
	void Retranslate() override;

	static void Describe(engine::Description<DeletedDataDialog> &d);

private:
	void Awake() override;
	void OnOk() { m_dialogController->HideDialogWithDeletedDataResult(); }

	engine::Ref<engine::RichText> m_deletedDataTitle;
	engine::Ref<engine::RichText> m_deletedDataBody;
	engine::Ref<engine::Button> m_okButton;
};
