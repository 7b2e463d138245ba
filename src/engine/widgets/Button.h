#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"

namespace engine {

class UISprite;

// Answers to a tap on its widget. It gives under the finger, lights up under the mouse, and plays a sound.
//
// A button that is switched off (SetEnabled) stays in place, looks like it, and does nothing.
class Button : public Component, public TouchListener {
public:
	// For code; data lists its operations in the field `onClick`.
	Event<> Clicked;

	// Presses it as a finger would: sound, event and operations, unless it is switched off.
	void Click();

	// What it looks like when nobody touches it.
	const std::string &NormalSprite() const { return m_normalSprite; }
	void SetNormalSprite(const std::string &name);
	Color NormalColor() const { return m_normalColor; }
	void SetNormalColor(Color color);

	const std::string &ClickSound() const { return m_clickSound; }
	void SetClickSound(const std::string &name) { m_clickSound = name; }
	// Plays the sounds of all buttons. The game sets its own player, which knows whether sound is wanted.
	static void SetSoundPlayer(Callback<const std::string &> player);

	static void Describe(Description<Button> &d);

protected:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override;
	void OnPress(bool pressed) override;
	void OnClick() override;
	void OnHover(bool over) override;

private:
	std::vector<Action> m_onClick;
	// The sprite that changes its look; the one on the same object unless data names another.
	Ref<UISprite> m_target;
	std::string m_normalSprite;
	std::string m_pressedSprite;
	std::string m_disabledSprite;
	Color m_normalColor;
	std::string m_clickSound = "SFX_ButtonClick";
	float m_pressedScale = 0.94f;
	bool m_pressed = false;
	bool m_hovered = false;
};

} // namespace engine
