/*
 * Keeps the picture, the word and the stored state of a two-state switch in step, with Turn as the
 * one place that changes them.
 */
#include "ui/settings/ToggleButton.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/sound/AudioManager.h"

// Doesn't check whether the state is new, so turning on a switch that is already on just refreshes
// it. It plays no sound; that is left to PlayToggleSound.
void ToggleButton::Turn(bool turnOn) {
	m_buttonSpriteOff->SetActive(!turnOn);
	m_buttonSpriteOn->SetActive(turnOn);
	// The term is looked up at each turn, so a change of language shows after the next one.
	m_text->SetText(ScriptLocalization::Get(turnOn ? OnText : OffText) + (ShowElipsisAfterText ? "..." : ""));
	m_isOn = turnOn;
}

void ToggleButton::Event_ToggledByUIButton() {
	// Without ToggleOnPress a press leaves the state as it is, until somebody calls Turn.
	if (ToggleOnPress)
		Turn(!m_isOn);
}

void ToggleButton::PlayToggleSound(bool settingIsNowOn) {
	AudioManager::Play(settingIsNowOn ? &AudioManager::SFX_OptionToggleOn : &AudioManager::SFX_OptionToggleOff);
}

void ToggleButton::Describe(engine::Description<ToggleButton> &d) {
	d.Field("m_buttonSpriteOn", &ToggleButton::m_buttonSpriteOn);
	d.Field("m_buttonSpriteOff", &ToggleButton::m_buttonSpriteOff);
	d.Field("m_text", &ToggleButton::m_text);
	d.Field("OnText", &ToggleButton::OnText);
	d.Field("OffText", &ToggleButton::OffText);
	d.Field("ShowElipsisAfterText", &ToggleButton::ShowElipsisAfterText);
	d.Field("ToggleOnPress", &ToggleButton::ToggleOnPress);
	d.Operation("Event_ToggledByUIButton", &ToggleButton::Event_ToggledByUIButton);
}
REGISTER_COMPONENT(ToggleButton)
