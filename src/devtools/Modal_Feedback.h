#pragma once

#include "engine/core/Component.h"

class Component_Lumo_UITransition;
namespace engine {
class TextInput;
}

// The form in which players write to the regional partner. It lies over the settings. It confirms nothing and retries
// nothing: after OK the text stands, locked, until the player closes the form.
class Modal_Feedback : public engine::Component {
public:
	void Show();
	void OnClick_OKButton();
	void OnClick_CloseButton();
	static engine::Routine Upload(std::string contents);

	static void Describe(engine::Description<Modal_Feedback> &d);

private:
	engine::Ref<engine::TextInput> CodeInputField;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
	// It says that the text stays on this machine.
	engine::Ref<engine::SceneObject> m_localNote;
};
