/*
 * Draws and remembers what a decision egg offers, and applies the player's choice. GetEgg fills a
 * cache per slot, and Acceptable compares new draws with that cache to keep the offers different.
 * Submit opens the egg with the selected offer, then Reset clears everything for the next one.
 */
#include "liveops/egg_bank/HwDecisionEggManager.h"

#include "foundation/Reports.h"

#include <algorithm>

namespace {

constexpr int MOST_DRAWS = 10;

std::map<EggContentSlot, std::string> _eggContentCache;

} // namespace

namespace HwDecisionEggManager {

HwEggBankManager::Egg ProcessedEgg;
EggContentSlot SelectedSlot = EggContentSlot::None;
engine::Event<> Updated;

std::string GetEgg(EggContentSlot slot) {
	if (auto offered = _eggContentCache.find(slot); offered != _eggContentCache.end())
		return offered->second;
	std::string name = GetEggNameForSlot(slot);
	// The draw above counts as the first, so there are ten at most. The last name stands even if
	// it isn't acceptable, for example when the rows hold too few kinds.
	for (int draws = 1; draws < MOST_DRAWS && !Acceptable(name); draws++)
		name = GetEggNameForSlot(slot);
	if (name.empty())
		Globals::ReportError("The egg bank has drawn nothing for the slot " + engine::ToText(slot) + ".");
	// An empty name is stored too, so a slot without a result is reported once and not drawn again
	// until Reset().
	return _eggContentCache[slot] = name;
}

std::string GetEggNameForSlot(EggContentSlot slot) {
	return HwEggBankItemDropManager::GetEggName(HwEggBankItemDropManager::GetEggContent(slot), true);
}

bool Acceptable(const std::string &eggName) {
	return !eggName.empty() && !HwEggBankItemDefinition::IsUnopened(eggName) &&
		   !HwEggBankItemDefinition::IsDecision(eggName) &&
		   std::ranges::none_of(_eggContentCache, [&](const auto &offer) { return offer.second == eggName; });
}

void Select(EggContentSlot value) {
	// The new value is in place before the event fires, and picking the same slot again fires
	// nothing.
	if (std::exchange(SelectedSlot, value) != value)
		Updated.Fire();
}

bool Submit() {
	if (SelectedSlot == EggContentSlot::None || !ProcessedEgg)
		return false;
	HwEggBankManager::Open(ProcessedEgg, GetEgg(SelectedSlot));
	// Has to come after Open(), which still needs the egg and the cached offer.
	Reset();
	return true;
}

void Reset() {
	ProcessedEgg = nullptr;
	SelectedSlot = EggContentSlot::None;
	_eggContentCache.clear();
}

} // namespace HwDecisionEggManager
