/*
 * Fills the event's entry dialog once, when it opens, with title, description, requirement, teaser
 * and time. The contents depend on whether the event is live and whether it is played on the home
 * level. The time is not refreshed while the dialog stays open.
 */
#include "liveops/event/ui/Modal_EventEntry.h"

#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextureView.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using engine::Format;
namespace Script = ScriptLocalization::Script;

// The definition passed in is ignored, as everything comes from the current event. Without one,
// the method returns before the transition is shown.
void Modal_EventEntry::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (!event)
		return;
	Get<Component_Lumo_UITransition>()->Show();
	// The state is read once, so that the prefix, the time and the button's text agree: a live
	// event shows the time to its end with a play button, any other the time to its start with an
	// okay button.
	bool isLive = event->GetEventState() == HwEventDefinition::EventState::Live;
	if (event->GetLevelId() == Globals::k_homeLevelID) {
		m_title->SetText(Script::CampEventPrefix() + " " + event->EventName());
		m_description->SetText(isLive ? Script::InCampNow() : Script::ComingSoonToCamp());
	} else {
		m_title->SetText(Format(Script::Event_Title(), event->EventName()));
		m_description->SetText(Format(Script::ComingSoon(), event->EventName()));
	}
	m_requirement->SetText(Format(Script::Pre_Event_Popup_Requirements(), event->GetDragonPowerThreshold()));
	m_teaser->SetTexture(event->GetEventTeaserTexture());
	// The teaser's object is switched off when there is no texture, and on again when there is
	// one, so no empty picture is left.
	m_teaser->Object()->SetActive(bool(event->GetEventTeaserTexture()));
	m_timePrefix->SetText(isLive ? Script::EndsIn() : Script::StartsIn());
	m_time->SetText(
		HwEventDefinition::FormatTimeSpan(isLive ? event->GetTimeUntilEventEnds() : event->GetTimeUntilEventStarts()));
	m_buttonLabel->SetText(isLive ? Script::Level_Play() : Script::Button_Okay());
}

void Modal_EventEntry::Hide() {
	// Only plays the closing transition; the texts and the teaser stay as they were filled in.
	Get<Component_Lumo_UITransition>()->Hide();
}

void Modal_EventEntry::Describe(engine::Description<Modal_EventEntry> &d) {
	d.Field("title", &Modal_EventEntry::m_title);
	d.Field("buttonLabel", &Modal_EventEntry::m_buttonLabel);
	d.Field("timePrefix", &Modal_EventEntry::m_timePrefix);
	d.Field("time", &Modal_EventEntry::m_time);
	d.Field("description", &Modal_EventEntry::m_description);
	d.Field("requirement", &Modal_EventEntry::m_requirement);
	d.Field("teaser", &Modal_EventEntry::m_teaser);
	d.Operation("OnAffirmativeButtonClick", &Modal_EventEntry::OnAffirmativeButtonClick);
	d.Operation("OnCancelClick", &Modal_EventEntry::OnCancelClick);
}
REGISTER_COMPONENT(Modal_EventEntry)
