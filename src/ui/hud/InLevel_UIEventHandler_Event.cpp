// How the HUD changes in the level of a live event, how it watches for the event's end, and which popups it raises.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HtmlColor.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "liveops/event/ui/EventRewardPopupDefinition.h"
#include "liveops/event/ui/EventScreens.h"
#include "liveops/event/ui/HUD_EventCountdown.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/HSV.h"

using engine::Ref;
using EventState = HwEventDefinition::EventState;
using Hud = InLevel_UIEventHandler;
namespace Script = ScriptLocalization::Script;

namespace {

// The template HudButton_Gacha is made so that these offsets leave it in its place.
void AnchorForHome(Ref<engine::SceneObject> gachaButton) {
	// The offsets are changed only on a button that has both a UISprite and an Anchor. A missing
	// button, or one without either part, is left as it is.
	Ref<engine::Anchor> anchor =
		gachaButton && gachaButton->Get<engine::UISprite>() ? gachaButton->Get<engine::Anchor>() : nullptr;
	if (!anchor)
		return;
	anchor->SetBottomOffset(85);
	anchor->SetTopOffset(185);
}

void LeaveForMap() {
	// This runs as a popup's callback, possibly long after it was handed over, so the scene may
	// already be on its way out and a second request is held back.
	if (!EventScreens::IsSceneEnding())
		Game::Instance->Request_LoadWorldMap();
}

bool IsIslandOf(const HwEventDefinition &event, const Level &level) {
	// A home area is ruled out even when its ID and its data match the event.
	return level.ID == event.GetLevelId() && level.Data->IsEventLevel() && !level.Data->IsAHomeArea;
}

void TellOfEnd(const HwEventDefinition &event, const Level &level) {
	HwAnalyticsHelper::SendEventFunnelEvent(event.GetEventName(), "over");
	// In an event level closing the message leads to the map. Elsewhere the callback is null and
	// the player stays.
	EventScreens::Tell(event, Script::Event_Event_Over_Popup_Desc(),
					   level.Data->IsEventLevel() ? &LeaveForMap : nullptr);
}

// After a resume the time is unconfirmed for as long as the server takes to answer.
bool HasLostTheServer() {
	return EventScreens::IsOffline() && !HwServices::GetTimerService()->IsRemoteTimeRequestUnderWay();
}

void EnqueueOffer(EventRewardPopupDefinition::Type type, std::shared_ptr<SaveData_Event> record) {
	PopupManager::Show(std::make_shared<EventRewardPopupDefinition>(type, record)->SetExternalTapClose(false),
					   PopupAdditionMode::ENQUEUE);
}

void EnqueueDuePopup() {
	// The order is the priority: a missed reward, a won one that can be doubled, the teaser, then
	// the promo. At most one is queued per call, and the rest wait for a later round of
	// CheckEventPopups.
	if (std::shared_ptr<SaveData_Event> missed = HwEventManager::ShouldShowUpSellPopup())
		EnqueueOffer(EventRewardPopupDefinition::Type::UPSELL, missed);
	else if (std::shared_ptr<SaveData_Event> won = HwEventManager::ShouldShowEventDoublePopup())
		EnqueueOffer(EventRewardPopupDefinition::Type::DOUBLE_REWARD, won);
	else if (HwEventManager::ShouldShowEventTeaser())
		EventScreens::ShowFirmly(EventScreens::k_entry, PopupAdditionMode::ENQUEUE);
	else if (!Game::TriggeredEventEntryPopup && HwEventManager::ShouldShowEventPromo())
		EventScreens::ShowLiveEvent(PopupAdditionMode::ENQUEUE);
}

} // namespace

// ---- The event's mode ----

void Hud::StartWatchingTheEvent(const LevelData &level) {
	if (level.IsAHomeArea)
		StartRoutine(CheckEventPopups());
	// The look must be recorded before UpdateEventUIState runs, since that may put up the event's
	// backdrop, which would then be kept as the original.
	if (backgroundRenderer) {
		_originalBackgroundSprite = backgroundRenderer->sprite;
		_originalBackgroundShader = backgroundRenderer->SharedMaterial();
		_originalBackgroundColor = backgroundRenderer->color;
	}
	// Force is needed for the first call. In a level without an event the mode may not differ from
	// the stored flag, and the call would return before it set up any part of the interface.
	UpdateEventUIState(true);
	StartRoutine(EventStatusChecker());
}

