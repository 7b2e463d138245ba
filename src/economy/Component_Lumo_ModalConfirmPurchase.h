#pragma once

#include "foundation/ids/CurrencyID.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include "engine/core/Component.h"

namespace engine {
class Button;
class Label;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_LootInfoButton;

// Asks whether the player wants to pay that much of a currency.
class Component_Lumo_ModalConfirmPurchase : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	void ConfirmButtonPressed();
	void CloseBoxPressed();
	// Called after a tap outside or the back key, which hide the dialog themselves.
	void Cancelled();

	// The starter pack's confirmation shares these two. A thing floats gently in its holder, a creature doesn't.
	static void ShowGoods(engine::Ref<Component_Lumo_DrawnObjectIcon> holder, engine::Def<MatchObjectDefinition> kind);
	static void ReportIfUnanswerable(const ModalDialogDefinition &record);

	static void Describe(engine::Description<Component_Lumo_ModalConfirmPurchase> &d);

private:
	void Start() override;
	void OnDisable() override;

	engine::Ref<engine::Label> m_header;
	// One of these two shows the text. The short one leaves room for an object above it.
	engine::Ref<engine::Label> m_body_tall;
	engine::Ref<engine::Label> m_body_short;
	engine::Ref<engine::Label> m_costLabel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon;
	engine::Ref<engine::Button> m_confirmButton;
	engine::Ref<engine::SceneObject> m_spinningRays;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnFocalObject;
	engine::Ref<Component_Lumo_LootInfoButton> m_lootInfoButton;

	engine::Callback<> m_purchaseConfirmedCallback;
	engine::Callback<> m_purchaseCancelledCallback;
	CurrencyID m_currencyType = CurrencyID::NONE;
	int m_currencyAmount = 0;
};
