#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class PremiumCurrencyPackDefinition;
namespace engine {
class Label;
}

// Tells what the daily pass gives, before it is paid for.
class Component_Lumo_ModalDailyPassConfirm : public engine::Component {
public:
	void ShowForSubscription(engine::Def<PremiumCurrencyPackDefinition> pack);
	void Event_OkayClicked();
	void Event_CancelClicked();

	static void Describe(engine::Description<Component_Lumo_ModalDailyPassConfirm> &d);

private:
	void Start() override;
	void Update() override;

	engine::Ref<engine::Label> m_body;
	// The price, on the button that pays.
	engine::Ref<engine::Label> m_cost;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_giantGemIcon;
	engine::Def<PremiumCurrencyPackDefinition> m_pack;
};
