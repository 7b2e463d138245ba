// The live event on the map: its teaser and its promo, its button, and what a pause does to it.

#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "liveops/ITimerService.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using EventState = HwEventDefinition::EventState;

namespace {

void SendStep(const char *step) {
	if (HwEventManager::eventDefinition)
		HwAnalyticsHelper::SendEventFunnelEvent(HwEventManager::eventDefinition->GetEventName(), step);
}

void ShowTeaser() {
	PopupManager::Show(ModalDialogDefinition::Create("ModalEventEntry")->SetExternalTapClose(false),
					   PopupAdditionMode::STACK);
}

void ShowLiveEvent() {
	Game::TriggeredEventEntryPopup = true;
	PopupManager::Show(ModalDialogDefinition::Create("ModalDialog_LiveEvent")->SetExternalTapClose(false),
					   PopupAdditionMode::STACK);
}

void Tell(const HwEventDefinition &event, const std::string &body) {
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   engine::Format(Script::Event_Title(), event.EventName()), body, Script::Button_Okay()),
					   PopupAdditionMode::STACK);
}

} // namespace

void WorldMap_UIEventHandler::AnnounceEvent() {
	if (HwEventManager::ShouldShowEventTeaser())
		ShowTeaser();
	else if (HwEventManager::ShouldShowEventPromo())
		ShowLiveEvent();
}

void WorldMap_UIEventHandler::EventButtonClicked() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (!event)
		return;
	// Without the server's time nobody knows which state the event is in.
	if (HwServices::GetTimerService()->isDirty()) {
		Tell(*event, Script::Event_Offline_Popup_Desc());
		return;
	}
	SendStep("click");
	switch (event->GetEventState()) {
	case EventState::Finished:
		SendStep("over");
		Tell(*event, Script::Event_Event_Over_Popup_Desc());
		break;
	case EventState::Live:
		ShowLiveEvent();
		break;
	case EventState::Countdown:
		SendStep("pre_event");
		ShowTeaser();
		break;
	case EventState::Pending:
		break;
	}
}

void WorldMap_UIEventHandler::EventConfirmationCancelled() {
	SendStep("confirm_cancel");
}

// The device's clock may be set to anything while the game is paused.
void WorldMap_UIEventHandler::OnApplicationPause(bool paused) {
	if (!HwServices::isReady())
		return;
	HwServices::GetTimerService()->MarkRemoteTimeDirty();
	if (paused)
		return;
	HwServices::GetTimerService()->UpdateRemoteTime();
	StartRoutine(HwEventManager::WaitAndFetchEventData());
}
