#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <optional>

namespace engine {
class Label;
class TextInput;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class Monster;

// What the naming dialog is opened with: the dragon, and who wants to hear its new name.
class SetDragonNamePopupDefinition : public ModalDialogDefinition {
public:
	// It hears the new name, or none when the close box was pressed.
	using NameCallback = engine::Callback<std::optional<std::string>>;

	SetDragonNamePopupDefinition(bool isFirstDragon, engine::Ref<Monster> dragon, NameCallback callback)
		: ModalDialogDefinition("ModalSetDragonName"), IsFirstDragon(isFirstDragon), Dragon(dragon),
		  Callback(std::move(callback)) {}

	bool IsMoot() const override;

	bool IsFirstDragon = false;
	engine::Ref<Monster> Dragon;
	NameCallback Callback;
	// What was typed before a complaint came over the dialog, which is made anew afterwards.
	std::optional<std::string> Draft;
};

// The dialog in which the player names a dragon. A name is made of letters, digits, punctuation and blanks of any
// script, must pass the filter, and is stored in quotation marks.
class Modal_SetDragonName : public engine::Component, public IModalDialog {
public:
	// What stands in place of a missing name.
	static std::string k_NO_NAME_FLAG();

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void ResetInputDefaults();
	void Event_OkayPressed();
	void Event_ClosePressed();

	static void Describe(engine::Description<Modal_SetDragonName> &d);

private:
	engine::Ref<Monster> CurrentDragon() const { return m_definition ? m_definition->Dragon : nullptr; }

	engine::Ref<engine::Label> Header;
	engine::Ref<engine::Label> FirstDragonLabel;
	engine::Ref<engine::Label> NameInputText;
	engine::Ref<engine::TextInput> Input;
	engine::Ref<Component_Lumo_UITransition> Transitioner;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DragonIconObj;
	std::shared_ptr<SetDragonNamePopupDefinition> m_definition;
};
