/*
 * Declares a dialog whose methods settle the music, the prices and the requests to leave or reset,
 * while the fading is left to m_uiTransitioner.
 */
#pragma once

#include "engine/core/Component.h"

class Component_Lumo_UITransition;
namespace engine {
class Button;
class Label;
class UISprite;
} // namespace engine

// The ways out of a level: to the map, to the camp, or back to its beginning.
class Component_Lumo_ModalLevelOptions : public engine::Component {
public:
	void Show();
	void Hide();
	void SetResetButtonEnabled(bool isEnabled);

	// Buttons
	void Event_WorldButtonPressed();
	void Event_CampButtonPressed();
	void Event_ResetLevelButtonPressed();
	// Follows on the popup of Event_ResetLevelButtonPressed, not on a button of this dialog.
	void Event_ResetLevelConfirmed();
	void Event_CloseBoxPressed();

	static void Describe(engine::Description<Component_Lumo_ModalLevelOptions> &d);

	engine::Ref<Component_Lumo_UITransition> m_uiTransitioner;
	engine::Ref<engine::UISprite> m_screenBackdrop;
	engine::Ref<engine::Button> m_buttonLoadHome;
	engine::Ref<engine::Button> m_buttonReset;
	engine::Ref<engine::UISprite> m_buttonLoadHome_arrowSprite;
	engine::Ref<engine::Label> m_buttonLoadHomeLabel;
	engine::Ref<engine::Label> m_buttonResetLabel;
	engine::Ref<engine::Label> m_labelBody;
	// Set before Hide when the level is being left, so that the music stays soft.
	bool m_suppressMusicFadeIn = false;

private:
	void Start() override;
};
