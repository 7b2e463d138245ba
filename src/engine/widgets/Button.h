#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/motion/Tweens.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

namespace engine {

class UISprite;

// Answers to a tap on its widget. It gives under the finger, swells a little under the mouse, and plays a sound.
//
// One that is switched off (SetEnabled) keeps its place, looks dull, and does nothing.
class Button : public Component, public TouchListener {
public:
	// Code listens to this; data lists operations in the field `onClick`.
	Event<> Clicked;

	// As if a finger had tapped it: sound, event and operations, unless it is switched off.
	void Click();
	// Looks as if it were switched off, while something keeps taps from it.
	void SetWaiting(bool waits);

	// What it looks like at rest. While pressed it shows the sprite of that name with "_Pressed" behind it, if there is
	// one.
	const std::string &NormalSprite() const { return m_normalSprite; }
	void SetNormalSprite(const std::string &name);
	Color NormalColor() const { return m_normalColor; }
	void SetNormalColor(Color color);

	// The name of the click's sound; empty for a silent button.
	const std::string &ClickSound() const { return m_clickSound; }
	void SetClickSound(const std::string &name) { m_clickSound = name; }

	static void Describe(Description<Button> &d);

protected:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override;
	void OnPress(bool pressed) override;
	void OnClick() override { Click(); }
	void OnHover(bool over) override;

private:
	void Show();
	void Sink(bool sunk);
	void SwellTo(float swell, float seconds, EaseType ease);
	void SetSwell(float swell);

	std::vector<Action> m_onClick;
	// The one whose look changes; it is on the same object unless data names another.
	Ref<UISprite> m_sprite;
	std::string m_normalSprite;
	Color m_normalColor;
	// The look of a button that is switched off. Without one it only gets darker.
	std::string m_disabledSprite;
	std::string m_clickSound = "SFX_ButtonClick1";
	bool m_pressed = false;
	bool m_hovered = false;
	bool m_waits = false;
	// What stands on its face, while that is down.
	std::vector<Ref<SceneObject>> m_sunk;
	// What its object's scale is multiplied by right now.
	float m_swell = 1;
	TweenHandle m_motion;
};

// Plays the sounds of widgets, by name. The game sets its own player, which knows whether sound is wanted.
void SetWidgetSoundPlayer(Callback<const std::string &> player);
void PlayWidgetSound(const std::string &name);

} // namespace engine
