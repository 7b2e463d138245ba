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
	// The confirm button.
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
	// Found when first asked for: a template without one gets it only after the record was read.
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

	// Of the green button; the inherited one is the red one's.
	engine::Ref<engine::Label> ButtonActionLabel;
	// Below a focal object.
	engine::Ref<engine::Label> BodyBottom;

private:
	engine::Callback<> _buttonRedPressedCallback;
};

// Two buttons and whom to call, and nothing else.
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
