/*
 * Writes the time until the event's end once a second and keeps the picture in step with the
 * event. The picture's first texture is remembered in Awake(), before a tick can replace it, and
 * returns when the event brings none of its own.
 */
#include "liveops/event/ui/HUD_EventCountdown.h"

#include "engine/core/Description.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextureView.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"

void HUD_EventCountdown::Awake() {
	m_originalTexture = m_image->Texture_();
}

void HUD_EventCountdown::OnEnable() {
	EverySecond::OnEnable();
	// The base waits a second before its first call, so this one fills the label at once.
	Tick();
}

void HUD_EventCountdown::Tick() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	// Without an event the text is emptied and the picture left alone. The ticks go on, so a later
	// event is picked up.
	if (!event) {
		m_label->SetText("");
		return;
	}
	m_label->SetText(engine::Format(ScriptLocalization::Script::Event_Camp_Side_Button_During(),
									HwEventDefinition::FormatTimeSpan(event->GetTimeUntilEventEnds())));
	engine::Ref<engine::Texture> icon = event->GetEventCountdownIconTexture();
	if (!icon)
		icon = m_originalTexture;
	// Comparing first avoids setting the same texture every second.
	if (icon != m_image->Texture_())
		m_image->SetTexture(icon);
	m_standIn->SetActive(!icon);
}

void HUD_EventCountdown::OnClick() {
	if (HwEventManager::eventDefinition && HwEventManager::eventDefinition->GetLevelId() == Globals::k_homeLevelID)
		EventScreens::ShowFirmly(EventScreens::k_entry, PopupAdditionMode::STACK);
}

void HUD_EventCountdown::Describe(engine::Description<HUD_EventCountdown> &d) {
	d.Field("label", &HUD_EventCountdown::m_label);
	d.Field("image", &HUD_EventCountdown::m_image);
	d.Field("standIn", &HUD_EventCountdown::m_standIn);
	d.Operation("OnClick", &HUD_EventCountdown::OnClick);
}
REGISTER_COMPONENT(HUD_EventCountdown)
