/*
 * Settles what becomes of the cloud's game once the player keeps the local one. Both handlers hide
 * the dialog and take the record out of it, so a choice is carried out once. Keeping the game here
 * resolves the mismatch at once; uploading asks first, then Overwrite obtains the Facebook link,
 * resolves the mismatch and has TellOutcome report the result.
 */
#include "cloud/Modal_CloudSaveUploadChoice.h"

#include "cloud/HUD_Button_CloudSettings.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/core/Description.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"

using namespace QDConsts;
using Action = HwCloudSaveMismatch::Action;
using Mismatch = std::shared_ptr<HwCloudSaveMismatch>;

namespace {

constexpr const char *SCREEN = CLOUD_FUNNEL_SCREEN__UPLOAD_CHOICE;
constexpr auto Text = ScriptLocalization::Get;

// Used as the callback of ResolveMismatch and also called directly when the link is refused, so
// both failures read the same to the player.
void TellOutcome(bool isUploaded) {
	if (isUploaded)
		CloudDialog::Tell(Text("Script/CloudSave_Uploaded_Header"), Text("Script/CloudSave_Uploaded_Body"));
	else
		CloudDialog::Tell(Text("Script/CloudSave_UploadFailed_Header"), Text("Script/CloudSave_UploadFailed_Body"));
}

// The link comes first: the cloud's game is overridden only after the friend service has said yes.
void Overwrite(const Mismatch &mismatch) {
	CloudDialog::SendStep(CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CONFIRM, SCREEN);
	// The first answer counts, and takes the mismatch with it.
	HwServices::GetFriendService()->HijackFacebookLink([waiting = mismatch](bool isLinked) mutable {
		// Empties the capture, so a repeated call ends at the test below, and keeps the record
		// alive for the call that takes it by reference.
		Mismatch taken = std::exchange(waiting, nullptr);
		if (!taken)
			return;
		if (isLinked) {
			CloudDialog::Cloud().ResolveMismatch(*taken, Action::OverrideRemoteWithLocal, TellOutcome);
			return;
		}
		// Without the link the mismatch is left unresolved and the cloud service is deactivated
		// before the failure is told.
		CloudDialog::Cloud().Deactivate();
		TellOutcome(false);
	});
}

} // namespace

void Modal_CloudSaveUploadChoice::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<CloudSaveMismatchPopupDefinition *>(definition.get());
	// Null for a missing definition or one of another type; both choices then merely hide the
	// dialog.
	mismatchData = record ? record->Mismatch : nullptr;
}

void Modal_CloudSaveUploadChoice::KeepLocalClicked() {
	if (!Hide() || !mismatchData)
		return;
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__DONT_UPLOAD_LOCAL_TO_REMOTE, SCREEN);
	// The pointer that the exchange returns lives until the end of this statement, so the record
	// exists throughout the call although the field is already empty.
	Cloud().ResolveMismatch(*std::exchange(mismatchData, nullptr), Action::KeepLocalAndDisconnect, nullptr);
	HUD_Button_CloudSettings::Refresh();
}

void Modal_CloudSaveUploadChoice::UploadClicked() {
	if (!Hide() || !mismatchData)
		return;
	SendStep(CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE, SCREEN);
	// Nothing is overwritten yet. The record waits in the callback and goes on to Overwrite only
	// if the player confirms.
	Ask({Text("Script/CloudSave_Upload_Header"),
		 Text("Script/CloudSave_Upload_Body") + "\n" + Text("Script/CloudSave_Upload_Warning"),
		 Text("Script/CloudSave_Upload_ConfirmButton"), SCREEN, CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CANCEL},
		[mismatch = std::exchange(mismatchData, nullptr)] { Overwrite(mismatch); });
}

void Modal_CloudSaveUploadChoice::Describe(engine::Description<Modal_CloudSaveUploadChoice> &d) {
	using View = Modal_CloudSaveUploadChoice;
	d.Base<CloudDialog>();
	d.Operation("CloseClicked", &View::CloseClicked);
	d.Operation("KeepLocalClicked", &View::KeepLocalClicked);
	d.Operation("UploadClicked", &View::UploadClicked);
}
REGISTER_COMPONENT(Modal_CloudSaveUploadChoice)
