/*
 * Keeps a button on the map in step with a static count of stored rewards, and fills a small
 * dialog with the same count. Being static, the count outlives the button and can change while
 * there is none. The label is written at Start and on ShowIfHidden, which doesn't change the count
 * itself, so callers must update it first. A press shows the dialog's transition, and the dialog
 * reads the count again whenever it is enabled.
 */
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/motion/Tween.h"

// Instance is set before the button may switch itself off, so that ShowIfHidden can still reach a
// hidden button. Below 1 covers both an empty store and the -1 of one not counted yet.
void Component_Lumo_LevelLootWorldButton::Awake() {
	Instance = this;
	if (CurrentLevelRewardCount < 1)
		Object()->SetActive(false);
}

void Component_Lumo_LevelLootWorldButton::Start() {
	ShowCount();
}

// The uncounted -1 gives an empty label, while 0 is written as a number.
void Component_Lumo_LevelLootWorldButton::ShowCount() {
	m_labelCount->SetText(CurrentLevelRewardCount < 0 ? "" : engine::ToText(CurrentLevelRewardCount));
}

void Component_Lumo_LevelLootWorldButton::ShowIfHidden() {
	// Without a button there is nothing to refresh; the next one reads the count in Awake and
	// Start.
	if (!Instance)
		return;
	Instance->ShowCount();
	Instance->Object()->SetActive(true);
	// Several rewards of one moment are one punch.
	constexpr const char *PUNCH = "PunchRewardChestIconCount";
	if (engine::Tweens::Count(Instance->Object(), PUNCH) == 0)
		Tween::PunchScale(Instance->Object(), PUNCH);
}

void Component_Lumo_LevelLootWorldButton::Event_Pressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "LootWorldButton");
	m_transitionerForModal->Show();
}

void Component_Lumo_LevelLootWorldButton::Describe(engine::Description<Component_Lumo_LevelLootWorldButton> &d) {
	d.Field("m_labelCount", &Component_Lumo_LevelLootWorldButton::m_labelCount);
	d.Field("m_transitionerForModal", &Component_Lumo_LevelLootWorldButton::m_transitionerForModal);
	d.Operation("Event_Pressed", &Component_Lumo_LevelLootWorldButton::Event_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_LevelLootWorldButton)

void Component_Lumo_Modal_LevelLootInfo::OnEnable() {
	// The body takes its number from the label just written, so the label must be set first and
	// the two agree.
	m_labelCount->SetText(engine::ToText(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount));
	m_labelBody->SetText(
		engine::Replace(ScriptLocalization::Script::Dialog_LevelLootInfo_Body(), "{0}", m_labelCount->Text()));
}

void Component_Lumo_Modal_LevelLootInfo::Event_Close() {
	m_transitioner->Hide();
}

void Component_Lumo_Modal_LevelLootInfo::Describe(engine::Description<Component_Lumo_Modal_LevelLootInfo> &d) {
	d.Field("m_labelCount", &Component_Lumo_Modal_LevelLootInfo::m_labelCount);
	d.Field("m_labelBody", &Component_Lumo_Modal_LevelLootInfo::m_labelBody);
	d.Field("m_transitioner", &Component_Lumo_Modal_LevelLootInfo::m_transitioner);
	d.Operation("Event_Close", &Component_Lumo_Modal_LevelLootInfo::Event_Close);
}
REGISTER_COMPONENT(Component_Lumo_Modal_LevelLootInfo)
