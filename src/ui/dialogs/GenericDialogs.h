#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

#include "engine/core/Component.h"

namespace engine {
class Label;
class ScrollView;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;

// Shows a message with one button.
class Component_Lumo_ModalDialog1ButtonPlain : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	// The confirm button calls this.
	void MainButtonPressed();
	void Event_CloseBoxPressed();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalDialog1ButtonPlain> &d);

	engine::Ref<engine::Label> Header;
	engine::Ref<engine::Label> Body;
	engine::Ref<engine::Label> Button;
	engine::Ref<engine::ScrollView> ScrollView;
	engine::Ref<engine::SceneObject> SpinningRays;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DrawnFocalObject;

protected:
	void Start() override;
	void OnDisable() override;
	// The transition is looked for when it is first asked for: a template without one gets it only after the record was
	// read.
	engine::Ref<Component_Lumo_UITransition> Transition();
	// Buttons of a dialog that is on its way out do nothing any more.
	bool CanAnswer();

	engine::Ref<Component_Lumo_UITransition> m_uiTransitioner;
	engine::Callback<> ModalClosedCallback;
	engine::Callback<> ButtonPressed;
	std::shared_ptr<ModalDialogDefinition> m_definition;
};

// Shows a question with a green and a red button.
class Component_Lumo_ModalDialog2ButtonPlain : public Component_Lumo_ModalDialog1ButtonPlain {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void RedButtonPressed();

	static void Describe(engine::Description<Component_Lumo_ModalDialog2ButtonPlain> &d);

	// The text of the green button. The inherited label is that of the red one.
	engine::Ref<engine::Label> ButtonActionLabel;
	// The text that stands below a focal object.
	engine::Ref<engine::Label> BodyBottom;

private:
	engine::Callback<> _buttonRedPressedCallback;
};

// A popup that consists of two buttons and knows whom to call for each.
class Component_Lumo_GenericPopup : public engine::Component {
public:
	void Init(engine::Callback<> onConfirm, engine::Callback<> onCancel);
	void OnConfirmClicked();
	void OnCancelClicked();

	static void Describe(engine::Description<Component_Lumo_GenericPopup> &d);

private:
	engine::Callback<> m_onConfirm;
	engine::Callback<> m_onCancel;
};
