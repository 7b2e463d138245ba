#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

namespace engine {
class Label;
}

class Component_Lumo_DrawnObjectIcon;
class Monster;

// What the dialog below is opened with: the dragon that the video would wake.
class ModalWakeDragonDefinition : public ModalDialogDefinition {
public:
	explicit ModalWakeDragonDefinition(engine::Ref<Monster> dragon)
		: ModalDialogDefinition("ModalWakeDragon"), Monster_(dragon) {}

	engine::Ref<Monster> Monster_;
};

// Asks whether to watch a video that wakes a dragon, and shows which one it would be.
class Component_Lumo_ModalWakeDragon : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnConfirm() { Answer(&ModalDialogDefinition::ConfirmCallback); }
	void OnCancel() { Answer(&ModalDialogDefinition::CloseCallback); }
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalWakeDragon> &d);

private:
	void Answer(engine::Callback<> ModalDialogDefinition::*callback);

	engine::Ref<engine::Label> DragonDescriptionLabel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DragonIcon;
	std::shared_ptr<ModalWakeDragonDefinition> _definition;
};
