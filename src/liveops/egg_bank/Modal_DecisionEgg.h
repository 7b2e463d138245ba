#pragma once

#include "engine/core/Component.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"

namespace engine {
class Label;
}

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;

// Lets the player choose what a decision egg of the egg bank becomes. The HUD of a level holds it, and shows it in
// place of the bank's dialog.
class Modal_DecisionEgg : public engine::Component {
public:
	void Show();
	void Hide();
	void ItemSelected();
	void OnConfirmClick();
	// Goes back to the bank, where the egg stays undecided.
	void OnCloseClick();

	static void Describe(engine::Description<Modal_DecisionEgg> &d);

private:
	void Start() override;

	engine::Ref<engine::SceneObject> OkayButton;
	engine::Ref<Component_Lumo_UITransition> Transition;
	engine::Ref<Component_Lumo_DrawnObjectIcon> HeaderIcon;
};

// One of the three cards of the dialog in which an egg decides what it holds.
class Component_DecisionEggSelection : public engine::Component {
public:
	// Shows what the card's slot offers, or hides the card when that is nothing.
	void UpdateItem();
	void OnSelectionUpdated();
	void OnClick();

	static void Describe(engine::Description<Component_DecisionEggSelection> &d);

private:
	void Start() override;

	engine::Ref<engine::SceneObject> SpinningRays;
	engine::Ref<engine::SceneObject> SelectionBackground;
	engine::Ref<engine::Label> Title;
	engine::Ref<engine::Label> Rarity_;
	engine::Ref<Component_Lumo_DrawnObjectIcon> ItemIcon;
	EggContentSlot Slot = EggContentSlot::None;
};
