#pragma once

#include "engine/core/Component.h"

namespace engine {
class Button;
class Label;
class Widget;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class UI_HorisontalList;

// The egg bank's dialog: the six places of its eggs, the way to the mystery egg, and the button that buys it all. The
// HUD of a level holds it.
class Modal_EggBank : public engine::Component {
public:
	void Show();
	void Hide();
	// Asks whether the player wants to pay.
	void OnOpenBank();
	// Takes the gems, and drops everything onto the board in one bag.
	void CompletePurchase();
	void CancelPurchase();

	static void Describe(engine::Description<Modal_EggBank> &d);

private:
	void OnEnable() override;
	void OnDisable() override;

	void OnEggBankUpdated();

	engine::Ref<engine::Label> mysteryEggLabel;
	engine::Ref<engine::Label> openBankCostLabel;
	engine::Ref<engine::Button> openBankButton;
	engine::Ref<engine::Widget> mysteryEggContainer;
	engine::Ref<UI_HorisontalList> EggList;
	engine::Ref<UI_HorisontalList> ProgressBarList;
	engine::Ref<Component_Lumo_UITransition> Transition;
	engine::Ref<Component_Lumo_DrawnObjectIcon> MysteryEggIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> MirtAnimatedIcon;
	// Made at the first showing.
	engine::Ref<engine::SceneObject> MysteryEggFx;
};
