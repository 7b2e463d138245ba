/*
 * Declares two dialogs of the gem store, one that thanks the player for gems and one that asks
 * before money is spent. Both are scene components as well as dialogs, and take what they show
 * from the definition handed to InitFromDefinition. Describe gives the engine the names by which
 * it knows their fields and operations.
 */
#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

// The members below hold these types only through Ref and Def, so a declaration is enough and the
// header stays light to include.
class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class PremiumCurrencyPackDefinition;
namespace engine {
class Button;
class Label;
class Widget;
} // namespace engine

// Thanks the player for a pack of gems that has arrived.
class Component_Lumo_ModalBoughtGems : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Event_Hide();

	static void Describe(engine::Description<Component_Lumo_ModalBoughtGems> &d);

private:
	engine::Ref<engine::Label> BodyText;
	engine::Ref<Component_Lumo_UITransition> Transitioner;
	engine::Ref<Component_Lumo_DrawnObjectIcon> IconContainer;
	engine::Ref<engine::Widget> WidgetToCreateParticlesOver;
	engine::Def<PremiumCurrencyPackDefinition> _premiumPackDef;
};

// Asks before something is paid for with money. The price stands on the button as a text.
class Component_Lumo_ModalConfirmStarterPackPurchase : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void ConfirmButtonPressed();
	void CloseBoxPressed();

	static void Describe(engine::Description<Component_Lumo_ModalConfirmStarterPackPurchase> &d);

private:
	void Start() override;
	void OnDisable() override;

	engine::Ref<Component_Lumo_UITransition> m_uiTransitioner;
	engine::Ref<engine::Label> m_header;
	engine::Ref<engine::Label> m_body_tall;
	engine::Ref<engine::Label> m_body_short;
	engine::Ref<engine::Label> m_costLabel;
	engine::Ref<engine::Button> m_confirmButton;
	engine::Ref<engine::Widget> m_screenBackdrop;
	engine::Ref<engine::SceneObject> m_spinningRays;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnFocalObject;

	// Confirming and closing have a callback each, so that a yes can be told from a dismissal.
	engine::Callback<> m_purchaseConfirmedCallback;
	engine::Callback<> m_purchaseWindowCloseCallback;
	bool m_obscureScreen = false;
};
