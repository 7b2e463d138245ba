#pragma once

#include "compliance/moderation/ModerationDialog.h"

class HwUserModel;
namespace engine {
class Button;
class Label;
} // namespace engine

// Asks whether another player is to be blocked or reported. Whoever was reported lately can only be blocked.
class Component_Lumo_ModalBlockOrReport : public ModerationDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnBlockUserClicked();
	// This dialog comes back when the report is left unsent.
	void OnReportUserClicked();

	static void Describe(engine::Description<Component_Lumo_ModalBlockOrReport> &d);

private:
	engine::Ref<engine::Label> profileNameLabel;
	engine::Ref<engine::Label> actionLabel;
	engine::Ref<engine::Button> reportButton;
	std::shared_ptr<HwUserModel> _friend;
	engine::Callback<> _onBlockAction;
};

// Asks once more before another player is blocked or unblocked.
class Component_Lumo_ModalBlockUnBlock : public ModerationDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnActionButtonClicked();

	static void Describe(engine::Description<Component_Lumo_ModalBlockUnBlock> &d);

private:
	engine::Ref<engine::Label> title;
	engine::Ref<engine::Label> description;
	engine::Ref<engine::Label> question;
	engine::Ref<engine::Label> bottomInfoText;
	engine::Ref<engine::Label> profileNameLabel;
	engine::Ref<engine::Label> actionButtonLabel;
	std::shared_ptr<HwUserModel> _friend;
	engine::Callback<> _onAction;
};
