/*
 * Shows the offer's button while the offer can be bought where the player is, and opens the
 * offer's dialog on a tap. Each tick asks ShouldAppear() first, and sprite and time are updated
 * only if it agrees, since both use the event without a null check. A tap asks again, because the
 * answer may have changed since the last tick.
 */
#include "liveops/event/ui/HUD_EventOfferButton.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/Grid.h"
#include "level/Level.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/PopupManager.h"

#include <algorithm>

using View = HUD_EventOfferButton;

void View::OnEnable() {
	SetActiveState(false);
	EverySecond::OnEnable();
}

void View::Tick() {
	bool appears = ShouldAppear();
	SetActiveState(appears);
	if (!appears)
		return;
	UpdateSprite();
	UpdateTime();
}

bool View::ShouldAppear() {
	engine::Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	// IsEventLoaded() has to pass before the event is dereferenced further down. Outside the home
	// camp, only the event's own playable level qualifies.
	if (Game::NoPurchaseModeOn || !level || !HwEventManager::IsEventLoaded() ||
		!HwEventManager::AreEventsUnlockedForPlayer() || !HwTimedEventOfferManager::IsOfferForSale())
		return false;
	if (!Game::InHomeCampArea())
		return HwEventManager::IsPlayerInEventLevelAndEventIsPlayable(level->ID);
	const HwEventDefinition &event = *HwEventManager::eventDefinition;
	// Objects for the event's level couldn't be delivered from here.
	return (level->ID == event.GetLevelId() || HwEventManager::HasEventBeenStarted(event)) &&
		   std::ranges::none_of(*HwTimedEventOfferManager::GetCurrentOffer(), [](const HwEventRewardItem &item) {
			   return item.isInEventLevel && !item.IsEventCurrency();
		   });
}

void View::SetActiveState(bool isActive) {
	// Only a real change moves the grid's other entries.
	if (m_button->IsActiveSelf() == isActive)
		return;
	m_button->SetActive(isActive);
	if (engine::Ref<engine::Grid> grid = Get<engine::Grid>())
		grid->Reposition();
}

void View::UpdateSprite() {
	const HwEventDefinition &event = *HwEventManager::eventDefinition;
	const std::string &name = event.GetEventTimedOfferIconSpriteName();
	if (name == _currentSpriteName || name.empty())
		return;
	// The name is remembered before the atlas has loaded, so a slow load isn't requested again
	// every second. A new name starts a new one.
	_currentSpriteName = name;
	m_button->Get<engine::Button>()->SetNormalSprite(name);
	EventScreens::ShowSprite(m_button->Get<engine::UISprite>(), event, name);
}

void View::UpdateTime() {
	m_timeLabel->SetText(
		HwEventDefinition::FormatTimeSpanWithUnits(HwEventManager::eventDefinition->GetTimeUntilEventEnds()));
}

void View::OnClick() {
	// If the offer has gone since the last tick, the tap hides the button and opens nothing.
	if (!ShouldAppear())
		return SetActiveState(false);
	HwAnalyticsHelper::SendStoreFunnelEvent("event_offer", "storeOpen", nullptr, -1,
											Game::InAHomeArea() ? "camp" : "event");
	PopupManager::Show(EventScreens::k_offer, PopupAdditionMode::STACK);
}

void View::Describe(engine::Description<View> &d) {
	d.Field("button", &View::m_button);
	d.Field("timeLabel", &View::m_timeLabel);
	d.Operation("OnClick", &View::OnClick);
}
REGISTER_COMPONENT(HUD_EventOfferButton)
