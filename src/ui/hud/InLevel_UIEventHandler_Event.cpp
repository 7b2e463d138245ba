// How the HUD changes in the level of a live event, and how it watches for the event's end.

#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/NotBuilt.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/HtmlColor.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/ITimerService.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "liveops/event/ui/HUD_EventCountdown.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/HSV.h"

using engine::Ref;

namespace {

// The template HudButton_Gacha is made so that these offsets leave it in its place.
void AnchorForHome(Ref<engine::SceneObject> gachaButton) {
	Ref<engine::Anchor> anchor =
		gachaButton && gachaButton->Get<engine::UISprite>() ? gachaButton->Get<engine::Anchor>() : nullptr;
	if (!anchor)
		return;
	anchor->SetBottomOffset(85);
	anchor->SetTopOffset(185);
}

} // namespace

void InLevel_UIEventHandler::OpenGacha() {
	NotBuilt("live event");
}

void InLevel_UIEventHandler::StartWatchingTheEvent(const LevelData &level) {
	if (level.IsAHomeArea)
		StartRoutine(CheckEventPopups());
	if (backgroundRenderer) {
		_originalBackgroundSprite = backgroundRenderer->sprite;
		_originalBackgroundShader = backgroundRenderer->SharedMaterial();
		_originalBackgroundColor = backgroundRenderer->color;
	}
	UpdateEventUIState(true);
	StartRoutine(EventStatusChecker());
}

void InLevel_UIEventHandler::UpdateEventUIState(bool force) {
	Ref<Level> level = Game::Instance->CurrentLevel;
	bool isEvent = HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(level->ID);
	if (isEvent == _isEvent && !force)
		return;
	if (level->Data->IsAHomeArea)
		AnchorForHome(GachaButton);

	_isEvent = isEvent;
	SetShown(EventProgressBar, isEvent);
	SetShown(GachaButton, isEvent);
	SetShown(CountdownClock, isEvent);
	SetShown(Obj_ChalicesEnergy, !isEvent);
	SetShown(ScoreLabel, !isEvent);
	SetShown(ToWinGoalStar, !isEvent && level->Data->HasWinCondition());
	if (Modal_LevelOptions)
		Modal_LevelOptions->SetResetButtonEnabled(!isEvent);

	if (isEvent) {
		EnterEventMode(*HwEventManager::eventDefinition);
	} else if (backgroundRenderer) {
		backgroundRenderer->sprite = _originalBackgroundSprite;
		backgroundRenderer->SetSharedMaterial(_originalBackgroundShader);
		backgroundRenderer->color = _originalBackgroundColor;
	}
}

void InLevel_UIEventHandler::EnterEventMode(const HwEventDefinition &event) {
	// The sprite may come after the event has ended.
	auto putUp = [this](Ref<engine::Sprite> sprite) {
		if (sprite && backgroundRenderer && _isEvent)
			backgroundRenderer->sprite = sprite;
	};
	if (!event.GetEventBackdropSpriteName().empty())
		PrefabDB::GetPrefabAsync<engine::Sprite>(event.GetEventBackdropSpriteName(), {Ref(this), putUp});
	if (!event.GetEventBackdropShade().empty() && backgroundRenderer) {
		std::optional<engine::Color> shade = ParseHtmlColor(event.GetEventBackdropShade());
		if (shade)
			backgroundRenderer->SetSharedMaterial(HSV::HSV_Material());
		backgroundRenderer->color = shade.value_or(engine::Color());
	}

	if (!HwEventManager::HasEventBeenStarted(event))
		HwEventManager::AddLevelToStartedList(event);
	HwAnalyticsHelper::SendEventFunnelEvent(event.GetEventName(), "success");
	if (EventProgressBar)
		EventProgressBar->SetEventCurrencyIcon(event);
	HwEventManager::RefreshEventUI();
}

engine::Routine InLevel_UIEventHandler::EventStatusChecker() {
	while (true) {
		co_await engine::Seconds{1};
		if (!HwEventManager::eventDefinition || !Game::Instance->CurrentLevel)
			continue;
		NotBuilt("live event"); // Healed land unlocks the shops; dialogs tell of the event's end and of a lost server.
		UpdateEventUIState();
	}
}

engine::Routine InLevel_UIEventHandler::CheckEventPopups() {
	NotBuilt("live event");
	co_return;
}

// The device's clock may have been changed while the game stood still.
void InLevel_UIEventHandler::OnApplicationPause(bool paused) {
	if (!HwServices::isReady())
		return;
	HwServices::GetTimerService()->MarkRemoteTimeDirty();
	if (paused)
		return;
	HwServices::GetTimerService()->UpdateRemoteTime();
	StartRoutine(HwEventManager::WaitAndFetchEventData());
}
