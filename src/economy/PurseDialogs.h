#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class Component_Lumo_UITransition;
namespace engine {
class Button;
class Label;
class Slider;
} // namespace engine

// Tells how much the player has of a currency, against its cap. The template says which currency.
class Component_Lumo_ModalCurrencyInfo : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	static void Describe(engine::Description<Component_Lumo_ModalCurrencyInfo> &d);

	CurrencyID m_currencyType = CurrencyID::NONE;
	engine::Ref<engine::Label> Label_CurrentAmount;
	engine::Ref<engine::Slider> Slider_CurrencyBar;
};

// Tells how much energy the player has and when the next one comes, and offers a refill.
class Component_Lumo_ModalEnergyInfo : public engine::Component {
public:
	void Event_Show();
	void Event_OkayClicked();
	void Event_RefillClicked();

	static void Describe(engine::Description<Component_Lumo_ModalEnergyInfo> &d);

	engine::Ref<engine::Label> EnergyCount;
	engine::Ref<engine::Label> EnergyCountdown;
	engine::Ref<engine::Button> ButtonRefill;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;

private:
	void Update() override;
};
