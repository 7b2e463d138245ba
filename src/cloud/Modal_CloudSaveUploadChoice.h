#pragma once

#include "cloud/CloudDialog.h"
#include "ui/dialogs/ModalDialogDefinition.h"

struct HwCloudSaveMismatch;

// The player keeps the game on this device. They choose whether it stays here alone, or replaces the one in the cloud.
class Modal_CloudSaveUploadChoice : public CloudDialog, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void CloseClicked() { Hide(); }
	void KeepLocalClicked();
	void UploadClicked();

	static void Describe(engine::Description<Modal_CloudSaveUploadChoice> &d);

private:
	// None once the dialog is answered.
	std::shared_ptr<HwCloudSaveMismatch> mismatchData;
};
