// What a kind is worth, and what it costs to have a second one.
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"

#include <algorithm>

bool MatchObjectDefinition::GetIsSellable(bool isEvent) const {
	// This comes before the price, so it holds for event values too.
	if (IsDeadThing && Game::InAwayLevel())
		return false;
	// A negative value marks what can't be sold, while 0 can be sold for nothing.
	return (isEvent ? m_eventBaseSellValue : m_baseSellValue) >= 0;
}

int MatchObjectDefinition::GetSellValue(bool isEvent) const {
	return GetIsSellable(isEvent) ? (isEvent ? m_eventBaseSellValue : m_baseSellValue) : 0;
}

float MatchObjectDefinition::GetDupeChance(bool isEvent) const {
	if (!HasDupeChance(isEvent))
		return 0;
	float chance = isEvent ? m_eventDupeChance : m_dupeChance;
	// The bonus raises only a chance that exists already, and the sum stops at 1.
	return m_discoveryState == DiscoveryItemStateID::Undiscovered ? std::min(chance + k_firstTimeDupeChanceBonus, 1.0f)
																  : chance;
}
