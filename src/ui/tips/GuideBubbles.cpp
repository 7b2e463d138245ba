/*
 * Fills the guide's two speech bubbles. The widgets are linked through Describe and used without a
 * test, so a template must set them all before SetInfo is called.
 */
#include "ui/tips/GuideBubbles.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

void HwGoalSpeechBubble::SetInfo(const std::string &objPrefabName, int count) {
	// This reads the current level, so one must be running when the bubble is filled.
	ShowHudIcon(icon, Game::Instance->CurrentLevel->Data->LevelCompletion_PrefabName, false);
	countLabel->SetText(engine::ToText(count));
}

void HwGoalSpeechBubble::Describe(engine::Description<HwGoalSpeechBubble> &d) {
	d.Field("icon", &HwGoalSpeechBubble::icon);
	d.Field("countLabel", &HwGoalSpeechBubble::countLabel);
}
REGISTER_COMPONENT(HwGoalSpeechBubble)

void HwGenericSpeechBubble::SetInfo(const std::string &iconName, const std::string &text, const std::string &info) {
	iconSprite->SetSpriteName(iconName);
	textLabel->SetText(text);
	infoLabel->SetText(info);
	// An empty info hides its label, and a later call with words shows it again, so the same
	// bubble can be filled repeatedly.
	SetShown(infoLabel, !info.empty());
}

void HwGenericSpeechBubble::Describe(engine::Description<HwGenericSpeechBubble> &d) {
	d.Field("iconSprite", &HwGenericSpeechBubble::iconSprite);
	d.Field("textLabel", &HwGenericSpeechBubble::textLabel);
	d.Field("infoLabel", &HwGenericSpeechBubble::infoLabel);
}
REGISTER_COMPONENT(HwGenericSpeechBubble)
