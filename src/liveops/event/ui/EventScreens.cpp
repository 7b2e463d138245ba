/*
 * Carries the shared actions of the live event's screens: answering a tap on its button, renewing
 * the time after a pause, and showing dialogs, messages and sprites. A tap is first checked
 * against IsOffline() and then routed by the event's state to a message or a dialog, with
 * analytics steps on the way. Dialogs and messages end in PopupManager, while sprites wait for
 * their atlas to load.
 */
#include "liveops/event/ui/EventScreens.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/text/Format.h"
#include "engine/widgets/UISprite.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

using engine::Ref;
using EventState = HwEventDefinition::EventState;
using Message = ModalGeneric1ButtonDefinition::Presets;
namespace Script = ScriptLocalization::Script;

namespace EventScreens {

void ButtonClicked() {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (!event)
		return;
	// Without the server's time nobody knows which state the event is in.
	if (IsOffline()) {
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
		ShowLiveEvent(PopupAdditionMode::STACK);
		break;
	case EventState::Countdown:
		SendStep("pre_event");
		ShowFirmly(k_entry, PopupAdditionMode::STACK);
		break;
	case EventState::Pending:
		break;
	}
}

void OnApplicationPause(engine::Component &hud, bool paused) {
	if (!HwServices::isReady())
		return;
	// The time is marked dirty both on entering and on leaving the pause, so IsOffline() holds
	// from then until the time is confirmed again. Only the return asks for the time and fetches
	// event data.
	HwServices::GetTimerService()->MarkRemoteTimeDirty();
	if (paused)
		return;
	HwServices::GetTimerService()->UpdateRemoteTime();
	hud.StartRoutine(HwEventManager::WaitAndFetchEventData());
}

bool IsOffline() {
	return !HwServices::isReady() || HwServices::GetTimerService()->isDirty();
}

bool IsSceneEnding() {
	// A missing game counts as ending too, which lets callbacks that run late in a shutdown stop
	// early.
	return !Game::Instance || Game::IsChangingScenes || Game::IsShuttingDown;
}

void SendStep(const std::string &step) {
	if (HwEventManager::eventDefinition)
		HwAnalyticsHelper::SendEventFunnelEvent(HwEventManager::eventDefinition->GetEventName(), step);
}

void ShowFirmly(const std::string &prefabName, PopupAdditionMode mode) {
	PopupManager::Show(ModalDialogDefinition::Create(prefabName)->SetExternalTapClose(false), mode);
}

void ShowLiveEvent(PopupAdditionMode mode) {
	// The flag is raised here rather than by the callers, so every way into the live dialog sets
	// it.
	Game::TriggeredEventEntryPopup = true;
	ShowFirmly(k_liveEvent, mode);
}

void Tell(const HwEventDefinition &event, const std::string &body, engine::Callback<> closed) {
	PopupManager::Show(Message::Simple1Button(engine::Format(Script::Event_Title(), event.EventName()), body,
											  Script::Button_Okay(), true, std::move(closed)),
					   PopupAdditionMode::STACK);
}

void AnnouncePrize(const std::string &prefabName, engine::Callback<> closed) {
	// An unknown prefab still gets its message, with the prefab's name in place of the prize's.
	engine::Def<MatchObjectDefinition> prize = MatchObjectDefinition::TryGetDef(prefabName);
	std::string body = engine::Format(Script::Event_Reward_Description(), 1, prize ? prize->Name() : prefabName);
	PopupManager::Show(Message::Simple1Button(Script::Event_Reward_Title(), body, Script::Button_Okay(), true, prize,
											  true, std::move(closed), nullptr),
					   PopupAdditionMode::STACK);
}

// Sprites are found by their names alone, so the atlas only has to be there.
void ShowSprite(Ref<engine::UISprite> widget, const HwEventDefinition &event, const std::string &spriteName) {
	// Without an atlas or a sprite name there is nothing to load, and the widget is left as it is.
	// The same holds when the atlas arrives as null.
	if (event.GetEventAtlasName().empty() || spriteName.empty())
		return;
	auto show = [widget, spriteName](Ref<engine::Template> atlas) {
		if (atlas)
			widget->SetSpriteName(spriteName);
	};
	PrefabDB::GetPrefabAsync<engine::Template>(event.GetEventAtlasName(), {widget, show});
}

void ShowCurrency(Ref<engine::UISprite> widget, const HwEventDefinition &event) {
	ShowSprite(widget, event, event.GetEventResourceIconSpriteName());
}

} // namespace EventScreens
