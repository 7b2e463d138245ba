#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
}

// Asks whether a building is to become the next one of its chain for gems, and shows what that one will give.
class Component_Lumo_ModalUpgradeConfirm : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	// The buttons confirm and decline. A tap outside and the back key do neither.
	void OnClick() { Answer(_onPurchaseConfirmed); }
	void OnClose() { Answer(_onPurchaseDeclined); }

	static void Describe(engine::Description<Component_Lumo_ModalUpgradeConfirm> &d);

	engine::Ref<Component_Lumo_DrawnObjectIcon> FromItem;
	engine::Ref<Component_Lumo_DrawnObjectIcon> ToItem;
	engine::Ref<engine::Label> FromDescription;
	engine::Ref<engine::Label> ToDescription;
	engine::Ref<Component_Lumo_DrawnObjectIcon> BonusItem;
	engine::Ref<engine::Label> BonusDescription;
	engine::Ref<engine::Label> UpgradeCostLabel;

private:
	void Answer(const engine::Callback<> &answer);

	std::shared_ptr<ModalDialogDefinition> m_definition;
	engine::Callback<> _onPurchaseConfirmed;
	engine::Callback<> _onPurchaseDeclined;
};
