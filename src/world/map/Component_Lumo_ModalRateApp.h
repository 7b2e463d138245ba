#pragma once

#include "engine/core/Component.h"

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
namespace engine {
class Label;
class UISprite;
} // namespace engine

// Asks the player on the world map to rate the game: now, later or never. It is no dialog of the queue; the map's
// interface holds it.
class Component_Lumo_ModalRateApp : public engine::Component {
public:
	// The dialog only shows this number; it gives nothing.
	static constexpr int k_RATE_REWARD = 55;

	void Show();
	void Hide();

	// Buttons
	void Event_Button_Yes();
	void Event_Button_No();
	void Event_Button_RemindMe();
	void Event_CloseBoxPressed() { Event_Button_RemindMe(); }

	static void Describe(engine::Description<Component_Lumo_ModalRateApp> &d);

	engine::Ref<Component_Lumo_UITransition> m_uiTransitioner;
	engine::Ref<engine::UISprite> m_screenBackdrop;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_dragonIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_premiumIcon;
	engine::Ref<engine::Label> m_rewardAmountLabel;

private:
	void Start() override;
	// Sends the button's event. False while the dialog fades out, for then it has its answer already.
	bool TakeAnswer(const char *button);
};
