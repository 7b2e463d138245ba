/*
 * Decides once a second whether the event's button is shown, and fills in its icon, time and
 * effect. UpdateState() does all of this from the current event and also runs one frame after the
 * game returns from a pause. While the time is unconfirmed, the button stays but shows the offline
 * text without the live effect.
 */
#include "liveops/event/ui/HUD_EventButton.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"

using EventState = HwEventDefinition::EventState;
namespace Script = ScriptLocalization::Script;

namespace {

// Needs a running game, though its level may be null. During the countdown, a teaser that has a
// path but no texture yet hides the button, while an event with no teaser path is shown anyway.
// Inside the event's own playable level the button is hidden.
bool ShouldShow(const HwEventDefinition &event) {
	EventState state = event.GetEventState();
	if (!HwEventManager::IsEventLoaded() || state == EventState::Pending || state == EventState::Finished)
		return false;
	// In the countdown the button has nothing to show but the teaser.
	if (state == EventState::Countdown && !event.GetEventTeaserTexture() && !event.GetEventTeaserPath().empty())
		return false;
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	return HwEventManager::CanSeeEventPopup() &&
		   !(level && HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(level->ID));
}

} // namespace

void HUD_EventButton::Awake() {
	// The first tick is a second away, so the button starts hidden until the event has been looked
	// at.
	button->SetActive(false);
}

void HUD_EventButton::OnApplicationPause(bool paused) {
	if (!paused)
		StartRoutine(UpdateStateNextFrame());
}

engine::Routine HUD_EventButton::UpdateStateNextFrame() {
	// The wait lets pause handlers of the same frame mark the time dirty first, so that the
	// offline check sees it.
	co_await engine::NextFrame{};
	UpdateState();
}

void HUD_EventButton::UpdateState() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	bool isShown = event && ShouldShow(*event);
	// This must run before SetActive(), as it compares with the previous look. The step is sent
	// when the button goes from hidden to shown, not on each tick.
	if (isShown && !button->IsActiveSelf())
		EventScreens::SendStep("visible");
	button->SetActive(isShown);
	if (!isShown)
		return;

	m_icon->SetTexture(event->GetEventButtonIconTexture());
	bool isLive = event->GetEventState() == EventState::Live;
	// Being live isn't enough for the effect: the state rests on a time that may be unconfirmed
	// after a pause.
	SetEventActiveEffect(isLive && !EventScreens::IsOffline());
	if (EventScreens::IsOffline())
		m_label->SetText(Script::Event_Camp_Side_Button_Offline());
	else if (isLive)
		m_label->SetText(engine::Format(Script::Event_Camp_Side_Button_During(),
										HwEventDefinition::FormatTimeSpan(event->GetTimeUntilEventEnds())));
	else // The time gets a line of its own, for the plate is too narrow for both.
		m_label->SetText(engine::Format(Script::Event_Camp_Side_Button_Before(),
										"\n" + HwEventDefinition::FormatTimeSpan(event->GetTimeUntilEventStarts())));
}

void HUD_EventButton::SetEventActiveEffect(bool isOn) {
	m_rays->SetActive(isOn);
	m_timerBackground->SetSpriteName(isOn ? "timer_BG_green" : "LiveEventToolTip");
}

void HUD_EventButton::Describe(engine::Description<HUD_EventButton> &d) {
	d.Field("button", &HUD_EventButton::button);
	d.Field("label", &HUD_EventButton::m_label);
	d.Field("rays", &HUD_EventButton::m_rays);
	d.Field("timerBackground", &HUD_EventButton::m_timerBackground);
	d.Field("icon", &HUD_EventButton::m_icon);
}
REGISTER_COMPONENT(HUD_EventButton)
