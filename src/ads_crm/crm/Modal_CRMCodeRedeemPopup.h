#pragma once

#include "engine/core/Component.h"

namespace engine {
class Button;
class Label;
class TextInput;
} // namespace engine

class Component_Lumo_UITransition;

// Asks on the world map for a gift code. It is no dialog of the queue; the map's interface holds it. In this edition it
// sends no code, and answers each with its failure text.
class Modal_CRMCodeRedeemPopup : public engine::Component {
public:
	void Show();
	void OnClick_OKButton();
	void OnClick_CloseButton();

	static void Describe(engine::Description<Modal_CRMCodeRedeemPopup> &d);

private:
	// The dialog either takes a code, or shows its answer and a button to close it.
	void SetAsking(bool isAsking);

	engine::Ref<engine::TextInput> CodeInputField;
	engine::Ref<engine::Label> StatusLabel;
	engine::Ref<engine::Button> OKButton;
	engine::Ref<engine::Button> CloseButton;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
};