void Hud::UpdateEventUIState(bool force) {
	Ref<Level> level = Game::Instance->CurrentLevel;
	bool isEvent = HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(level->ID);
	// The checker calls this every second, so an unchanged mode must cost nothing and must not
	// send the event's analytics again.
	if (isEvent == _isEvent && !force)
		return;
	if (level->Data->IsAHomeArea)
		AnchorForHome(GachaButton);
	// The event has shown and hidden the shop's button by its own rule.
	if (_isEvent && !isEvent)
		SetShown(UberShopButton, level->Data->IsAHomeArea || level->Data->IsChallenge);

	_isEvent = isEvent;
	// The mode keeps its own pointer to the event, because HwEventManager may already hold the
	// next one when this one ends. EventStatusChecker compares the two IDs to notice that.
	m_eventOfMode = isEvent ? HwEventManager::eventDefinition : nullptr;
	SetShown(EventProgressBar, isEvent);
	SetShown(GachaButton, isEvent && IsGachaUnlocked());
	SetShown(CountdownClock, isEvent);
	SetShown(Obj_ChalicesEnergy, !isEvent);
	SetShown(ScoreLabel, !isEvent);
	SetShown(Obj_PointsArea, !isEvent);
	// A level can have a win condition and still show no star, because the event's mode takes
	// precedence.
	bool hasGoal = !isEvent && level->Data->HasWinCondition();
	SetShown(ToWinGoalStar, hasGoal);
	if (hasGoal && ToWinGoalStar)
		ToWinGoalStar->Get<Component_ToWinStar>()->ShowGoal(*level->Data);
	if (Modal_LevelOptions)
		Modal_LevelOptions->SetResetButtonEnabled(!isEvent);

	// At the first forced call outside an event the other branch writes back the values just
	// recorded, which changes nothing.
	if (isEvent) {
		EnterEventMode(*m_eventOfMode);
	} else if (backgroundRenderer) {
		backgroundRenderer->sprite = _originalBackgroundSprite;
		backgroundRenderer->SetSharedMaterial(_originalBackgroundShader);
		backgroundRenderer->color = _originalBackgroundColor;
	}
}

void Hud::EnterEventMode(const HwEventDefinition &event) {
	// The sprite may come after the event has ended.
	auto putUp = [this](Ref<engine::Sprite> sprite) {
		// The sprite arrives through a callback, so the renderer and the mode are tested again
		// here and not when the sprite is requested.
		if (sprite && backgroundRenderer && _isEvent)
			backgroundRenderer->sprite = sprite;
	};
	if (!event.GetEventBackdropSpriteName().empty())
		PrefabDB::GetPrefabAsync<engine::Sprite>(event.GetEventBackdropSpriteName(), {Ref(this), putUp});
	if (!event.GetEventBackdropShade().empty() && backgroundRenderer) {
		std::optional<engine::Color> shade = ParseHtmlColor(event.GetEventBackdropShade());
		// Text that parses gives both the HSV material and the colour. Text that does not leaves
		// the material alone and sets a default Color.
		if (shade)
			backgroundRenderer->SetSharedMaterial(HSV::HSV_Material());
		backgroundRenderer->color = shade.value_or(engine::Color());
	}

	// An event is put on the started list once, while the funnel step after it is sent each time
	// the mode is entered.
	if (!HwEventManager::HasEventBeenStarted(event))
		HwEventManager::AddLevelToStartedList(event);
	HwAnalyticsHelper::SendEventFunnelEvent(event.GetEventName(), "success");
	if (EventProgressBar)
		EventProgressBar->SetEventCurrencyIcon(event);
	HwEventManager::RefreshEventUI();
}

// ---- The two checkers ----

engine::Routine Hud::EventStatusChecker() {
	while (true) {
		co_await engine::Seconds{1};
		std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
		Ref<Level> level = Game::Instance->CurrentLevel;
		// The wait stands at the top of the loop, so continue costs another second and does not
		// spin.
		if (!event || !level || Game::IsChangingScenes)
			continue;
		// std::exchange passes the old flag and leaves false behind, so no later pass counts as
		// the initial setup.
		if (HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(level->ID))
			CheckHealedCellsTriggers(std::exchange(_initialCheck, false));
		// The end is read from the mode's own event, not from the manager's, which may have moved
		// on. This must come before UpdateEventUIState below, which can clear the mode.
		if (_isEvent && m_eventOfMode->GetEventState() == EventState::Finished)
			TellOfEnd(*m_eventOfMode, *level);
		// Whoever has set out in its last seconds arrives after its end.
		else if (!_isEvent && IsIslandOf(*event, *level) && event->GetEventState() == EventState::Finished &&
				 PopupManager::IsQuiet())
			TellOfEnd(*event, *level);
		if (level->Data->IsEventLevel_Type1_ResourceCollection() && HasLostTheServer()) {
			EventScreens::Tell(*event, Script::Event_Offline_Popup_Desc(), &LeaveForMap);
			EventScreens::SendStep("offline");
			// Losing the server ends this watch for good, as the message leads out to the map.
			co_return;
		}
		// The next event may have come between two looks.
		UpdateEventUIState(_isEvent && m_eventOfMode->GetID() != event->GetID());
	}
}

