#pragma once

#include "cloud/CloudDialog.h"
#include "ui/dialogs/ModalDialogDefinition.h"

struct HwCloudSaveMismatch;
namespace engine {
class Label;
}

// A dialog that shows the game on this device beside the one in the cloud.
class CloudSaveComparison : public CloudDialog {
public:
	void CloseClicked();
	void KeepLocalClicked();
	void CheckForUpdatesClicked();

	static void Describe(engine::Description<CloudSaveComparison> &d);

protected:
	void Compare(std::shared_ptr<HwCloudSaveMismatch> mismatch);

	// None once the dialog is answered.
	std::shared_ptr<HwCloudSaveMismatch> mismatchData;

private:
	engine::Ref<engine::Label> Label_CloudDate;
	engine::Ref<engine::Label> Label_CloudHeader;
	engine::Ref<engine::Label> Label_CloudStars;
	engine::Ref<engine::Label> Label_CloudDragonPower;
	engine::Ref<engine::Label> Label_LocalHeader;
	engine::Ref<engine::Label> Label_LocalStars;
	engine::Ref<engine::Label> Label_LocalDragonPower;
};

// The account has a game already. The player may take it, after two questions, unless a newer app has saved it.
class Modal_CloudSaveFound : public CloudSaveComparison, public IModalDialog {
public:
	// The friend service gets so many unscaled seconds to answer, while the load screen is up.
	static constexpr float PATIENCE = 10;

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void RetrieveClicked();

	static void Describe(engine::Description<Modal_CloudSaveFound> &d);

private:
	engine::Ref<engine::Label> SubHeader_Normal;
	engine::Ref<engine::Label> SubHeader_Incompatible;
	engine::Ref<engine::SceneObject> CloudArea_Normal;
	engine::Ref<engine::SceneObject> CloudArea_Incompatible;
};

// Tells that the cloud's game needs a newer app, and names both versions. Nothing shows it today: the dialog above has
// a form for that.
class Modal_CloudSaveVersionIncompatible : public CloudSaveComparison {
public:
	void Show(std::shared_ptr<HwCloudSaveMismatch> mismatch);

	static void Describe(engine::Description<Modal_CloudSaveVersionIncompatible> &d);

private:
	engine::Ref<engine::Label> Label_CloudVersion;
	engine::Ref<engine::Label> Label_LocalVersion;
};
