#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <string>
#include <vector>

class Component_Lumo_UITransition;
namespace engine {
class Label;
class TextInput;
} // namespace engine

// Says what the no-purchase mode is and whether it is on, and leads to the dialog that switches it.
class Modal_NoPurchaseModeEntry : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void TogglePressed();
	void ClosePressed();

	static void Describe(engine::Description<Modal_NoPurchaseModeEntry> &d);

private:
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<engine::Label> m_currentSettingLabel;
	engine::Ref<engine::Label> m_toggleButtonText;
};

// Switches the no-purchase mode for somebody who can read: it shows four digits as words, and wants them typed back.
class Modal_NoPurchaseModeToggle : public engine::Component {
public:
	// The word for each digit, in the player's language.
	static inline std::vector<std::string> Digits;

	static void InitDigits();
	void SetInfo();
	void GenerateNewCode();
	void TryEnterValidCode();
	void ValidCodeEntered();
	void InvalidCodeEntered();
	void EnableNoPurchaseMode() { SetNoPurchaseMode(true); }
	void DisableNoPurchaseMode() { SetNoPurchaseMode(false); }
	void ClosePressed();

	static void Describe(engine::Description<Modal_NoPurchaseModeToggle> &d);

private:
	static constexpr int k_codeLength = 4;

	void OnEnable() override;
	void Start() override;
	static void SetNoPurchaseMode(bool isOn);

	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	engine::Ref<engine::Label> m_headerLabel;
	engine::Ref<engine::Label> m_bodyLabel;
	engine::Ref<engine::Label> m_codeLabel;
	engine::Ref<engine::TextInput> m_input;
	std::string m_code = "-1";
};
