/*
 * Fills two dialogs about another player and handles their buttons. The first offers blocking or
 * reporting. Its block button replaces it with the second, handing on the friend and the callback,
 * and the callback runs once the player confirms there. InitFromDefinition has to accept a record
 * before the buttons have a friend to work with.
 */
#include "compliance/moderation/BlockDialogs.h"

#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "social/HwUserModel.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

void Component_Lumo_ModalBlockOrReport::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// A definition of another kind, or one without a friend, leaves the dialog as it was.
	auto record = std::dynamic_pointer_cast<ModalBlockOrReportDefinition>(definition);
	if (!record || !record->friend_)
		return;
	// The dialog shares ownership of the friend, because the buttons need it long after the
	// definition has been read.
	_friend = record->friend_;
	_onBlockAction = record->onBlockAction;
	profileNameLabel->SetText(_friend->Name);
	// Without the moderation service reporting counts as unavailable, and the null check comes
	// first so that CanReport isn't called on nothing. The same flag picks the text and enables
	// the button, so the two agree.
	bool canReport = Moderation() && Moderation()->CanReport(_friend->TarnquillId);
	actionLabel->SetText(ScriptLocalization::Get(canReport ? "Dialogs/Block_Report_Question"
														   : "Dialogs/Block_Reporting_User_Already_Reported"));
	reportButton->SetEnabled(canReport);
}

// After either button the queue hides this dialog and plays the sound of that.
void Component_Lumo_ModalBlockOrReport::OnBlockUserClicked() {
	// The flag true asks for blocking, not unblocking. The callback is only handed on here.
	if (IsOpen())
		PopupManager::Show(std::make_shared<ModalBlockUnBlockDefinition>(true, _friend, _onBlockAction),
						   PopupAdditionMode::REPLACE);
}

void Component_Lumo_ModalBlockOrReport::OnReportUserClicked() {
	if (IsOpen())
		PopupManager::Show(std::make_shared<ModalReportDefinition>(_friend), PopupAdditionMode::STACK);
}

void Component_Lumo_ModalBlockOrReport::Describe(engine::Description<Component_Lumo_ModalBlockOrReport> &d) {
	using Self = Component_Lumo_ModalBlockOrReport;
	// The base description adds OnExitClicked, so it isn't listed again. The names are plain
	// strings and don't follow when a member is renamed.
	d.Base<ModerationDialog>();
	d.Field("profileNameLabel", &Self::profileNameLabel);
	d.Field("actionLabel", &Self::actionLabel);
	d.Field("reportButton", &Self::reportButton);
	d.Operation("OnBlockUserClicked", &Self::OnBlockUserClicked);
	d.Operation("OnReportUserClicked", &Self::OnReportUserClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalBlockOrReport)

void Component_Lumo_ModalBlockUnBlock::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto record = std::dynamic_pointer_cast<ModalBlockUnBlockDefinition>(definition);
	if (!record || !record->friend_)
		return;
	_friend = record->friend_;
	_onAction = record->onAction;
	// Picks one of two terms by the direction of the action: for a block, the question below is
	// "Dialogs/Block_Question", otherwise "Dialogs/Unblock_Question". It captures by reference, so
	// it must not outlive this call.
	auto text = [&](const char *block, const char *unblock) {
		return ScriptLocalization::Get(record->isBlockAction ? block : unblock);
	};
	title->SetText(text("Dialogs/Friend_Block_Button", "Dialogs/Friend_Unblock_Button"));
	// The button takes its text from the title, which must therefore be set first.
	actionButtonLabel->SetText(title->Text());
	description->SetText(text("Dialogs/Block_Desc", "Dialogs/Unblock_Report_Desc"));
	question->SetText(text("Dialogs/Block_Question", "Dialogs/Unblock_Question"));
	bottomInfoText->SetText(text("Dialogs/Block_Desc2", "Dialogs/Unblock_Desc2"));
	profileNameLabel->SetText(_friend->Name);
}

void Component_Lumo_ModalBlockUnBlock::OnActionButtonClicked() {
	if (!IsOpen())
		return;
	// The opener's callback runs while the dialog is still open. Close then starts the hiding,
	// after which the check above turns further presses away.
	_onAction();
	Close();
}

void Component_Lumo_ModalBlockUnBlock::Describe(engine::Description<Component_Lumo_ModalBlockUnBlock> &d) {
	using Self = Component_Lumo_ModalBlockUnBlock;
	d.Base<ModerationDialog>();
	d.Field("title", &Self::title);
	d.Field("description", &Self::description);
	d.Field("question", &Self::question);
	d.Field("bottomInfoText", &Self::bottomInfoText);
	d.Field("profileNameLabel", &Self::profileNameLabel);
	d.Field("actionButtonLabel", &Self::actionButtonLabel);
	d.Operation("OnActionButtonClicked", &Self::OnActionButtonClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalBlockUnBlock)