engine::Routine Hud::CheckEventPopups() {
	while (true) {
		co_await engine::Seconds{1};
		// Queued offers wait until no other popup is in the way, and the check is repeated a
		// second later.
		if (!PopupManager::IsQuiet() || Game::IsChangingScenes)
			continue;
		EventRewardPopupDefinition::CollectWhatIsLeft();
		EnqueueDuePopup();
	}
}

// ---- What healed land unlocks ----

void Hud::CheckHealedCellsTriggers(bool isInitialSetup) {
	SetShown(UberShopButton, IsShopUnlocked());
	// The old state has to be read before SetShown changes it, otherwise a newly unlocked gacha
	// could not be told from one that was already showing.
	bool wasGachaShown = GachaButton && GachaButton->IsActiveSelf();
	bool isGachaUnlocked = IsGachaUnlocked();
	SetShown(GachaButton, isGachaUnlocked);
	// The gacha opens by itself only when its button turns from hidden to shown after the initial
	// setup. The offer is considered only if that did not happen, so one pass raises at most one
	// of the two.
	if (!wasGachaShown && isGachaUnlocked && !isInitialSetup)
		OpenGacha();
	else if (!HwTimedEventOfferManager::CurrentOfferShown() && ShouldEventNotificationShow())
		PopupManager::Show(EventScreens::k_offer, PopupAdditionMode::STACK);
}

bool Hud::IsShopUnlocked() const {
	const std::shared_ptr<HwEventDefinition> &event = HwEventManager::eventDefinition;
	// The threshold itself is not enough: with a threshold of 10 the shop opens at 11 healed
	// cells.
	return event && Board::Instance()->GetHealedCellCount() > event->GetShopUnlockThreshold();
}

bool Hud::IsGachaUnlocked() const {
	const std::shared_ptr<HwEventDefinition> &event = HwEventManager::eventDefinition;
	if (!event || !HwGachaManager::gachaDefinition)
		return false;
	// A positive land threshold decides alone, and the currency is not looked at. With a land
	// threshold of 0 and a progress threshold of 50, the gacha opens at 51 of the currency. If
	// neither is positive it stays locked.
	if (event->GetGachaUnlockThreshold() > 0)
		return Board::Instance()->GetHealedCellCount() > event->GetGachaUnlockThreshold();
	return event->GetGachaProgressUnlockThreshold() > 0 &&
		   HwEventManager::GetCurrentEventCurrency() > event->GetGachaProgressUnlockThreshold();
}

bool Hud::ShouldEventNotificationShow() const {
	const std::shared_ptr<HwEventDefinition> &event = HwEventManager::eventDefinition;
	if (!event || !HwTimedEventOfferManager::GetCurrentOffer())
		return false;
	Ref<Board> board = Board::Instance();
	// Only land healed beyond the initial count matters here, and reaching the threshold is
	// enough. With 12 cells at first, 20 now and a threshold of 8, the difference is 8 and the
	// offer shows.
	return board->GetHealedCellCount() - board->GetInitialHealedCellCount() >= event->GetOfferNotificationThreshold();
}

// ---- Buttons ----

void Hud::OpenGacha() {
	PopupManager::Show(EventScreens::k_gacha, PopupAdditionMode::STACK);
}

void Hud::EventButtonClicked() {
	EventScreens::ButtonClicked();
}

void Hud::ToggleEventInfoPanel() {
	// The tap is reported before the checks, so it counts even when no panel opens.
	HwAnalyticsHelper::SendUIEvent("event", "event_info");
	if (!Game::InLevelOrHome() || !HwEventManager::eventDefinition)
		return;
	// Inside the event's own area the panel opens even while offline. Elsewhere an offline player
	// gets a message without a callback, so closing it does not lead to the map.
	if (!EventScreens::IsOffline() || Game::InAnEventArea_Type1_ResourceCollection())
		EventScreens::ShowFirmly(EventScreens::k_liveEvent, PopupAdditionMode::STACK);
	else
		EventScreens::Tell(*HwEventManager::eventDefinition, Script::Event_Offline_Popup_Desc());
}

void Hud::OnApplicationPause(bool paused) {
	EventScreens::OnApplicationPause(*this, paused);
}
