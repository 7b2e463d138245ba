#pragma once

#include "compliance/data_policy/GDPRDialogController.h"

#include <vector>

namespace engine {
class Button;
class Label;
class RichText;
class UISprite;
} // namespace engine

// What the views of the ten privacy dialogs share. A view fills its texts and tells the controller what the player has
// decided; it knows nothing of the service. Its first RequestShow comes before its Awake.
class GDPRDialogView : public engine::Component, public IGDPRControllerAware {
public:
	void SetGDPRDialogController(engine::Ref<GDPRDialogController> dialogController) override {
		m_dialogController = dialogController;
	}
	engine::Ref<GDPRDialogController> GetGDPRDialogController() const override { return m_dialogController; }
	bool RequestShow(const DialogOptionMap &options) override;
	bool RequestHide() override;
	// Fills the texts from the current translator.
	virtual void Retranslate() = 0;

	void LateUpdate() override;

protected:
	// An option that is absent reads as false, empty or NO_RESPONSE.
	template <class T>
	static T Option(const DialogOptionMap &options, DialogOptions key) {
		auto found = options.find(key);
		return found == options.end() ? T() : std::get<T>(found->second);
	}
	static std::string Phrase(const std::string &key, const std::vector<std::string> &parameters = {});
	// A rich text also gets the font that the language needs.
	static void Fill(engine::Ref<engine::RichText> field, const std::string &text);
	static void Caption(engine::Ref<engine::Button> button, const std::string &key);
	static void ShowLogo(engine::Ref<engine::UISprite> logo);
	void OnClose() { m_dialogController->HideDialog(true); }
	// The back key does what the close box does, in a dialog that has one. A message answers it with its only button.
	virtual void OnBackKey() {
		if (m_closeButton)
			OnClose();
	}

	engine::Ref<GDPRDialogController> m_dialogController;
	engine::Ref<engine::Button> m_closeButton;
};
