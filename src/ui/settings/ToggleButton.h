#pragma once

#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
}

// A switch with a picture and a word for each of its two states. Its button flips it, and then tells its owner.
class ToggleButton : public engine::Component {
public:
	bool isOn() const { return m_isOn; }
	bool Off() const { return !m_isOn; }
	void Turn(bool turnOn);
	void TurnOn() { Turn(true); }
	void TurnOff() { Turn(false); }
	void Event_ToggledByUIButton();
	// Plays the sound of a setting that has just been switched.
	static void PlayToggleSound(bool settingIsNowOn);

	static void Describe(engine::Description<ToggleButton> &d);

	// The terms of the words for the two states.
	std::string OnText;
	std::string OffText;
	bool ShowElipsisAfterText = false;
	// Whether a press flips the switch. Otherwise the owner decides what a press does.
	bool ToggleOnPress = true;

private:
	engine::Ref<engine::SceneObject> m_buttonSpriteOn;
	engine::Ref<engine::SceneObject> m_buttonSpriteOff;
	engine::Ref<engine::Label> m_text;
	bool m_isOn = false;
};
