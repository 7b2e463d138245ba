// The hooks of things in live events.
#include "app/Game.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "save/records/SaveData_Retention.h"
#include "ui/motion/Flasher.h"
#include "ui/text/FloatingText.h"

void Component_OnTapBehavior::CustomCall_EventCurrencyTapped() {
	// What was taken home from an event is worth one coin there.
	if (Game::InAHomeArea()) {
		// The credit is given only if the flight to the purse could begin.
		if (TryFlyToPurseAsCoins(1))
			Currencies::Credit(CurrencyID::Emblems, 1, EnumEconEarnType::COLLECT);
		return;
	}
	std::shared_ptr<SaveData_Event> saved = HwEventManager::GetEventSaveDataForCurrentEvent();
	// Without saved event data, on an outdated island or outside the live state, the tap is
	// refunded before any points are given.
	if (!saved || HwEventManager::IsIslandOutdated() ||
		HwEventManager::eventDefinition->GetEventState() != HwEventDefinition::EventState::Live)
		return RefundTap();
	// Taken before the points are credited, as the bar's animation needs the old total. With 120
	// saved and a strength of 5, it runs from 120 to 125.
	int before = saved->m_eventProgress;
	int points = int(m_owner->Strength());
	if (Component_Lumo_EventBar::Exists()) {
		// The callback is the object's own, for this component goes with the last tap.
		auto arrive = [pickup = m_owner, event = HwEventManager::eventDefinition, before, points] {
			pickup->TrySetToSetToDying(DeathReasonID::ReachedTarget, true);
			HwEventManager::ShowIncrease(*event, before, before + points);
		};
		// If the flight can't begin, the method ends here and no points are credited.
		if (!TryFlyTo(Component_Lumo_EventBar::Instance()->Object(), {m_owner, arrive}))
			return;
	} else {
		// With no bar to fly to, the object is deselected and flashes instead, and the points
		// still count.
		m_owner->Deselect();
		Flasher::FlashWhite(m_owner);
	}
	// The points are credited at once and not on arrival, so they don't depend on the flight being
	// finished.
	HwEventManager::RecieveEventCurrency(points, 0, 0);
	FloatingText::CreateCurrencyFloatingText("+" + engine::ToText(points), CurrencyID::Emblems,
											 m_owner->DrawnObjectPosition(), m_owner->Definition->ItemLevel);
}

void Component_OnTapBehavior::CustomCall_ScorePuzzle_Generator() {
	engine::Log::Error("Competition events are deprecated!");
}
