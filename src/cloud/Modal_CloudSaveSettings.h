/*
 * Declares the dialog for the cloud copy's settings, which is filled once on opening and then
 * follows the manager's state through Update.
 */
#pragma once

#include "cloud/CloudDialog.h"
#include "ui/dialogs/ModalDialogDefinition.h"

namespace engine {
class Label;
}

// Where the player connects the cloud copy or disconnects it, and sees how fresh it is.
class Modal_CloudSaveSettings : public CloudDialog, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void CloseClicked() { Hide(); }
	void ConnectClicked();
	void DisconnectClicked();

	static void Describe(engine::Description<Modal_CloudSaveSettings> &d);

protected:
	void Update() override;

private:
	void ShowStatus();
	void ShowLastUpload();

	// Opening shows exactly one of this and the connected container, by whether the cloud service
	// is active.
	engine::Ref<engine::SceneObject> Container_NotConnected;
	engine::Ref<engine::SceneObject> Container_Connected_Facebook;
	engine::Ref<engine::SceneObject> Container_FirstTimeGemBonus;
	// Its visibility is also the only memory of whether a sync was running at the last Update, so
	// it should be switched in ShowStatus alone.
	engine::Ref<engine::SceneObject> Sync_Spinner;
	engine::Ref<engine::SceneObject> Container_SyncFailed_Icon;
	engine::Ref<engine::SceneObject> Container_SyncFailed_Label;
	engine::Ref<engine::Label> Label_FirstTimeGemBounsAmount;
	engine::Ref<engine::Label> Label_LastSave;
};
