#pragma once

#include "compliance/moderation/ModerationDialog.h"

class HwUserModel;
namespace engine {
class Button;
class Label;
class Template;
class TextInput;
} // namespace engine

// One reason in the list of the report dialog.
class Component_Lumo_FriendReportReason : public engine::Component {
public:
	void Init(bool selectedByDefault, std::string reason, const std::string &localizationKey,
			  engine::Callback<const std::string &> onReportReasonClicked);
	void OnReasonClicked();

	static void Describe(engine::Description<Component_Lumo_FriendReportReason> &d);

private:
	engine::Ref<engine::Label> reasonLabel;
	engine::Callback<const std::string &> _onReportReasonClicked;
	std::string _reason;
};

// Takes a reason and the player's own words, and sends them to moderation. It thanks the player whatever comes of that.
class Component_Lumo_ModalReport : public ModerationDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnReportReasonClicked(const std::string &reason) { selectedReason = reason; }
	void OnReasonDetailChanged(const std::string &text);
	void OnReportUserClicked();
	void OnExitClicked() override;

	static void Describe(engine::Description<Component_Lumo_ModalReport> &d);

private:
	void Awake() override;
	void ToggleReportButton();

	engine::Ref<engine::Template> reportListItemPrefab;
	engine::Ref<engine::SceneObject> reportListParent;
	engine::Ref<engine::Label> reportLabel;
	engine::Ref<engine::Label> detailPlaceholderLabel;
	engine::Ref<engine::TextInput> detailInput;
	engine::Ref<engine::Button> reportButton;
	std::shared_ptr<HwUserModel> friend_;
	std::string selectedReason;
	std::string reportReasonDetail;
};

// The thanks for a report.
class Component_Lumo_ModalReportOkay : public ModerationDialog {
public:
	// The template holds all texts of this dialog.
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) override {}
	void OnExitClicked() override;

	static void Describe(engine::Description<Component_Lumo_ModalReportOkay> &d);
};
