/*
 * Runs the dialog for reporting a friend, its list of reasons and the thanks that follow. Awake
 * builds the list once, InitFromDefinition sets the friend and clears the text, and the input's
 * Changed event keeps the text, the placeholder and the report button in step. A click on a reason
 * travels through the callback given to Init back to the dialog, which remembers its id. Sending
 * hands id, text and language to the moderation service and swaps the dialog for the thanks
 * without waiting for an answer.
 */
#include "compliance/moderation/ReportDialogs.h"

#include "compliance/moderation/FriendReportManager.h"
#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/LanguageSource.h"
#include "foundation/text/ScriptLocalization.h"
#include "social/HwUserModel.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/AsTyped.h"

namespace {

constexpr const char *k_report = "Modal_Report";
constexpr const char *k_reportOkay = "Modal_ReportOkay";
constexpr const char *k_blockOrReport = "Modal_BlockOrReport";

// The name under which the texts know the game's language, such as "Chinese (Simplified)".
std::string LanguageName() {
	// A code that isn't in the table gives an empty name, for which the service puts in the
	// system's language.
	for (const LanguageSource::Language &language : LanguageSource::LANGUAGES)
		if (language.code == LanguageManager::CurrentLangaugeCode())
			return std::string(language.name);
	return {};
}

} // namespace

// Has to run before the first click, since OnReasonClicked calls the callback stored here with the
// reason stored here.
void Component_Lumo_FriendReportReason::Init(bool selectedByDefault, std::string reason,
											 const std::string &localizationKey,
											 engine::Callback<const std::string &> onReportReasonClicked) {
	_onReportReasonClicked = std::move(onReportReasonClicked);
	_reason = std::move(reason);
	reasonLabel->SetText(ScriptLocalization::Get(localizationKey));
	Get<engine::Toggle>()->SetValue(selectedByDefault);
}

void Component_Lumo_FriendReportReason::OnReasonClicked() {
	_onReportReasonClicked(_reason);
	AudioManager::Play(&AudioManager::SFX_Friend_ShowHideFriend);
}

void Component_Lumo_FriendReportReason::Describe(engine::Description<Component_Lumo_FriendReportReason> &d) {
	d.Field("reasonLabel", &Component_Lumo_FriendReportReason::reasonLabel);
	d.Operation("OnReasonClicked", &Component_Lumo_FriendReportReason::OnReasonClicked);
}
REGISTER_COMPONENT(Component_Lumo_FriendReportReason)

void Component_Lumo_ModalReport::Awake() {
	// Without a moderation service the dialog falls back on the fixed list, so it still has
	// reasons to show.
	std::vector<ReportReason> reasons =
		Moderation() ? Moderation()->GetReportReasons() : FriendReportManager::REPORT_REASONS();
	// The first entry is recognised by its address, so the loop must go by reference; with copies
	// no reason would be preselected.
	for (const ReportReason &reason : reasons)
		engine::Instantiate(reportListItemPrefab, reportListParent)
			->Get<Component_Lumo_FriendReportReason>()
			->Init(&reason == &reasons.front(), reason.id, FriendReportManager::GetReasonLocalizationKey(reason),
				   {this, &Component_Lumo_ModalReport::OnReportReasonClicked});
	// Set by hand to match the preselected toggle, so that a player who never touches the list
	// still sends a reason.
	if (!reasons.empty())
		selectedReason = reasons.front().id;
	reportListParent->Get<engine::Grid>()->RepositionLater();
	detailInput->Changed.Add({this, &Component_Lumo_ModalReport::OnReasonDetailChanged});
}

void Component_Lumo_ModalReport::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// A definition of another type, or one without a friend, leaves the dialog as it was.
	auto record = std::dynamic_pointer_cast<ModalReportDefinition>(definition);
	if (!record || !record->friend_)
		return;
	friend_ = record->friend_;
	// The tags opened before the name are closed right after it, so the rest of the sentence keeps
	// its normal look.
	reportLabel->SetText(engine::Format(ScriptLocalization::Get("Script/Report_Desc"),
										"[c][851205]" + AsTyped(friend_->Name) + "[-][/c]"));
	detailPlaceholderLabel->SetText(ScriptLocalization::Get("Dialogs/Report_Detail_Placeholder"));
	detailInput->SetValue("");
	// Called directly so that the stored text, the placeholder and the button are reset even if
	// setting the input raises no Changed event.
	OnReasonDetailChanged("");
}

void Component_Lumo_ModalReport::OnReasonDetailChanged(const std::string &text) {
	reportReasonDetail = text;
	detailPlaceholderLabel->Object()->SetActive(text.empty());
	ToggleReportButton();
}

void Component_Lumo_ModalReport::ToggleReportButton() {
	// At least one character other than a space is needed: "" and "   " disable the button, " a"
	// enables it.
	reportButton->SetEnabled(reportReasonDetail.find_first_not_of(' ') != std::string::npos);
}

void Component_Lumo_ModalReport::OnReportUserClicked() {
	// Ignores clicks while the dialog isn't open, and clicks before a friend has been set.
	if (!IsOpen() || !friend_)
		return;
	if (reportReasonDetail.empty()) {
		ToggleReportButton();
		return;
	}
	// The queue hides this dialog, and plays the sound of that.
	PopupManager::Show(k_reportOkay, PopupAdditionMode::STACK);
	// The returned Pending is dropped, yet the report goes on in its own routine, and a failure
	// ends up in the service's log. The id also fills the second member, which the service doesn't
	// read. Without a service nothing is sent, though the thanks still appear.
	if (IPictoloomService *moderation = Moderation())
		moderation->SubmitReport(friend_->TarnquillId, {selectedReason, selectedReason, reportReasonDetail},
								 LanguageName());
	// After a report the dialog that offered the choice to block or report goes as well, so the
	// player doesn't come back to it from the thanks.
	PopupManager::RemoveFromQueue(k_report);
	PopupManager::RemoveFromQueue(k_blockOrReport);
}

// Leaving without a report removes just this dialog; a block-or-report dialog in the queue stays
// there.
void Component_Lumo_ModalReport::OnExitClicked() {
	Close();
	PopupManager::RemoveFromQueue(k_report);
}

void Component_Lumo_ModalReport::Describe(engine::Description<Component_Lumo_ModalReport> &d) {
	using Self = Component_Lumo_ModalReport;
	d.Base<ModerationDialog>();
	// This code never assigns these references itself; they are filled in through the names given
	// here, which therefore have to match the template.
	d.Field("reportListItemPrefab", &Self::reportListItemPrefab);
	d.Field("reportListParent", &Self::reportListParent);
	d.Field("reportLabel", &Self::reportLabel);
	d.Field("detailPlaceholderLabel", &Self::detailPlaceholderLabel);
	d.Field("detailInput", &Self::detailInput);
	d.Field("reportButton", &Self::reportButton);
	d.Operation("OnReportUserClicked", &Self::OnReportUserClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalReport)

void Component_Lumo_ModalReportOkay::OnExitClicked() {
	Close();
	PopupManager::RemoveFromQueue(k_reportOkay);
}

void Component_Lumo_ModalReportOkay::Describe(engine::Description<Component_Lumo_ModalReportOkay> &d) {
	d.Base<ModerationDialog>();
}
REGISTER_COMPONENT(Component_Lumo_ModalReportOkay)
